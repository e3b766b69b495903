import { begunTable, finishedLine } from "./finishedLine";

test.each([
  ["nothing open", "a **b** *c* `d` [e](f) 2 * 3", "a **b** *c* `d` [e](f) 2 * 3"],
  ["bold text", "- a **b c ", "- a **b c**"],
  ["bold text that is about to end", "**b*", "**b**"],
  ["marks within each other", "**a *b", "**a *b***"],
  ["a mark with nothing behind it", "a **", "a "],
  ["code", "a `b **c", "a `b **c`"],
  ["a link without its address", "a **[b](https://c.exam", "a **[b]()**"],
  ["an image without its address", "a ![b](https://c.exam", "a "],
  ["brackets", "a [1] [b", "a [1] [b"],
  ["names with underscores", "snake_case _a", "snake_case _a_"],
  ["an escaped mark", String.raw`\*a`, String.raw`\*a`],
  ["the dash of the next item", "-", ""],
  ["the number of the next item", "  12.", ""],
])("%s", (_, line, finished) => {
  expect(finishedLine(line)).toBe(finished);
});

test.each([
  ["its first column", "| Day", "| Day\n|-|"],
  ["its whole head", "| Day | Way |", "| Day | Way |\n|-|-|"],
  ["half the line below", "| Day | Way |\n| --- |", "| Day | Way |\n|-|-|"],
  ["no table", "| Day\nand night", undefined],
  ["a line with a bar", "a | b", undefined],
])("a table begins with %s", (_, block, table) => {
  expect(begunTable(block)).toBe(table);
});
