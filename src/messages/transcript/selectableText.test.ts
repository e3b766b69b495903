/*
 * Runs short Markdown sources through the whole conversion and compares the exact plain text,
 * blank lines and indentation included.
 */
import { selectableTextFromMarkdown } from "./selectableText";

// The cases come in pairs around a boundary: four backticks aren't closed by three but are by
// five, and the same indented line is code after a paragraph but text within a list.
test.each([
  ["code keeps its lines and loses its fences", "```js\n  a\n\n\n**b**\n```", "  a\n\n\n**b**"],
  ["an open fence makes the rest code", "~~~\n*a*\n```\n*b*", "*a*\n```\n*b*"],
  ["a fence is closed by as many marks or more", "````\na\n```\n`````\n*b*", "a\n```\nb"],
  ["info with a backtick opens nothing", "``` a`b\n*c*", "``` a`b\nc"],
  ["indented code needs a blank line before it", "a\n\n    *b*\n\n    c\nd", "a\n\n*b*\n\nc\nd"],
  ["within a list, indented text is text", "- a\n\n    *b*", "• a\n\nb"],
  ["gaps shrink to one line and vanish at the ends", "\n\na\n\n\n\nb\n\n", "a\n\nb"],
  ["marks of lists", "+ *a*\n  - b\n2) c", "• a\n  • b\n2) c"],
  ["tables", "| a | b |\n|---|:-:|\n| *c* | d\\|e |\n| `f|g` | h |", "a | b\nc | d|e\nf|g | h"],
  ["a rule parts texts", "a\n- - -\nb", "a\n\nb"],
  ["nothing", "", ""],
])("%s", (_, markdown, text) => {
  expect(selectableTextFromMarkdown(markdown)).toBe(text);
});
