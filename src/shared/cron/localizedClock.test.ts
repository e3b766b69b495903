/*
 * Checks how a clock time is rewritten for a locale and how Russian words an interval. Text that
 * is no valid time, or a locale that can't be used, must give the input back.
 */
import { localizedClock } from "./localizedClock";
import { russianInterval } from "./russianInterval";

test.each([
  ["9:05 PM", "de", "21:05"],
  ["12:05 AM", "de", "0:05"],
  ["21:05", "en-US", "9:05 PM"],
  ["13:00 PM", "de", "13:00 PM"],
  ["9 AM", "de", "9 AM"],
  ["9:75 AM", "de", "9:75 AM"],
  ["9:05 PM", "no such language", "9:05 PM"],
])("%s in %s", (clock, locale, text) => {
  // The formatter may put a special space before "PM", so the first one is made plain.
  expect(localizedClock(clock, locale).replace(/\s/, " ")).toBe(text);
});

test.each([
  [1, "minutes", "Каждую минуту"],
  [1, "hours", "Каждый час"],
  [2, "hours", "Каждые 2 часа"],
  [12, "days", "Каждые 12 дней"],
  [21, "minutes", "Каждые 21 минуту"],
])("%i %s in Russian", (n, unit, text) => {
  const { lead, detail } = russianInterval(n, unit);
  expect(`${lead} ${detail}`).toBe(text);
});
