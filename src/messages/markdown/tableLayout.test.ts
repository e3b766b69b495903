import { parseMarkdown } from "./parser";
import { contentColumnWidths, fittedWidths, isColumnInView, openSides } from "./tableLayout";

const widths = (text: string, textScale?: number) => {
  const [block] = parseMarkdown(text).blocks;
  return block && contentColumnWidths(block.node, textScale);
};

test("columns are as wide as their longest text, within limits", () => {
  expect(widths("|Name|\n|-|\n|Alice|")).toEqual([66]);
  expect(widths("|a|b|\n|-|-|\n|Alice|Description of the item|")).toEqual([64, 220]);
  expect(widths("|Name|\n|-|\n|Alice|", 1.5)).toEqual([99]);
});

test.each([
  ["two columns share what is left", [66, 64], 300, [151, 149]],
  ["the last takes the odd point", [66, 64], 301, [151, 150]],
  ["three columns", [66, 64, 64], 300, [101, 99, 100]],
  ["a wide table stays as it is", [220, 220], 300, [220, 220]],
  ["nothing is measured yet", [66], 0, [66]],
])("%s", (_, given, viewport, filled) => {
  expect(fittedWidths(given, viewport)).toEqual(filled);
});

test.each([
  [0, 300, "110", { left: false, right: true }],
  [150, 300, "111", { left: true, right: true }],
  [146, 300, "110", { left: true, right: true }],
  [360, 300, "011", { left: true, right: false }],
  [0, 700, "111", { left: false, right: false }],
  [0, 0, "100", { left: false, right: false }],
])("at %i of %i points the columns in view are %s, with %j", (scrollX, viewportWidth, ...seen) => {
  const layout = { widths: [220, 220, 220], viewportWidth, scrollX };
  const columns = layout.widths.map((_, at) => Number(isColumnInView(layout, at))).join("");
  expect([columns, openSides(layout)]).toEqual(seen);
});
