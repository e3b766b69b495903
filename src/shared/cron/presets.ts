/** The few shapes of schedule that an editor offers, and the way between them and cron text. */

export const ONCE_ROUTINE_CRON = "@once";

export const CRON_FREQS = [
  "Every hour",
  "Every day",
  "Weekdays",
  "Every week",
  "Every month",
  "Interval",
  "Advanced",
] as const;
export type CronUnit = "minutes" | "hours" | "days";

/**
 * freq decides which other fields count: n and unit for "Interval", cron for "Advanced", time for
 * the daily, weekly and monthly shapes. The rest just hold defaults.
 */
export interface CronPreset {
  freq: (typeof CRON_FREQS)[number];
  n: number;
  unit: CronUnit;
  /** A clock time such as "9:00 AM". */
  time: string;
  cron: string;
}

export const CRON_INTERVAL_MAX: Record<CronUnit, number> = { minutes: 59, hours: 23, days: 31 };
export const CRON_INTERVAL_CHOICES = [1, 2, 3, 5, 10, 15, 30, 45];

export const isOneShotRoutineCron = (cron: string) => cron.trim() === ONCE_ROUTINE_CRON;

export const isOneShotRoutineCrons = (crons: readonly string[]) =>
  crons.length === 1 && crons.every(isOneShotRoutineCron);

export const hasMixedOneShotSchedule = (crons: readonly string[]) =>
  crons.length > 1 && crons.some(isOneShotRoutineCron);

export const defaultCronPreset = (): CronPreset => ({
  freq: "Every day",
  n: 3,
  unit: "minutes",
  time: "9:00 AM",
  cron: "",
});

/**
 * Keeps a current amount that isn't among the choices, so 7 hours gives 1, 2, 3, 5, 7, 10, 15. One
 * above the unit's maximum is left out.
 */
export function cronIntervalAmounts(unit: CronUnit, current?: number): number[] {
  const largest = CRON_INTERVAL_MAX[unit];
  const offered = CRON_INTERVAL_CHOICES.filter((amount) => amount <= largest);
  if (current === undefined || current > largest || offered.includes(current)) return offered;
  return [...offered, current].sort((a, b) => a - b);
}

/**
 * Falls to the largest offered choice, not to the maximum: 45 turned into hours becomes 15, not
 * 23. Small or negative amounts pass unchanged.
 */
export function clampIntervalAmount(amount: number, unit: CronUnit): number {
  return amount <= CRON_INTERVAL_MAX[unit] ? amount : (cronIntervalAmounts(unit).at(-1) ?? 1);
}

const isInteger = (field: string) => /^\d+$/.test(field);

/** The N of a field that reads "every N". */
export function stepValue(field: string): number | undefined {
  const step = /^\*\/(\d+)$/.exec(field)?.[1];
  return step && Number(step) > 0 ? Number(step) : undefined;
}

/**
 * Both fields must be plain digits; lists, ranges and steps are no clock time.
 */
export const isCronClock = (minute: string, hour: string) =>
  isInteger(minute) && isInteger(hour) && Number(minute) <= 59 && Number(hour) <= 23;

export function formatClock(hour: number, minute: number): string {
  // Hours 0 and 12 both leave 0 after the division and are written as 12.
  return `${hour % 12 || 12}:${String(minute).padStart(2, "0")} ${hour < 12 ? "AM" : "PM"}`;
}

/**
 * Doesn't check its input: "13:00 PM" gives 13 and an empty text gives NaN for the hour. "12:05
 * AM" becomes hour 0, and an hour without AM or PM is taken on the 24-hour clock.
 */
export function parseClock(text: string): { hour: number; minute: number } {
  const [hours = "", minutes = "0"] = text.split(":");
  let hour = Number.parseInt(hours, 10);
  if (/pm/i.test(text) && hour < 12) hour += 12;
  if (/am/i.test(text) && hour === 12) hour = 0;
  return { hour, minute: Number(minutes.slice(0, 2)) };
}

export function presetFromCron(text: string): CronPreset {
  const cron = text.trim();
  const preset = defaultCronPreset();
  const advanced: CronPreset = { ...preset, freq: "Advanced", cron };
  const [minute = "", hour = "", day, month, weekday] = cron.split(/\s+/);
  // Fewer than five fields, or a limit to certain months, fits no preset.
  if (weekday === undefined || month !== "*") return advanced;

  const everyDay = day === "*" && weekday === "*";
  const interval = (n: number | undefined, unit: CronUnit): CronPreset | undefined =>
    n === undefined ? undefined : { ...preset, freq: "Interval", n, unit };
  if (minute === "0" && hour === "*" && everyDay) return { ...preset, freq: "Every hour" };
  const stepped =
    (hour === "*" && everyDay && interval(stepValue(minute), "minutes")) ||
    (minute === "0" && everyDay && interval(stepValue(hour), "hours")) ||
    (minute === "0" && hour === "0" && weekday === "*" && interval(stepValue(day ?? ""), "days"));
  if (stepped) return stepped;

  if (!isCronClock(minute, hour)) return advanced;
  // A pair missing from the table, such as "11 *", makes the schedule Advanced with its text kept.
  const freq = CLOCK_SHAPES[`${day} ${weekday}`];
  const time = formatClock(Number(hour), Number(minute));
  return freq ? { ...preset, freq, time } : advanced;
}

/** By the day and weekday fields. */
const CLOCK_SHAPES: Record<string, CronPreset["freq"] | undefined> = {
  "* 1-5": "Weekdays",
  "* 1": "Every week",
  "1 *": "Every month",
  "* *": "Every day",
};

export function cronFromPreset(preset: CronPreset): string {
  const { freq, unit } = preset;
  if (freq === "Advanced") return preset.cron.trim() || "*/3 * * * *";
  if (freq === "Every hour") return "0 * * * *";
  if (freq === "Interval") {
    // Zero, negative and non-finite amounts become 5, as they would not make a valid step.
    const n = Number.isFinite(preset.n) && preset.n > 0 ? preset.n : 5;
    if (unit === "days") return `0 0 */${n} * *`;
    return unit === "hours" ? `0 */${n} * * *` : `*/${n} * * * *`;
  }
  const { hour, minute } = parseClock(preset.time);
  const days = { Weekdays: "* * 1-5", "Every week": "* * 1", "Every month": "1 * *" };
  // Only the four clock shapes get this far. Weekdays at "12:30 PM" gives "30 12 * * 1-5".
  return `${minute} ${hour} ${freq === "Every day" ? "* * *" : days[freq]}`;
}
