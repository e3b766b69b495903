/** A routine in words: what sets it off, in which time zone, and whether it is on. */
import type { Routine } from "@/contract/bots/routines";
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { cronLabels } from "@/i18n/cronLabels";
import { t } from "@/i18n/translate";
import { spokenSchedule } from "@/shared/cron/spokenSchedule";
import { canonicalTimeZone } from "@/shared/locale/canonicalTimeZone";
import { momentText } from "@/shared/locale/dateText";

const joined = (parts: readonly (string | false | null)[]) => parts.filter(Boolean).join(", ");

function messageTrigger(provider: string | null): string | null {
  if (!provider) return null;
  if (provider === "slack") return t("Slack message");
  return provider === "teams" ? t("Teams message") : t("Message event");
}

/** What a schedule doesn't say in words is told by the next run. In a zone that nobody knows, it is by universal time. */
function nextRun({ nextRunAt, timezone }: Routine): string | null {
  if (!nextRunAt) return null;
  const momentIn = (timeZone: string) =>
    momentText(new Date(nextRunAt), dateLocaleForUi(), { timeZone });
  try {
    return momentIn(timezone);
  } catch {
    return momentIn("UTC");
  }
}

function routineSchedule(routine: Routine, zone?: string): string {
  const labels = cronLabels();
  const schedules = routine.crons.map((cron) => spokenSchedule(cron, labels));
  const triggers = joined([
    ...schedules.map(({ text }) => text),
    schedules.some(({ saysWhen }) => !saysWhen) && nextRun(routine),
    routine.webhookEnabled && t("Webhook"),
    routine.githubEnabled && t("Git event"),
    messageTrigger(routine.messageProvider),
    routine.watch !== null && t("When something changes"),
  ]);
  return triggers && zone ? `${triggers} (${zone})` : triggers || (zone ?? "");
}

export const routineStatusLine = (routine: Routine) =>
  joined([routine.active ? t("Active") : t("Paused"), routineSchedule(routine, routine.timezone)]);

/** Names the time zone only where it is not that of the device. */
export function routineRowDetail(routine: Routine, deviceZone?: string): string {
  const { active, timezone } = routine;
  const isLocal =
    deviceZone !== undefined && canonicalTimeZone(timezone) === canonicalTimeZone(deviceZone);
  return joined([routineSchedule(routine, isLocal ? undefined : timezone), !active && t("Paused")]);
}

export const routineRowLabel = ({ name, active }: Routine) =>
  active ? t("{name}, On", { name }) : t("{name}, Off", { name });
