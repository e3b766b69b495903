import type { AgeBand } from "@/contract/kids/kidsValues";
import { dailyLimitMax, minRestHours, restHours } from "./bandLimits";

test.each([
  ["21:00", "07:00", 10],
  ["07:00", "21:00", 14],
  ["22:30", "06:00", 7.5],
  ["08:00", "08:00", 0],
])("from %s to %s", (start, end, hours) => {
  expect(restHours(start, end)).toBe(hours);
});

test("a band of a newer service has the limits of the oldest children", () => {
  expect([dailyLimitMax("10-12"), minRestHours("10-12")]).toEqual([180, 8]);
  const newer = "18-20" as AgeBand;
  expect([dailyLimitMax(newer), minRestHours(newer)]).toEqual([480, 6]);
});
