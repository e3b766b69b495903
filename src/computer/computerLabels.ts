/** What a bot's computer is called, and how it stands. */
import type { ComputerStatus } from "@/contract/bots/computer";
import { t } from "@/i18n/translate";

type Mode = ComputerStatus["mode"];

export const computerLabel = (mode: Mode | undefined, name: string) =>
  mode === "dedicated" ? t("{name}’s computer", { name }) : t("Team Computer");

export function previewPlaceholder(
  state: ComputerStatus["state"] | undefined,
  booting: boolean,
  name: string,
  mode: Mode | undefined,
): string {
  if (booting || state === "booting") return t("Booting live desktop…");
  switch (state) {
    case "running":
      return computerLabel(mode, name);
    case "suspended":
      return t("Computer is asleep. Take control to wake it.");
    case "error":
      return t("Computer failed to boot");
    default:
      return t("Computer is stopped");
  }
}

export function controlLabel(status: ComputerStatus | null, name: string, botId: string): string {
  if (status?.busyBotName) return t("{name} is using it", { name: status.busyBotName });
  if (hasControl(status, botId)) return t("You have control");
  if (status?.state === "suspended") return t("Asleep");
  return computerLabel(status?.mode, name);
}

/** Whether the user holds the computer in the session of this very bot. */
export const hasControl = (status: ComputerStatus | null, botId: string) =>
  status?.controlHolder === "user" && status.controlBotId === botId;
