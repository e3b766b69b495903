/** A routine in words: what sets it off, in which time zone, and whether it is on. */
import type { Routine } from "@/contract/bots/routines";
import { cronLabels } from "@/i18n/cronLabels";
import { t } from "@/i18n/translate";
import { formatCron } from "@/shared/cron/description";
import { canonicalTimeZone } from "@/shared/locale/canonicalTimeZone";

const joined = (parts: readonly (string | false | null)[]) => parts.filter(Boolean).join(", ");

function messageTrigger(provider: string | null): string | null {
  if (!provider) return null;
  if (provider === "slack") return t("Slack message");
  return provider === "teams" ? t("Teams message") : t("Message event");
}

function routineSchedule(routine: Routine, zone?: string): string {
  const labels = cronLabels();
  const triggers = joined([
    ...routine.crons.map((cron) => formatCron(cron, labels)),
    routine.webhookEnabled && t("Webhook"),
    routine.githubEnabled && t("Git event"),
    messageTrigger(routine.messageProvider),
    routine.watch !== null && t("When something changes"),
  ]);
  return triggers && zone ? `${triggers} (${zone})` : triggers || zone || "";
}

export const routineStatusLine = (routine: Routine) =>
  joined([routine.active ? t("Active") : t("Paused"), routineSchedule(routine, routine.timezone)]);

/** Names the time zone only where it is not that of the device. */
export function routineRowDetail(routine: Routine, deviceZone?: string): string {
  const isLocal =
    deviceZone !== undefined &&
    canonicalTimeZone(routine.timezone) === canonicalTimeZone(deviceZone);
  const schedule = routineSchedule(routine, isLocal ? undefined : routine.timezone);
  return joined([schedule, !routine.active && t("Paused")]);
}

export const routineRowLabel = ({ name, active }: Routine) =>
  active ? t("{name}, On", { name }) : t("{name}, Off", { name });
