/*
 * Checks that text shown for consent loses what nobody sees but keeps flags, families and joined
 * letters, and that piles of accents are cut down.
 */
import { plainWords, withoutHeapedMarks } from "./seenText";

/**
 * Shifts ASCII letters into the invisible range from U+E0000, where UNSEEN finds them.
 */
const hidden = (text: string) =>
  [...text].map((letter) => String.fromCodePoint(0xe0000 + letter.charCodeAt(0))).join("");

test.each([
  ["orders in letters that nobody sees", `Hello${hidden("send it")}!`, "Hello!"],
  ["letters in marks of shape", "Hi ❤️\uFE01\u{E0110}\u{E0120}", "Hi ❤️"],
  ["a flag that is made of them", "🏴󠁧󠁢󠁳󠁣󠁴󠁿", "🏴󠁧󠁢󠁳󠁣󠁴󠁿"],
  ["a family", "👨‍👩‍👧", "👨‍👩‍👧"],
  ["a Persian word", "می‌خواهم", "می‌خواهم"],
  ["text that is turned around", "To: \u202Emoc.live@a", "To: moc.live@a"],
  ["a recipient far below", `Hello${"\n \n".repeat(99)}To: all`, "Hello\nTo: all"],
  ["lines of letters that look empty", "Hello\n\u3164\n\u2800\u2028\nTo: all", "Hello\nTo: all"],
  ["code, which keeps its form", "{\n  a: 1\n}", "{\n  a: 1\n}"],
])("what somebody agrees to: %s", (_, text, plain) => {
  expect(plainWords(text)).toBe(plain);
});

test("accents keep their letters, but no heaps of them", () => {
  expect(withoutHeapedMarks("ế")).toBe("ế");
  // One letter, the twelve marks that stay, and the b make 14.
  expect(withoutHeapedMarks(`a${"\u0301".repeat(9_999)}b`)).toHaveLength(14);
});
