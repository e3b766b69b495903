import { isKeyPress } from "./isKeyPress";

test.each([
  ["a letter at the end", "segred", "segredo", true],
  ["a letter in the middle", "sgredo", "segredo", true],
  ["the same letter once more", "aa", "aaa", true],
  ["an emoji", "a", "a🦊", true],
  ["deleted letters", "segredo", "seg", true],
  ["a letter in place of all", "segredo", "x", true],
  ["a password in an empty field", "", "segredo", false],
  ["a password in place of as many letters", "xxxxxxx", "segredo", false],
  ["two letters at once", "seg", "segre", false],
])("%s", (_, before, after, expected) => {
  expect(isKeyPress(before, after)).toBe(expected);
});
