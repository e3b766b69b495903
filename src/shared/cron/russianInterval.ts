/** Russian has three forms for what is counted, and "every" follows what comes after it. */
import type { CronDescription } from "./description";

/**
 * The last digit chooses, except from 11 to 14: 21 takes one, 22 takes few, while 11 and 12 take
 * many.
 */
export function russianPluralForm<T>(n: number, one: T, few: T, many: T): T {
  const [last, lastTwo] = [Math.abs(n) % 10, Math.abs(n) % 100];
  if (last === 1 && lastTwo !== 11) return one;
  return last >= 2 && last <= 4 && (lastTwo < 10 || lastTwo >= 20) ? few : many;
}

const UNITS: Record<string, readonly [one: string, few: string, many: string] | undefined> = {
  minutes: ["минуту", "минуты", "минут"],
  hours: ["час", "часа", "часов"],
  days: ["день", "дня", "дней"],
};

/**
 * A unit it doesn't know comes back unchanged.
 */
export function russianIntervalUnit(n: number, unit: string): string {
  const forms = UNITS[unit];
  return forms ? russianPluralForm(n, ...forms) : unit;
}

export function russianInterval(n: number, unit: string): CronDescription {
  const counted = russianIntervalUnit(n, unit);
  if (n !== 1) return { lead: "Каждые", detail: `${n} ${counted}` };
  // For 1 the number is dropped and "every" agrees with the noun: minute is feminine, hour and day
  // are masculine.
  return { lead: unit === "minutes" ? "Каждую" : "Каждый", detail: counted };
}
