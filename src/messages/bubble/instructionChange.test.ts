import { instructionChange } from "./instructionChange";

test.each([
  ["a new line", "Be brief.\nAsk first.", "Be brief.\nBe kind.\nAsk first.", ["+ Be kind."]],
  ["another word", "Ask first.", "Ask never.", ["− Ask first.", "+ Ask never."]],
  ["the first instructions", "", "Be brief.", ["+ Be brief."]],
  ["a line that is gone", "Be brief.\nAsk first.", "Be brief.", ["− Ask first."]],
  ["lines in another order", "a\nb", "b\na", ["− a", "− b", "+ b", "+ a"]],
  ["the same line once more", "a", "a\na", ["+ a"]],
])("a change of instructions shows %s", (_, before, after, shown) => {
  expect(instructionChange(before, after).map(({ sign, line }) => `${sign} ${line}`)).toEqual(
    shown,
  );
});
