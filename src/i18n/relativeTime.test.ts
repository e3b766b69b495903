import { activateUiLocale } from "./activeLocale";
import { formatActivityRelativeTime } from "./relativeTime";

beforeAll(() => activateUiLocale("en"));

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const now = new Date(2026, 4, 20, 12).getTime();

test.each([
  [-5_000, "just now"],
  [MINUTE - 1, "just now"],
  [MINUTE, "1m ago"],
  [HOUR - 1, "59m ago"],
  [HOUR, "1h ago"],
  [DAY - 1, "23h ago"],
  [DAY, "1d ago"],
  [7 * DAY - 1, "6d ago"],
  [7 * DAY, "May 13"],
])("%d ms ago is told as %s", (ms, expected) => {
  expect(formatActivityRelativeTime(new Date(now - ms).toISOString(), now)).toBe(expected);
});
