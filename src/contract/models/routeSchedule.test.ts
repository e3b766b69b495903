/*
 * Tests the three parts of route schedules: whether an instant lies in a weekly window, how a
 * chain is ordered by that, and which problem is reported for a schedule not yet checked. Instants
 * are fixed and given in UTC, so results do not hang on the clock or zone of the machine.
 */
import {
  isInRouteWindows,
  orderRouteChain,
  type RouteSchedule,
  type RouteWindow,
  routeScheduleIssue,
} from "./routeSchedule";

/**
 * Starts on Monday only, and its last six hours fall on Tuesday.
 */
const night: RouteWindow = { days: [1], start: "22:00", end: "06:00" };
/**
 * The end is exclusive, so the minute 23:59 itself is outside on each day.
 */
const always: RouteWindow = { days: [0, 1, 2, 3, 4, 5, 6], start: "00:00", end: "23:59" };

test.each([
  ["Monday before", "2026-03-02T21:59Z", false],
  ["Monday night", "2026-03-02T22:00Z", true],
  ["Tuesday morning", "2026-03-03T05:59Z", true],
  ["Tuesday after", "2026-03-03T06:00Z", false],
  ["Sunday night", "2026-03-01T23:00Z", false],
])("a window that runs past midnight: %s", (_, instant, isInside) => {
  // 2 March 2026 is a Monday. Tuesday at 05:59 counts because the day before is listed, whereas
  // Sunday at 23:00 is late enough but on a day that is not.
  expect(isInRouteWindows("UTC", [night], new Date(instant))).toBe(isInside);
});

test("windows follow the clock on the wall, through summer time too", () => {
  const noon: RouteWindow = { days: [1], start: "12:00", end: "13:00" };
  const inParis = (instant: string) => isInRouteWindows("Europe/Paris", [noon], new Date(instant));
  // Paris is one hour ahead of UTC in January and two in July, so 11:30Z is 12:30 and then 13:30
  // there; 10:30Z in July is 12:30 again.
  expect(inParis("2026-01-05T11:30Z")).toBe(true);
  expect(inParis("2026-07-06T11:30Z")).toBe(false);
  expect(inParis("2026-07-06T10:30Z")).toBe(true);
});

const schedule = (during: RouteSchedule["during"], ...windows: RouteWindow[]): RouteSchedule => ({
  during,
  timeZone: "UTC",
  windows,
});

test("preferred routes come first and last resorts last, whatever their schedules say", () => {
  // At noon "always" applies, which makes "later" a fallback of rank 1. "now" and "any" share rank
  // 0 and keep their order, since sorting is stable.
  const chain = [
    { id: "last", lastResort: true, schedule: schedule("preferred", always) },
    { id: "later", schedule: schedule("fallback", always) },
    { id: "now", schedule: schedule("preferred", always) },
    { id: "any" },
  ];
  const ordered = orderRouteChain(chain, new Date("2026-03-02T12:00Z"));
  expect(ordered.map(({ id }) => id)).toEqual(["now", "any", "later", "last"]);
});

// Most rows spoil one member of a sound schedule. The row with an unknown use has no windows
// either, which shows that during is judged first.
test.each<[string, string | undefined, Parameters<typeof routeScheduleIssue>[0]]>([
  ["a sound one", undefined, schedule("preferred", night, always)],
  [
    "another use",
    "during must be preferred or fallback",
    { ...schedule("preferred"), during: "never" },
  ],
  [
    "a misspelt zone",
    "timeZone must be UTC or an IANA time zone",
    { ...schedule("preferred", night), timeZone: "Europe/Pari" },
  ],
  ["no window", "windows must contain 1 to 64 windows", schedule("preferred")],
  [
    "too many windows",
    "windows must contain 1 to 64 windows",
    schedule("preferred", ...Array<RouteWindow>(65).fill(night)),
  ],
  [
    "a day given twice",
    "window days must be unique weekdays",
    schedule("preferred", { ...night, days: [1, 1] }),
  ],
  [
    "an eighth day",
    "window days must be integers from 0 to 6",
    schedule("preferred", { ...night, days: [7] }),
  ],
  [
    "an hour of one digit",
    "window times must use HH:mm",
    schedule("preferred", { ...night, start: "9:30" }),
  ],
  [
    "midnight as an end",
    "window times must use HH:mm",
    schedule("preferred", { ...night, end: "24:00" }),
  ],
  [
    "no length",
    "window start and end must differ",
    schedule("preferred", night, { ...night, end: night.start }),
  ],
])("judges a schedule with %s", (_, issue, judged) => {
  expect(routeScheduleIssue(judged)).toBe(issue);
});
