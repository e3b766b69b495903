/** Settings that belong to the account, or to one space that has its own. */
import type { SpaceSetting } from "@/contract/base/records";
import type { Account } from "./Account";
import type { Space } from "./Space";

export type SettingsScope = { scope?: "account" | "space" | undefined };

export interface Place {
  account: Account;
  space: Space;
}

export type OwnSettings<T> = (place: Place, input: SettingsScope) => T;

/** Gives the record that an input means; it is made when it is first asked for. */
export function ownSettings<T>(
  initial: (place: Place, scope: "account" | "space") => T,
): OwnSettings<T> {
  const held = new WeakMap<object, T>();
  return (place, { scope = "account" }) => {
    const owner = scope === "space" ? place.space : place.account;
    const settings = held.get(owner) ?? initial(place, scope);
    held.set(owner, settings);
    return settings;
  };
}

/** Whose settings count for what happens in a space. */
export const scopeInForce = ({ space }: Place, setting: SpaceSetting): Required<SettingsScope> => ({
  scope: space.ownSettings.has(setting) ? "space" : "account",
});
