/** A bot's Markdown as plain text to select from: code stays as it is, the rest loses its marks. */
import { plainTextFromMarkdown } from "@/shared/text/plainText";

const MAX_SOURCE = 100_000;

/**
 * The s flag lets the dot match a stray carriage return or line separator, which splitting at "\n"
 * leaves inside a line.
 */
const FENCE = /^ {0,3}(`{3,}|~{3,})(.*)$/s;
const INDENTED_CODE = /^(?: {4}|\t)/;
const BULLET = /^(\s*)[-*+]\s+(.*)$/s;
const NUMBERED = /^(\s*\d+[.)])\s+(.*)$/s;
const THEMATIC_BREAK = /^ {0,3}([-*_])[ \t]*(?:\1[ \t]*){2,}$/;

interface Line {
  text: string;
  isCode: boolean;
}

export function selectableTextFromMarkdown(markdown: string): string {
  return tidied(new Walk(markdown.replaceAll("\r\n", "\n").split("\n")).read())
    .map(({ text }) => text)
    .join("\n");
}

/**
 * Reads the lines once from top to bottom, with the fields carrying what earlier lines mean for
 * later ones. Lines are only added to the output, so each source needs its own instance.
 */
class Walk {
  private readonly out: Line[] = [];
  private fence: string | undefined;
  private afterCode = false;
  /**
   * Starts out true so that an indented first line counts as code, as if a blank line stood before
   * it.
   */
  private afterBlank = true;
  private inList = false;
  private inTable = false;
  private skipped = -1;

  constructor(private readonly lines: readonly string[]) {}

  read(): Line[] {
    for (const [at, line] of this.lines.entries()) this.readLine(line, at);
    return this.out;
  }

  private readLine(line: string, at: number) {
    if (this.fence) {
      if (closesFence(line, this.fence)) this.fence = undefined;
      else this.add(line, true);
      return this.noteCode();
    }
    const [, opener, info = ""] = FENCE.exec(line) ?? [];
    // A backtick fence can't have a backtick in its info, so "``` a`b" goes on as ordinary text.
    // Tilde fences have no such limit.
    if (opener && !(opener.startsWith("`") && info.includes("`"))) {
      this.fence = opener;
      this.inTable = false;
      return this.noteCode();
    }
    if (!line.trim()) {
      // A blank line between two stretches of code belongs to the code, and the mark keeps tidied
      // from dropping it. afterCode is left as it is, so the indented line that follows still
      // continues the code.
      this.add("", this.afterCode && INDENTED_CODE.test(this.lines[at + 1] ?? ""));
      this.inTable = false;
      this.afterBlank = true;
      return;
    }
    if (INDENTED_CODE.test(line) && !this.inList && (this.afterBlank || this.afterCode)) {
      this.add(line.replace(INDENTED_CODE, ""), true);
      this.inTable = false;
      return this.noteCode();
    }
    this.readText(line, at);
  }

  private noteCode() {
    this.afterCode = true;
    this.afterBlank = false;
  }

  private readText(line: string, at: number) {
    this.afterCode = false;
    this.afterBlank = false;
    const bullet = BULLET.exec(line);
    const numbered = NUMBERED.exec(line);
    // Indented lines that are no items leave the flag alone, and blank lines never get here, so a
    // list lasts until an unindented line of plain text.
    if (bullet || numbered) this.inList = true;
    else if (!/^\s/.test(line)) this.inList = false;
    if (at === this.skipped) return;

    // Has to come before the bullets are written: "- - -" also matches BULLET and would come out
    // as "• - -".
    if (THEMATIC_BREAK.test(line)) {
      this.add("");
      this.afterBlank = true;
      return;
    }
    const cells = tableCells(line);
    // A header is known only by the delimiter row below it. That row is remembered in skipped and
    // left out when its turn comes.
    if (cells && !this.inTable && isDelimiterRow(this.lines[at + 1] ?? "")) {
      this.inTable = true;
      this.skipped = at + 1;
    }
    if (!cells) this.inTable = false;
    if (bullet) this.add(`${bullet[1]}• ${converted(bullet[2] ?? "")}`);
    else if (numbered) this.add(`${numbered[1]} ${converted(numbered[2] ?? "")}`);
    else if (cells) this.add(cells.map((cell) => converted(cell.trim())).join(" | "));
    else this.add(converted(line));
  }

  private add(text: string, isCode = false) {
    this.out.push({ text, isCode });
  }
}

/**
 * The closing run needs the same character, at least the opener's length and nothing but blanks
 * behind it.
 */
function closesFence(line: string, opener: string): boolean {
  const run = /^ {0,3}(`+|~+)[ \t]*$/.exec(line)?.[1];
  return run !== undefined && run[0] === opener[0] && run.length >= opener.length;
}

const converted = (text: string) =>
  text.length > MAX_SOURCE ? text : plainTextFromMarkdown(text, { maxSource: MAX_SOURCE });

/** Nothing for a line that is no row of a table. */
export function tableCells(line: string): string[] | undefined {
  const row = line.trim();
  if (row.length < 3 || !row.startsWith("|") || !row.endsWith("|")) return undefined;
  const cells = [""];
  let span: string | undefined;
  // An escaped pipe is one piece and never parts cells, nor does a pipe within a code span, which
  // ends at a run of equally many backticks. So "| `f|g` | h |" has two cells.
  for (const [piece] of row.slice(1, -1).matchAll(/\\.|`+|\||[^\\`|]+|\\/gs)) {
    if (piece === "|" && !span) {
      cells.push("");
      continue;
    }
    if (piece.startsWith("`"))
      span = span === undefined ? piece : span === piece ? undefined : span;
    cells.push((cells.pop() ?? "") + piece);
  }
  return cells;
}

export const isDelimiterRow = (line: string) =>
  tableCells(line)?.every((cell) => /^:?-+:?$/.test(cell.trim())) === true;

/** At most one blank line between texts, and none around them. Code keeps all of its own. */
function tidied(lines: readonly Line[]): Line[] {
  const isGap = (line: Line | undefined) => line !== undefined && !line.isCode && line.text === "";
  // Keeps the first gap of each run. An empty source is a single gap, which the slice below then
  // removes, leaving no lines.
  const kept = lines.filter((line, at) => !(isGap(line) && isGap(lines[at - 1])));
  const first = isGap(kept[0]) ? 1 : 0;
  const last = kept.length > first && isGap(kept.at(-1)) ? -1 : undefined;
  return kept.slice(first, last);
}
