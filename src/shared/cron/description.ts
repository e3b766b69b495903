/** Says a schedule in words: "Weekdays at 9:00 AM". Other languages bring their own labels. */
import { dateText } from "../locale/dateText";
import {
  type CronPreset,
  type CronUnit,
  formatClock,
  isCronClock,
  isOneShotRoutineCron,
  presetFromCron,
  stepValue,
} from "./presets";

/**
 * Two parts, so that a caller can show them apart; formatSchedule joins them with a space and
 * drops an empty one.
 */
export interface CronDescription {
  lead: string;
  detail: string;
}

export interface CronLabels {
  oneTime: string;
  everyHour: string;
  cron: string;
  everyDay: string;
  weekdays: string;
  weekends: string;
  everyMonday: string;
  monthly: string;
  /** From Sunday on. */
  weekdayNames: readonly string[];
  interval(n: number, unit: CronUnit): CronDescription;
  /** "9:00 PM" as the language writes it. */
  clock(time: string): string;
  /** A day of each year. */
  date(month: number, day: number): string;
  atTime(time: string): string;
  onThe1stAt(time: string): string;
  onDayAt(day: number, time: string): string;
  hourAtMinute(minute: number): string;
  hoursAtMinute?(n: number, minute: number): string;
  daySpan(from: string, to: string): string;
  everyDays(names: readonly string[]): string;
}

/** The year has a 29 February. */
export const dayOfYearText = (month: number, day: number, locale: string) =>
  dateText(new Date(2000, month - 1, day), locale, { month: "long", day: "numeric" });

const twoDigits = (value: number) => String(value).padStart(2, "0");

/**
 * 11, 12 and 13 take "th" whatever their last digit. For the rest the last digit picks the ending:
 * 22 gives "nd", while 0 finds an empty string and 4 to 9 find nothing, so both fall back to "th".
 */
function ordinal(day: number): string {
  const teen = day > 10 && day < 14;
  return `${day}${(!teen && ["", "st", "nd", "rd"][day % 10]) || "th"}`;
}

export const ENGLISH_CRON_LABELS: CronLabels = {
  oneTime: "One-time",
  everyHour: "Every hour",
  cron: "Cron",
  everyDay: "Every day",
  weekdays: "Weekdays",
  weekends: "Weekends",
  everyMonday: "Every Monday",
  monthly: "Monthly",
  weekdayNames: ["Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"],
  // Cutting the last letter makes the singular, so 1 and "minutes" give "1 minute".
  interval: (n, unit) => ({ lead: "Every", detail: `${n} ${n === 1 ? unit.slice(0, -1) : unit}` }),
  clock: (time) => time,
  date: (month, day) => dayOfYearText(month, day, "en-US"),
  atTime: (time) => `at ${time}`,
  onThe1stAt: (time) => `on the 1st at ${time}`,
  onDayAt: (day, time) => `on the ${ordinal(day)} at ${time}`,
  hourAtMinute: (minute) => `Every hour at :${twoDigits(minute)}`,
  hoursAtMinute: (n, minute) => `Every ${n} hours at :${twoDigits(minute)}`,
  daySpan: (from, to) => `${from} to ${to}`,
  everyDays: (names) =>
    names.length < 2
      ? `Every ${names.join("")}`
      : `Every ${names.slice(0, -1).join(", ")} and ${names.at(-1)}`,
};

export function formatCron(cron: string, labels: CronLabels = ENGLISH_CRON_LABELS): string {
  if (isOneShotRoutineCron(cron)) return labels.oneTime;
  return cronInWords(cron, labels) ?? formatSchedule(presetFromCron(cron), labels);
}

/** Nothing for what only its code can say. */
export function cronInWords(cron: string, labels: CronLabels): string | undefined {
  const preset = presetFromCron(cron);
  const words = preset.freq === "Advanced" ? undefined : formatSchedule(preset, labels);
  return describeCronFields(cron, labels) ?? words;
}

export function formatSchedule(preset: CronPreset, labels: CronLabels = ENGLISH_CRON_LABELS) {
  const { lead, detail } = describeCronPreset(preset, labels);
  return [lead, detail].filter(Boolean).join(" ");
}

