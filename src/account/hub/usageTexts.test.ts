import { activateUiLocale } from "@/i18n/activeLocale";
import { costText, runsText } from "./usageTexts";

beforeAll(() => void activateUiLocale("en"));

test.each([
  ["a fraction of a cent is not nothing", 0.004, "<$0.01"],
  ["nothing is nothing", 0, "$0.00"],
  ["cents are rounded", 12.345, "$12.35"],
  ["an unknown cost shows no value", null, undefined],
])("%s", (_, cost, text) => {
  expect(costText(cost)).toBe(text);
});

test("an unknown number of tokens is a dash", () => {
  const totals = { inputTokens: null, outputTokens: null };
  expect(runsText({ ...totals, runs: 1200 })).toBe("1,200 runs, — tokens");
});
