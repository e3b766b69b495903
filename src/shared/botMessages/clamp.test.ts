/*
 * Checks the cut at 8000 characters, ellipsis included.
 */
import { clampBotMessage } from "./clamp";

// The emoji takes two units and would be split at 7999, so it goes entirely.
test.each([
  ["a text of the full length", ` ${"a".repeat(8000)} `, "a".repeat(8000)],
  ["a longer text", "a".repeat(8001), `${"a".repeat(7999)}…`],
  ["an emoji at the cut", `${"a".repeat(7998)}😀b`, `${"a".repeat(7998)}…`],
  ["blanks at the cut", `${"a".repeat(7990)}${" ".repeat(20)}b`, `${"a".repeat(7990)}…`],
])("%s", (_, text, clamped) => {
  expect(clampBotMessage(text)).toBe(clamped);
});
