import { defaultChildControls } from "./childControls";
import { type ChildTurn, evaluateChildTurn, isQuietNow, localDayOf } from "./turnRules";

const night = { start: "21:00", end: "07:00" };
const nap = { start: "13:00", end: "15:00" };

test.each([
  ["as the night begins", night, 21 * 60, true],
  ["before it ends", night, 7 * 60 - 1, true],
  ["as it ends", night, 7 * 60, false],
  ["before it begins", night, 21 * 60 - 1, false],
  ["as a nap begins", nap, 13 * 60, true],
  ["as a nap ends", nap, 15 * 60, false],
])("rests %s", (_, hours, minute, quiet) => {
  expect(isQuietNow(hours, minute)).toBe(quiet);
});

const turn: ChildTurn = {
  route: "chat.send",
  controls: defaultChildControls({ profileId: "p", ageBand: "6-9" }),
  now: new Date("2026-03-02T01:30:00Z"),
  timeZone: "America/New_York",
  usedTodaySeconds: 3599,
};

test.each<[string, Partial<ChildTurn>, string | undefined]>([
  ["in the evening there", {}, undefined],
  ["in the night here", { timeZone: "America/Sao_Paulo" }, "quiet_hours"],
  ["when today's time is used up", { usedTodaySeconds: 3600 }, "daily_limit"],
  ["when nobody knows today's use", { usedTodaySeconds: Number.NaN }, "usage_unavailable"],
  ["nowhere", { timeZone: "" }, "timezone_unset"],
  ["on the moon", { timeZone: "Moon/Tycho" }, "timezone_unset"],
  ["on a page of the parent", { route: "kids.controls.update" }, "route_not_allowed"],
  ["on a web site, nowhere", { route: "web.fetch", timeZone: "" }, "feature_off"],
])("a child %s", (_, difference, code) => {
  const decision = code ? { allowed: false, code } : { allowed: true };
  expect(evaluateChildTurn({ ...turn, ...difference })).toEqual(decision);
});

test("a day is that of the family", () => {
  expect(localDayOf(turn.now, "America/New_York")).toBe("2026-03-01");
  expect(localDayOf(turn.now, "Asia/Tokyo")).toBe("2026-03-02");
});
