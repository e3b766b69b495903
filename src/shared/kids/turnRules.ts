/** Whether a child may do something now: whether it is allowed at all, the hour, and the day's use. */
import type { ChildControls, ChildFeatures } from "@/contract/kids/controls";
import type { ChildRefusalCode } from "@/contract/kids/safety";
import { minutesOfDay } from "./bandLimits";
import { localMinuteOfDay } from "./localTime";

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
