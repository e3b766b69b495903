/*
 * Checks how durations and run times are worded and how history pages are merged, mostly at the
 * edges where a unit, a year or a copy of a run has to be chosen.
 */
import {
  formatCompactDuration,
  formatRoutineRunAt,
  mergeRoutineRunPages,
  type RoutineHistoryPage,
} from "./routineRuns";

// The unit is chosen before rounding, so 999.6 stays in milliseconds as "1000ms" and 59,600 gives
// "60s".
test.each([
  [0, "0ms"],
  [999.6, "1000ms"],
  [2000, "2s"],
  [2540, "2.5s"],
  [9960, "10s"],
  [59_600, "60s"],
  [65_000, "1m 05s"],
  [-1, undefined],
  [null, undefined],
])("%p ms take %p", (ms, text) => {
  expect(formatCompactDuration(ms)).toBe(text);
});

test("a run of another year names it, and one that has started counts from there", () => {
  const now = new Date(2024, 5, 1);
  const shown = (createdAt: Date, startedAt: Date | null = null) => {
    const run = { createdAt: createdAt.toISOString(), startedAt: startedAt?.toISOString() ?? null };
    return formatRoutineRunAt(run, "en-US", now).replace(/\s/g, " ");
  };
  expect(shown(new Date(2024, 2, 5, 9, 7))).toBe("Mar 5, 9:07 AM");
  // Created in the year of `now` but started in 2023: the year appears only because startedAt wins
  // over createdAt.
  expect(shown(new Date(2024, 0, 1), new Date(2023, 2, 5, 9, 7))).toBe("Mar 5, 2023, 9:07 AM");
});

test("a run on two pages shows once, where it came first", () => {
  const page = (...ids: string[]) => ({ runs: ids.map((id) => ({ id })) }) as RoutineHistoryPage;
  const merged = mergeRoutineRunPages([page("c", "b"), page("b", "a")]);
  expect(merged.map(({ id }) => id)).toEqual(["c", "b", "a"]);
});
