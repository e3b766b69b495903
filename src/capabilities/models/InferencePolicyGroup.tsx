import type { SettingsTarget } from "../settingsTarget";
export const InferencePolicyGroup = (_: { target: SettingsTarget }) => null;
