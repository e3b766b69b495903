/*
 * Checks how limits typed into a form are read, when an output limit fits its context window, and
 * which ids count as usable or belong together. Anything outside a limit's range must come back as
 * undefined, not be cut to the nearest bound.
 */
import {
  modelOutputLeavesInputRoom,
  parseModelContextWindow,
  parseModelMaxImagesPerPrompt,
  parseModelMaxTokens,
  storedPiProviderIds,
  usableModelId,
} from "./limits";

// The text goes through Number, which explains the edge cases: "1e3" is 1000, an empty field is 0
// and so below the minimum of 1, and "12k" is NaN.
test.each([
  ["the largest limit", "131072", 131_072],
  ["one more", "131073", undefined],
  ["blanks around a number", " 4096 ", 4096],
  ["an exponent", "1e3", 1000],
  ["an empty field", "", undefined],
  ["nothing at all", "0", undefined],
  ["half a token", "1.5", undefined],
  ["digits with letters", "12k", undefined],
])("reads a limit: %s", (_, text, limit) => {
  expect(parseModelMaxTokens(text)).toBe(limit);
});

test("each limit has its own range", () => {
  expect(parseModelContextWindow("2147483647")).toBe(2_147_483_647);
  expect(parseModelContextWindow("2147483648")).toBeUndefined();
  expect(parseModelMaxImagesPerPrompt("1000")).toBe(1000);
  expect(parseModelMaxImagesPerPrompt("1001")).toBeUndefined();
  // Without image support the result is undefined even for a valid number.
  expect(parseModelMaxImagesPerPrompt("5", false)).toBeUndefined();
});

test("an answer as long as the context window leaves no room for the question", () => {
  expect(modelOutputLeavesInputRoom(4096, 4096)).toBe(false);
  expect(modelOutputLeavesInputRoom(4095, 4096)).toBe(true);
  // Without a numeric output limit, or without a known window, there is nothing to compare and the
  // check passes.
  expect(modelOutputLeavesInputRoom(null, 1)).toBe(true);
  expect(modelOutputLeavesInputRoom(4096, undefined)).toBe(true);
});

test("the names of missing values are no model ids", () => {
  // The comparison is case-sensitive, so "Null" stays a possible id while "null" doesn't.
  expect(["  gpt ", "Null", "null", "undefined", " ", 5, undefined].map(usableModelId)).toEqual([
    "gpt",
    "Null",
    null,
    null,
    null,
    null,
    null,
  ]);
});

test("a provider with two ids is found under both", () => {
  const both = ["azure", "azure-openai-responses"];
  // Both ids give the same list in the same order, whichever one is asked for.
  expect(both.map(storedPiProviderIds)).toEqual([both, both]);
  expect(storedPiProviderIds("openai")).toEqual(["openai"]);
});
