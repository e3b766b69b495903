/** What a bot wants to change in its instructions, line by line. */
import { plainWords } from "@/shared/text/seenText";

interface Change {
  sign: "−" | "+";
  line: string;
}

/** From the first line that differs to the last one: what only moves changes the sense, too. */
export function instructionChange(before: string, after: string): Change[] {
  const [old, next] = [before, after].map((text) => plainWords(text).split("\n")) as [
    string[],
    string[],
  ];
  const shorter = Math.min(old.length, next.length);
  let start = 0;
  while (start < shorter && old[start] === next[start]) start += 1;
  let end = 0;
  while (end < shorter - start && old.at(-1 - end) === next.at(-1 - end)) end += 1;
  const changed = (lines: string[], sign: Change["sign"]) =>
    lines.slice(start, lines.length - end).flatMap((line) => (line ? [{ sign, line }] : []));
  return [...changed(old, "−"), ...changed(next, "+")];
}
