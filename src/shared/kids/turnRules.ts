/** Whether a child may do something now: whether it is allowed at all, the hour, and the day's use. */
import type { ChildControls, ChildFeatures } from "@/contract/kids/controls";
import type { ChildRefusalCode } from "@/contract/kids/safety";
import { minutesOfDay } from "./bandLimits";

/** All that a child's device may ask for, each with the feature that it needs. */
export const CHILD_ROUTE_FEATURES: ReadonlyMap<string, keyof ChildFeatures | undefined> = new Map([
  ["kids.me", undefined],
  ["chat.read", undefined],
  ["chat.send", undefined],
  ["chat.stop", undefined],
  ["computer.start", "computer"],
  ["web.fetch", "web"],
  ["routine.reminder.create", "routines"],
  ["homework.upload", "homeworkPhoto"],
  ["kids.session.exitToParent", undefined],
]);

/** The first minute is quiet, the last is not. */
export function isQuietNow(quietHours: ChildControls["quietHours"], minuteOfDay: number): boolean {
  const start = minutesOfDay(quietHours.start);
  const end = minutesOfDay(quietHours.end);
  const isBeforeEnd = minuteOfDay < end;
  const isAfterStart = minuteOfDay >= start;
  return start < end ? isAfterStart && isBeforeEnd : isAfterStart || isBeforeEnd;
}

export interface ChildTurn {
  route: string;
  controls: Pick<ChildControls, "features" | "quietHours" | "dailyLimitMinutes">;
  now: Date;
  /** Empty when the family has not set one. */
  timeZone: string;
  /** On this day, as the family's clocks count it. */
  usedTodaySeconds: number;
}

type TurnDecision = { allowed: true } | { allowed: false; code: ChildRefusalCode };

export function evaluateChildTurn(turn: ChildTurn): TurnDecision {
  const code = refusalOf(turn);
  return code ? { allowed: false, code } : { allowed: true };
}

function refusalOf(turn: ChildTurn): ChildRefusalCode | undefined {
  const { route, controls, usedTodaySeconds } = turn;
  if (!CHILD_ROUTE_FEATURES.has(route)) return "route_not_allowed";
  const feature = CHILD_ROUTE_FEATURES.get(route);
  if (feature && !controls.features[feature]) return "feature_off";
  const minute = familyMinute(turn);
  if (minute === undefined) return "timezone_unset";
  if (isQuietNow(controls.quietHours, minute)) return "quiet_hours";
  if (!Number.isFinite(usedTodaySeconds)) return "usage_unavailable";
  // Asked this way round, a limit that is no number closes the gate.
  return usedTodaySeconds < controls.dailyLimitMinutes * 60 ? undefined : "daily_limit";
}

function familyMinute({ now, timeZone }: ChildTurn): number | undefined {
  if (!timeZone) return undefined;
  try {
    return localMinuteOfDay(now, timeZone);
  } catch {
    return undefined;
  }
}

/** Where the family lives. An unknown time zone is a range error. */
function localParts(instant: Date, timeZone: string) {
  const format = new Intl.DateTimeFormat("en", {
    timeZone,
    hourCycle: "h23",
    year: "numeric",
    month: "2-digit",
    day: "2-digit",
    hour: "2-digit",
    minute: "2-digit",
  });
  const parts = new Map(format.formatToParts(instant).map(({ type, value }) => [type, value]));
  return (type: Intl.DateTimeFormatPartTypes): string => {
    const value = parts.get(type) ?? "";
    if (!/^\d+$/.test(value)) throw new RangeError("timezone");
    return value;
  };
}

export function localMinuteOfDay(instant: Date, timeZone: string): number {
  const part = localParts(instant, timeZone);
  return Number(part("hour")) * 60 + Number(part("minute"));
}

/** Such as "2026-03-01". */
export function localDayOf(instant: Date, timeZone: string): string {
  const part = localParts(instant, timeZone);
  return `${part("year").padStart(4, "0")}-${part("month")}-${part("day")}`;
}
