/** Schedules in words, in the language that the app speaks now. */
import { type CronLabels, dayOfYearText, ENGLISH_CRON_LABELS } from "@/shared/cron/description";
import { localizedClock } from "@/shared/cron/localizedClock";
import type { CronUnit } from "@/shared/cron/presets";
import { russianInterval } from "@/shared/cron/russianInterval";
import { hasLongClock } from "@/shared/locale/dateText";
import { dateLocaleForUi, getActiveUiLocale } from "./activeLocale";
import { t } from "./translate";

/** These write without spaces, and say "every" behind or around what is counted. */
const EAST_ASIAN = new Set(["ja", "zh-CN", "zh-TW"]);

const twoDigits = (value: number) => String(value).padStart(2, "0");

export function cronLabels(locale: string = getActiveUiLocale()): CronLabels {
  const dateLocale = dateLocaleForUi(locale);
  const clock = (time: string) => localizedClock(time, dateLocale);
  if (locale === "en")
    return hasLongClock() ? withClock(ENGLISH_CRON_LABELS, clock) : ENGLISH_CRON_LABELS;
  const separator = EAST_ASIAN.has(locale) ? "、" : ", ";
  return {
    oneTime: t("One-time"),
    everyHour: t("Every hour"),
    cron: t("Cron"),
    everyDay: t("Every day"),
    weekdays: t("Weekdays"),
    weekends: t("Weekends"),
    everyMonday: t("Every Monday"),
    monthly: t("Monthly"),
    weekdayNames: [
      t("Sunday"),
      t("Monday"),
      t("Tuesday"),
      t("Wednesday"),
      t("Thursday"),
      t("Friday"),
      t("Saturday"),
    ],
    interval: (n, unit) => interval(n, unit, locale),
    clock,
    date: (month, day) => dayOfYearText(month, day, dateLocale),
    atTime: (time) => withOneHour(t("at {time}", { time: clock(time) })),
    onThe1stAt: (time) => withOneHour(t("on the 1st at {time}", { time: clock(time) })),
    onDayAt: (day, time) => withOneHour(t("on day {day} at {time}", { day, time: clock(time) })),
    hourAtMinute: (minute) => t("Every hour at :{minute}", { minute: twoDigits(minute) }),
    hoursAtMinute: (n, minute) =>
      t("Every {n} hours at :{minute}", { n, minute: twoDigits(minute) }),
    daySpan: (from, to) => t("{from} to {to}", { from, to }),
    everyDays: (names) => {
      const last = names.at(-1) ?? "";
      if (names.length < 2) return t("Every {day}", { day: last });
      return t("Every {days} and {last}", { days: names.slice(0, -1).join(separator), last });
    },
  };
}

const withClock = (labels: CronLabels, clock: (time: string) => string): CronLabels => ({
  ...labels,
  clock,
  atTime: (time) => labels.atTime(clock(time)),
  onThe1stAt: (time) => labels.onThe1stAt(clock(time)),
  onDayAt: (day, time) => labels.onDayAt(day, clock(time)),
});

/** In Spanish and Portuguese all hours are several but this one: "a las 9:00", "a la 1:00". */
const withOneHour = (text: string) => text.replace(/(a la|à)s (?=1:\d\d$)/, "$1 ");

function interval(n: number, unit: CronUnit, locale: string) {
  if (locale === "ru") return russianInterval(n, unit);
  const one = { minutes: t("minute"), hours: t("hour"), days: t("day") };
  const many = { minutes: t("minutes"), hours: t("hours"), days: t("days") };
  const counted = { n, unit: (n === 1 ? one : many)[unit] };
  if (EAST_ASIAN.has(locale)) return { lead: "", detail: t("every {n} {unit}", counted) };
  // Nobody says "every 1 minute".
  if (n === 1 && unit === "minutes") return { lead: t("Every minute"), detail: "" };
  return { lead: t("Every"), detail: t("{n} {unit}", counted) };
}