export function describeCronPreset(
  { freq, n, unit, time, cron }: CronPreset,
  labels: CronLabels = ENGLISH_CRON_LABELS,
): CronDescription {
  switch (freq) {
    case "Interval":
      return labels.interval(n, unit);
    case "Every hour":
      return { lead: labels.everyHour, detail: "" };
    case "Advanced":
      // An empty text shows the same schedule that cronFromPreset writes for it, so the two
      // defaults must change together.
      return { lead: labels.cron, detail: cron || "*/3 * * * *" };
    case "Weekdays":
      return { lead: labels.weekdays, detail: labels.atTime(time) };
    case "Every week":
      return { lead: labels.everyMonday, detail: labels.atTime(time) };
    case "Every month":
      return { lead: labels.monthly, detail: labels.onThe1stAt(time) };
    default:
      return { lead: labels.everyDay, detail: labels.atTime(time) };
  }
}

/** Reads what no preset holds: several weekdays, any day of the month, a minute of every hour. */
function describeCronFields(cron: string, labels: CronLabels): string | undefined {
  // month has no default, yet too short a text still ends on the next line, because undefined is
  // not "*".
  const [minute = "", hour = "", day = "", month, weekday = "", ...more] = cron.trim().split(/\s+/);
  if (more.length > 0 || month !== "*") return undefined;

  // A fixed hour such as "9" has no step and falls through to the clock times below.
  const step = hour === "*" ? 1 : stepValue(hour);
  if (step !== undefined && day === "*" && weekday === "*" && /^\d+$/.test(minute)) {
    const at = Number(minute);
    // Minute 0 is left to the presets, which say "Every hour" or "Every 6 hours" without a minute.
    if (at < 1 || at > 59) return undefined;
    if (hour === "*") return labels.hourAtMinute(at);
    return step > 1 && 24 % step === 0 && step < 24 ? labels.hoursAtMinute?.(step, at) : undefined;
  }
  if (!isCronClock(minute, hour)) return undefined;
  const clock = formatClock(Number(hour), Number(minute));
  // Three cases end here: a day of the month alone gets words, a day together with a weekday gets
  // none, and neither of them is left to the "Every day" preset.
  if (day !== "*" || weekday === "*") {
    const named = /^\d+$/.test(day) && Number(day) >= 1 && Number(day) <= 31;
    if (weekday !== "*" || !named) return undefined;
    return `${labels.monthly} ${labels.onDayAt(Number(day), clock)}`;
  }
  const days = describeWeekdays(weekday, labels);
  return days && `${days} ${labels.atTime(clock)}`;
}

/** The days of a weekday field, 0 for Sunday. */
function cronWeekdays(field: string): Set<number> | undefined {
  // A set, so days named twice count once and the sizes compared in describeWeekdays hold.
  const days = new Set<number>();
  for (const part of field.split(",")) {
    const range = /^(\d+)(?:-(\d+))?$/.exec(part);
    const first = Number(range?.[1]);
    const last = Number(range?.[2] ?? range?.[1]);
    // Names, steps and backward ranges such as "6-1" make the whole field unreadable, not just
    // their part.
    if (!range || first > last || last > 7) return undefined;
    // Both 0 and 7 mean Sunday; "5-7" becomes 5, 6 and 0.
    for (let day = first; day <= last; day += 1) days.add(day % 7);
  }
  return days;
}

/**
 * With Sunday last, Friday to Sunday is one unbroken run; counted from Sunday it would fall into
 * two pieces.
 */
const MONDAY_FIRST = [1, 2, 3, 4, 5, 6, 0];

export function describeWeekdays(field: string, labels: CronLabels): string | undefined {
  const days = cronWeekdays(field);
  if (!days) return undefined;
  const weekend = [0, 6].filter((day) => days.has(day)).length;
  if (days.size === 7) return labels.everyDay;
  // Five days with none from the weekend can only be Monday to Friday.
  if (days.size === 5 && weekend === 0) return labels.weekdays;
  if (days.size === 2 && weekend === 2) return labels.weekends;
  const places = MONDAY_FIRST.flatMap((day, place) => (days.has(day) ? [place] : []));
  const names = places.map((place) => {
    const day = MONDAY_FIRST[place] ?? 0;
    // A language that lacks a name borrows the English one.
    return labels.weekdayNames[day] ?? ENGLISH_CRON_LABELS.weekdayNames[day] ?? "";
  });
  const [first = "", last = ""] = [names[0], names.at(-1)];
  // The places ascend without repeats, so they are unbroken when last minus first is one less than
  // their count. "5-7" has places 4, 5, 6, and 6 - 4 = 2 makes a span; "1,3,5" has 0, 2, 4, and 4
  // is not 2, so its days are listed. Two neighbours are listed as well.
  const unbroken = (places.at(-1) ?? 0) - (places[0] ?? 0) === places.length - 1;
  return places.length >= 3 && unbroken ? labels.daySpan(first, last) : labels.everyDays(names);
}
