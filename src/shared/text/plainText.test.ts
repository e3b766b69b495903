/*
 * Turns short Markdown texts into one line of words and compares the whole result. A row of the
 * table runs through every rewrite in turn, so it tests their order as well as the rule in its
 * name. All rows stay far below the default limit, so the two tests after the table cover cutting.
 */
import { plainTextFromMarkdown, truncatedPlainText } from "./plainText";

const lines = (...all: string[]) => all.join("\n");

test.each([
  [
    "headings and emphasis",
    lines("# Title", "", "Some **bold** and *it* and ~~gone~~ text."),
    "Title Some bold and it and gone text.",
  ],
  ["a code block", lines("a", "```note", "x *y* _z_", "```", "b"), "a x *y* _z_ b"],
  ["a longer closing fence", lines("~~~", "a", "```", "b", "~~~~~", "c"), "a ``` b c"],
  ["an open code block", lines("```note", "unclosed *x*", "more"), "```note unclosed x more"],
  ["code after an open block", lines("~~~ a", "```", "*b*", "```"), "~~~ a *b*"],
  ["code with a backtick", "``a ` *b*`` and ``` c", "a ` *b* and ``` c"],
  ["code over lines", lines("`a", "*b*` *c*"), "a *b* c"],
  ["links", "see [the docs](target) and ![alt text](picture)", "see the docs and alt text"],
  ["a link in a link", "[a [b](c) d](e)", "a [b](c) d"],
  ["a link with brackets in its target", "[a](b (c) d) e", "a e"],
  ["a reference", "[ref][1] !", "[ref][1] !"],
  ["an image without a description", "![](picture)", ""],
  [
    "addresses",
    "<https://x.example/_a_*b*> <a_b_@c.example>",
    "https://x.example/_a_*b* a_b_@c.example",
  ],
  ["brackets that hold no address", "<a@b> <@b.c> 1 <a@.b>", "<a@b> <@b.c> 1 <a@.b>"],
  ["tags", "<b>word</b><br/>", "word"],
  ["what only looks like a tag", "x < y > z <3 <=", "x < y > z <3 <="],
  ["a tag that was not meant", "if a<b and c>d", "if a d"],
  ["a comment", "a <!-- b > c --> d", "a c --> d"],
  ["a quoted bracket", `<a title="x > y">z`, "z"],
  ["a quote that stays open", `a <b c="d e`, "a"],
  ["a quote that stays open before a bracket", `a <b c="d> e`, "a e"],
  ["a tag that stays open", "a <b c d", "a <b c d"],
  [
    "underscores",
    "_em_ __strong__ (__a__) __init__ snake_case_name _a__",
    "em strong (a) init snake_case_name a_",
  ],
  ["underscores on different lines", lines("_a", "b_"), "_a b_"],
  ["a table", lines("| a | b |", "|---|---|", "| 1 | 2 |"), "a, b 1, 2"],
  [
    "a table without outer pipes",
    lines("a | b", ":--|--:", "1 | 2", "", "c | d"),
    "a, b 1, 2 c | d",
  ],
  ["a separator on its own", lines("|---|", "a"), "a"],
  [
    "lists, quotes and rules",
    lines("- item", "1. first", "> quote", "---", "***", "___"),
    "item first quote",
  ],
  ["hashes that are no heading", lines("#tag", "####### a", "> # Title"), "#tag ####### a # Title"],
  ["stars", "2*3*4 *a*b*c*", "234 abc"],
  ["stars on different lines", lines("**a", "b**"), "**a b**"],
  ["escapes", String.raw`\*not em\* \[a\](b) \d`, String.raw`*not em* [a](b) \d`],
  [
    "characters for private use",
    "\uE000 \u0091 `\u0091` \u00911\u0091",
    "\uE000 \u0091 \u0091 \u00911\u0091",
  ],
  ["line ends", "a\r\nb \u00A0\t c", "a b c"],
])("%s", (_, markdown, text) => {
  expect(plainTextFromMarkdown(markdown)).toBe(text);
});

test("a code block that the limit cuts runs to the end", () => {
  // The two leading spaces go before the limit counts, so 13 units end right after "a *b*". Its
  // stars stay because the cut block counts as code.
  const markdown = lines("  ```note", "a *b*", "c");
  expect(plainTextFromMarkdown(markdown, { maxSource: 13 })).toBe("a *b*");
});

test("the limit and the cut keep characters whole", () => {
  // The emoji takes places 4095 and 4096, so the default limit of 4096 would split it.
  const long = `${"a".repeat(4095)}😀`;
  expect(plainTextFromMarkdown(long)).toBe("a".repeat(4095));
  // This limit counts plain text: "ab😀" has four units, and three would split the emoji.
  expect(truncatedPlainText("**ab😀**", 3)).toBe("ab");
});
