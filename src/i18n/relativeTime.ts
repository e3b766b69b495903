/** How long ago something was, in a few letters. */
import { dateText } from "@/shared/locale/dateText";
import { dateLocaleForUi } from "./activeLocale";
import { t } from "./translate";

/** In the device's time zone, unless another is named. */
export const monthAndDay = (date: Date, timeZone?: string) =>
  dateText(date, dateLocaleForUi(), {
    month: "short",
    day: "numeric",
    ...(timeZone && { timeZone }),
  });

const DAY_AND_CLOCK = {
  day: "2-digit",
  month: "short",
  hour: "2-digit",
  minute: "2-digit",
} as const;

export const dayAndClock = (date: Date) => dateText(date, dateLocaleForUi(), DAY_AND_CLOCK);

export function formatActivityRelativeTime(written: string, reference = Date.now()): string {
  const date = new Date(written);
  if (Number.isNaN(date.getTime())) return "";
  const minutes = Math.floor((reference - date.getTime()) / 60_000);
  if (minutes < 1) return t("just now");
  if (minutes < 60) return t("{count}m ago", { count: minutes });
  const hours = Math.floor(minutes / 60);
  if (hours < 24) return t("{count}h ago", { count: hours });
  const days = Math.floor(hours / 24);
  return days < 7 ? t("{count}d ago", { count: days }) : monthAndDay(date);
}
