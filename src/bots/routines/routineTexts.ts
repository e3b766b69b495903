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

/** Without a schedule there is none to name. */
export const scheduleZone = ({ crons, timezone }: Routine) =>
  crons.length > 0 ? timezone : undefined;

/** What a schedule doesn't say in words is told by the next run. */
function nextRun({ nextRunAt, timezone }: Routine): string | null {
  return nextRunAt && momentText(new Date(nextRunAt), dateLocaleForUi(), { timeZone: timezone });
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
  return triggers && zone ? `${triggers} (${zone})` : triggers;
}

export const routineStatusLine = (routine: Routine) =>
  joined([
    routine.active ? t("Active") : t("Paused"),
    routineSchedule(routine, scheduleZone(routine)),
  ]);

/** Names the time zone only where it is not that of the device. */
export function routineRowDetail(routine: Routine, deviceZone?: string): string {
  const zone = scheduleZone(routine);
  const isLocal =
    zone !== undefined &&
    deviceZone !== undefined &&
    canonicalTimeZone(zone) === canonicalTimeZone(deviceZone);
  return joined([
    routineSchedule(routine, isLocal ? undefined : zone),
    !routine.active && t("Paused"),
  ]);
}

export const routineRowLabel = ({ name, active }: Routine) =>
  active ? t("{name}, On", { name }) : t("{name}, Off", { name });
