import { birthYears, isNewPinReady, type NewPin, typedPin } from "./newChild";

test("twelve years can be chosen, from six to seventeen", () => {
  expect(birthYears(2025)).toHaveLength(12);
  expect([birthYears(2025)[0], birthYears(2025).at(-1)]).toEqual([2018, 2007]);
});

test.each<[string, string[], boolean]>([
  ["once", ["111111"], false],
  ["twice the same", ["111111", "111111"], true],
  ["two different ones", ["111111", "222222"], false],
  ["a slip first, then the right one twice", ["111112", "111111", "111111"], true],
  ["the right one, a slip, the right one", ["111111", "222222", "111111"], true],
])("a PIN typed %s", (_, typed, isReady) => {
  expect(isNewPinReady(typed.reduce<NewPin>(typedPin, {}))).toBe(isReady);
});
