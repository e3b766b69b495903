import { activateUiLocale } from "@/i18n/activeLocale";
import { filterBots, formatThreadTime, previewSnippet } from "./rowText";

beforeAll(() => activateUiLocale("en"));

const at = (day: number, hours = 0, minutes = 0) => new Date(2026, 2, day, hours, minutes);
const today = at(30).getTime();

test.each([
  ["early this morning", at(30, 9, 5), "09:05"],
  ["tomorrow, by another clock", at(31, 1), "01:00"],
  ["last night", at(29, 23, 59), "Sunday"],
  ["six days ago, before the clocks changed", at(24), "Tuesday"],
  ["a week ago", at(23, 23), "Mar 23"],
])("a message from %s", (_, date, expected) => {
  expect(formatThreadTime(date.toISOString(), today)).toBe(expected);
});

test.each(["", "soon"])("no time is told for %j", (written) => {
  expect(formatThreadTime(written, today)).toBe("");
});

test("a preview is the first words on one line", () => {
  expect(previewSnippet("**Three** things:\n\n- one   two", 4)).toBe("Three things: one two");
  expect(previewSnippet("one two three", 2)).toBe("one two");
  expect(previewSnippet("![](x.png)")).toBe("");
});

test("bots are found by name and by what they said last", () => {
  const nora = { name: "Nora", preview: "See you Tuesday" };
  const milo = { name: "Milo", preview: "Done" };
  const bots = [nora, milo];
  expect(filterBots(bots, "  ")).toBe(bots);
  expect(filterBots(bots, " TUES ")).toEqual([nora]);
});
