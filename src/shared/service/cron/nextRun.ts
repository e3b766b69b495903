/**
 * When a routine is due next. An interval that does not divide the hour or the day evenly is counted
 * from the routine's anchor; everything else is read from the clock of its time zone.
 */
import { Cron } from "croner";
import {
  CRON_INTERVAL_MAX,
  type CronPreset,
  type CronUnit,
  isOneShotRoutineCron,
  presetFromCron,
} from "../../cron/presets";
import { inZone, validTimezoneOrUtc } from "./zonedTime";

const STEP_MS = { minutes: 60_000, hours: 3_600_000 };
const EVEN_WITHIN: Record<CronUnit, number> = { minutes: 60, hours: 24, days: 1 };

const fieldCount = (cron: string) => cron.trim().split(/\s+/).length;

const later = (a: Date, b: Date) => (a > b ? a : b);

function checkDates(...dates: Date[]) {
  if (dates.some((date) => Number.isNaN(date.getTime()))) throw new RangeError("Invalid date");
}

export function nextCronDate(cron: string, after: Date, zone = "UTC"): Date {
  if (isOneShotRoutineCron(cron)) {
    throw new Error("nextCronDate does not apply to one-shot routines");
  }
  if (fieldCount(cron) !== 5) throw new RangeError("Cron expressions must contain five fields");
  checkDates(after);
  const next = new Cron(cron.trim(), { timezone: validTimezoneOrUtc(zone) }).nextRun(after);
  if (!next) throw new RangeError(`Cron expression has no future run: ${cron}`);
  return next;
}

/** The earliest run of several schedules. The first that can't be read makes it fail. */
export function nextCronDateAcrossStrict(
  crons: readonly string[],
  after: Date,
  zone = "UTC",
): Date | undefined {
  return earliest(
    crons
      .filter((cron) => !isOneShotRoutineCron(cron))
      .map((cron) => nextCronDate(cron, after, zone)),
  );
}

/** The earliest run of those schedules that can be read. */
export const nextCronDateAcross = (crons: readonly string[], after: Date, zone = "UTC") =>
  earliest(readable(crons, after, zone).map(({ next }) => next));

const earliest = (dates: readonly Date[]) =>
  dates.reduce<Date | undefined>(
    (first, date) => (first && first <= date ? first : date),
    undefined,
  );

function readable(crons: readonly string[], after: Date, zone: string) {
  return crons.flatMap((cron) => {
    try {
      return [{ cron, next: nextCronDate(cron, after, zone) }];
    } catch {
      return [];
    }
  });
}

/** The interval of a schedule such as "every 45 minutes", which no clock can tell. */
export function unevenInterval(cron: string): CronPreset | undefined {
  const preset = presetFromCron(cron);
  const { freq, n, unit } = preset;
  if (freq !== "Interval" || fieldCount(cron) !== 5 || n > CRON_INTERVAL_MAX[unit])
    return undefined;
  return EVEN_WITHIN[unit] % n === 0 ? undefined : preset;
}

export function nextRoutineRunDate(cron: string, anchor: Date, now: Date, zone = "UTC"): Date {
  // Counting from no date at all would never end.
  checkDates(anchor, now);
  const start = later(anchor, now);
  const interval = unevenInterval(cron);
  if (!interval) return nextCronDate(cron, start, zone);
  const { n, unit } = interval;
  if (unit === "days") return nextOfEveryFewDays(n, anchor, start, zone);
  const step = n * STEP_MS[unit];
  const steps = Math.floor((start.getTime() - anchor.getTime()) / step) + 1;
  return new Date(anchor.getTime() + steps * step);
}

/** At the anchor's time of day, also after the clocks have changed. */
function nextOfEveryFewDays(days: number, anchor: Date, start: Date, zone: string): Date {
  const first = inZone(anchor, zone);
  const passed = first.toPlainDate().until(inZone(start, zone).toPlainDate()).days;
  for (let periods = Math.max(1, Math.floor(passed / days)); ; periods += 1) {
    const candidate = first.add({ days: periods * days }).epochMilliseconds;
    if (candidate > start.getTime()) return new Date(candidate);
  }
}

/** The next run of a routine with all its schedules. Those that can't be read are left out. */
export function nextRoutineRunDateAcross(
  crons: readonly string[],
  anchor: Date,
  now: Date,
  zone = "UTC",
): Date | undefined {
  const valid = readable(crons, later(anchor, now), zone);
  const [only] = valid;
  if (only && valid.length === 1) return nextRoutineRunDate(only.cron, anchor, now, zone);
  return earliest(valid.map(({ next }) => next));
}

export const resolveRoutineNextRunAt = (cron: string, after: Date, zone = "UTC", runAt?: Date) =>
  isOneShotRoutineCron(cron) ? runAt : nextCronDate(cron, after, zone);
