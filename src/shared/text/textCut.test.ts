/*
 * Checks that cuts, counted in UTF-16 units, never split an emoji.
 */
import { shortenedTextLength, truncatePlainText } from "./textCut";

test.each([
  ["a text that fits stays", "abcd", 4, "abcd"],
  ["a longer text is cut", "abcde", 4, "abcd"],
  ["an emoji at the cut goes whole", "abc😀", 4, "abc"],
  ["an emoji before the cut stays whole", "ab😀c", 4, "ab😀"],
])("%s", (_, text, max, expected) => {
  expect(truncatePlainText(text, max)).toBe(expected);
});

// Half of "😀a" is 1, inside the emoji; moving back gives 0, so the fallback of 2 applies.
test.each([
  ["", 0],
  ["a", 0],
  ["😀", 0],
  ["😀a", 2],
  ["abcd", 2],
  ["a😀bc", 1],
])("%j is shortened to %i units", (text, length) => {
  expect(shortenedTextLength(text)).toBe(length);
});
