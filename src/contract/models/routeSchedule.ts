/** Orders a chain of model routes by the time of the week, in the time zone of each schedule. */
import { isValidTimeZone } from "../base/timeZone";

export interface RouteWindow {
  /** The days on which the window starts; 0 is Sunday. */
  days: readonly number[];
  /** HH:mm. An end before the start lies on the following day. */
  start: string;
  end: string;
}

export interface RouteSchedule {
  /** Whether the route is preferred inside its windows or outside them. */
  during: "preferred" | "fallback";
  timeZone: string;
  windows: readonly RouteWindow[];
}

export interface RouteChainEntry {
  schedule?: RouteSchedule;
  /** Comes after all others, whatever its schedule says. */
  lastResort?: boolean;
}

/** The first problem of a schedule that nobody has checked yet. */
export function routeScheduleIssue(
  schedule: Omit<RouteSchedule, "during"> & { during: string },
): string | undefined {
  const { during, timeZone, windows } = schedule;
  if (during !== "preferred" && during !== "fallback") {
    return "during must be preferred or fallback";
  }
  if (!isValidTimeZone(timeZone)) return "timeZone must be UTC or an IANA time zone";
  if (windows.length < 1 || windows.length > 64) return "windows must contain 1 to 64 windows";
  return windows.map(windowIssue).find((issue) => issue !== undefined);
}

function windowIssue({ days, start, end }: RouteWindow): string | undefined {
  if (days.length === 0 || new Set(days).size < days.length) {
    return "window days must be unique weekdays";
  }
  if (!days.every((day) => Number.isInteger(day) && day >= 0 && day <= 6)) {
    return "window days must be integers from 0 to 6";
  }
  if (![start, end].every((time) => /^([01]\d|2[0-3]):[0-5]\d$/.test(time))) {
    return "window times must use HH:mm";
  }
  return start === end ? "window start and end must differ" : undefined;
}

export function isInRouteWindows(
  timeZone: string,
  windows: readonly RouteWindow[],
  instant: Date,
): boolean {
  const { weekday, time } = wallClock(timeZone, instant);
  return windows.some(({ days, start, end }) => {
    // Times of this form are in order when their texts are.
    const isToday = days.includes(weekday);
    if (start < end) return isToday && start <= time && time < end;
    return (isToday && time >= start) || (days.includes((weekday + 6) % 7) && time < end);
  });
}

export function isInRouteWindow(schedule: RouteSchedule, instant: Date): boolean {
  return isInRouteWindows(schedule.timeZone, schedule.windows, instant);
}

export function isRouteEntryPreferred({ schedule }: RouteChainEntry, instant: Date): boolean {
  return !schedule || isInRouteWindow(schedule, instant) === (schedule.during === "preferred");
}

export function orderRouteChain<Entry extends RouteChainEntry>(
  entries: readonly Entry[],
  instant: Date,
): Entry[] {
  const rank = (entry: Entry) => {
    if (entry.lastResort) return 2;
    return isRouteEntryPreferred(entry, instant) ? 0 : 1;
  };
  const ranked = entries.map((entry) => ({ entry, rank: rank(entry) }));
  return ranked.sort((a, b) => a.rank - b.rank).map(({ entry }) => entry);
}

const WEEKDAYS = ["Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"];

/** Making a formatter costs far more than using it. */
const formatters = new Map<string, Intl.DateTimeFormat>();

function wallClock(timeZone: string, instant: Date): { weekday: number; time: string } {
  let formatter = formatters.get(timeZone);
  if (!formatter) {
    formatter = new Intl.DateTimeFormat("en-US", {
      timeZone,
      weekday: "short",
      hour: "2-digit",
      minute: "2-digit",
      hourCycle: "h23",
    });
    formatters.set(timeZone, formatter);
  }
  const parts = new Map(formatter.formatToParts(instant).map(({ type, value }) => [type, value]));
  return {
    weekday: WEEKDAYS.indexOf(parts.get("weekday") ?? ""),
    time: `${parts.get("hour")}:${parts.get("minute")}`,
  };
}
