/*
 * Checks when routines run next and how written times become instants. Times are given as short
 * texts, turned into dates by the at helper, and results are compared as instants or as wall clock
 * text. The cases centre on the two ways of counting, from the anchor or from the clock, and on
 * the change to summer time in Berlin on 31 March 2024.
 */
import { nextCronDate, nextRoutineRunDate, nextRoutineRunDateAcross } from "./nextRun";
import { wallClock, zonedDateTime } from "./zonedTime";

const BERLIN = "Europe/Berlin";
/**
 * Throws on a text that can't be read, so a typing error in a case doesn't pass as undefined.
 * Without a zone the text is read as UTC.
 */
const at = (text: string, zone?: string) => {
  const instant = zonedDateTime(text, zone);
  if (!instant) throw new Error(`No time: ${text}`);
  return instant;
};

// 45 does not divide 60, so it counts from the anchor: 50 minutes hold one full step, and the
// second ends at 11:30. In the last case exactly two steps of 5 hours have passed, and the run due
// right now is skipped for the third, at 01:20.
test.each([
  ["45 minutes from the anchor", "*/45 * * * *", "2024-03-01T10:00", "2024-03-01T10:50", "11:30"],
  ["the anchor itself is no run", "*/45 * * * *", "2024-03-01T10:00", "2024-03-01T09:00", "10:45"],
  [
    "a quarter of an hour by the clock",
    "*/15 * * * *",
    "2024-03-01T10:07",
    "2024-03-01T10:50",
    "11:00",
  ],
  ["5 hours over midnight", "0 */5 * * *", "2024-03-01T10:20", "2024-03-01T20:20", "01:20"],
])("%s", (_, cron, anchor, now, next) => {
  const run = nextRoutineRunDate(cron, at(anchor), at(now));
  expect(wallClock(run).slice(11, 16)).toBe(next);
});

// Adding 48 hours to 08:30 would give 09:30 on 31 March, as that night is an hour short. Counting
// calendar days keeps 08:30.
test("every second day keeps its time of day when the clocks change", () => {
  const anchor = at("2024-03-29T08:30", BERLIN);
  const next = (now: string) =>
    wallClock(nextRoutineRunDate("0 0 */2 * *", anchor, at(now, BERLIN), BERLIN), BERLIN);
  expect(next("2024-03-29T09:00")).toBe("2024-03-31T08:30:00");
  expect(next("2024-03-31T08:30")).toBe("2024-04-02T08:30:00");
  const nowhere = new Date(Number.NaN);
  expect(() => nextRoutineRunDate("0 0 */2 * *", nowhere, anchor)).toThrow(RangeError);
});

test("a schedule follows the clock of its zone", () => {
  // 29 March is a Friday and its 09:00 run is not after itself, so Monday follows, when 09:00 in
  // Berlin is 07:00 UTC.
  const next = nextCronDate("0 9 * * 1-5", at("2024-03-29T09:00", BERLIN), BERLIN);
  expect(next).toEqual(at("2024-04-01T07:00Z"));
  expect(nextCronDate("0 9 * * *", at("2024-03-29T08:59:59.5"), "Nowhere/Land")).toEqual(
    at("2024-03-29T09:00"),
  );
});

test.each([
  ["only one that runs once", ["@once"], undefined],
  ["one that can't be read is left out", ["0 9 * *", "*/45 * * * *"], "2024-03-01T11:30"],
  ["two are both read from the clock", ["*/45 * * * *", "0 20 * * *"], "2024-03-01T11:00"],
])("of several schedules: %s", (_, crons, next) => {
  const [anchor, now] = [at("2024-03-01T10:00"), at("2024-03-01T10:50")];
  expect(nextRoutineRunDateAcross(crons, anchor, now)).toEqual(next && at(next));
});

test.each([
  ["@once", "nextCronDate does not apply to one-shot routines"],
  ["0 9 * * * *", "Cron expressions must contain five fields"],
  ["0 0 31 2 *", "Cron expression has no future run: 0 0 31 2 *"],
])("%s is refused", (cron, message) => {
  expect(() => nextCronDate(cron, at("2024-03-01"))).toThrow(message);
});

// An offset in the text outranks the zone, extra fraction digits are cut and not rounded, and an
// offset without a time is refused.
test.each([
  ["2024-03-05T10:00", "2024-03-05T09:00:00.000Z"],
  ["2024-03-05t10:00+02", "2024-03-05T08:00:00.000Z"],
  ["2024-03-05 10:00:00.9999-0130", "2024-03-05T11:30:00.999Z"],
  ["2024-03-05", "2024-03-04T23:00:00.000Z"],
  ["2024-04-31", undefined],
  ["2024-03-05T24:00", undefined],
  ["2024-03-05+02:00", undefined],
])("%s in Berlin", (text, instant) => {
  expect(zonedDateTime(text, BERLIN)?.toISOString()).toBe(instant);
});
