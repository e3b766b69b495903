/**
 * How long children of each age may use the app, and how long they must rest. The parent's screen
 * keeps to these limits, and the service checks them.
 */
import type { AgeBand } from "@/contract/kids/kidsValues";

type ByBand = Readonly<Record<AgeBand, number>>;

export const KIDS_DAILY_LIMIT_DEFAULT_MINUTES: ByBand = {
  "6-9": 60,
  "10-12": 90,
  "13-15": 120,
  "16-17": 150,
};

export const KIDS_DAILY_LIMIT_MAX_MINUTES: ByBand = {
  "6-9": 120,
  "10-12": 180,
  "13-15": 240,
  "16-17": 480,
};

export const KIDS_QUIET_MIN_MINUTES: ByBand = {
  "6-9": 480,
  "10-12": 480,
  "13-15": 360,
  "16-17": 360,
};

/** Children whom the stricter rules protect. */
export const isYoungerChildBand = (band: AgeBand): boolean => band === "6-9" || band === "10-12";

/** A newer service may know bands that this app does not: the oldest children's limits hold. */
const limitOf = (limits: ByBand, band: AgeBand) => limits[band] ?? limits["16-17"];

export const dailyLimitMax = (band: AgeBand): number => limitOf(KIDS_DAILY_LIMIT_MAX_MINUTES, band);

export const minRestHours = (band: AgeBand): number => limitOf(KIDS_QUIET_MIN_MINUTES, band) / 60;

const DAY_MINUTES = 1440;

/** Of a time such as "07:30", the minutes since midnight. */
export function minutesOfDay(time: string): number {
  const [hours, minutes = 0] = time.split(":").map(Number);
  return (hours ?? 0) * 60 + minutes;
}

/** From one time to the next occurrence of the other, past midnight if need be. */
export function quietWindowMinutes(start: string, end: string): number {
  return (minutesOfDay(end) - minutesOfDay(start) + DAY_MINUTES) % DAY_MINUTES;
}

export const restHours = (start: string, end: string): number =>
  quietWindowMinutes(start, end) / 60;
