import { parseMarkdown } from "./parser";
import { columnsInView, contentColumnWidths, filledWidths } from "./tableLayout";

const widths = (text: string) => {
  const [block] = parseMarkdown(text).blocks;
  return block && contentColumnWidths(block.node);
};

test("columns are as wide as their longest text, within limits", () => {
  expect(widths("|Name|\n|-|\n|Alice|")).toEqual([66]);
  expect(widths("|a|b|\n|-|-|\n|Alice|Description of the item|")).toEqual([64, 220]);
});

test.each([
  ["two columns share what is left", [66, 64], 300, [151, 149]],
  ["the last takes the odd point", [66, 64], 301, [151, 150]],
  ["three columns", [66, 64, 64], 300, [101, 99, 100]],
  ["a wide table stays as it is", [220, 220], 300, [220, 220]],
  ["nothing is measured yet", [66], 0, [66]],
])("%s", (_, given, viewport, filled) => {
  expect(filledWidths(given, viewport)).toEqual(filled);
});

test.each([
  [0, 300, "110"],
  [150, 300, "111"],
  [146, 300, "110"],
  [0, 0, "100"],
])("at %i of %i points the columns in view are %s", (scrollX, viewportWidth, columns) => {
  expect(columnsInView({ widths: [220, 220, 220], viewportWidth, scrollX })).toBe(columns);
});
