/** What Markdown means by whole lines: code blocks, headings, quotes, lists, rules and tables. */

interface Fence {
  at: number;
  mark: "`" | "~";
  length: number;
  /** Nothing follows the fence on its line, so it can close a block. */
  isBare: boolean;
}

function readFence(line: string, at: number): Fence | undefined {
  const [start, marks] = /^ {0,3}(`{3,}|~{3,})/.exec(line) ?? [];
  if (start === undefined || marks === undefined) return undefined;
  const rest = line.slice(start.length);
  const mark = marks.startsWith("`") ? "`" : "~";
  // With another backtick behind it, this is code within a line.
  if (mark === "`" && rest.includes("`")) return undefined;
  return { at, mark, length: marks.length, isBare: rest.trim() === "" };
}

/**
 * For each line that opens a code block if anything closes it, the line that does: the next bare
 * fence of the same kind that is at least as long. Read from the end, so that text full of blocks
 * that nobody closes costs no more than any other.
 */
function closingLines(lines: readonly string[], isCut: boolean): (number | undefined)[] {
  const closing = new Array<number | undefined>(lines.length);
  // In a text that was cut, the last block runs to the end.
  const cutAt = isCut ? lines.length : undefined;
  // The nearest comes last. One that is no longer than a nearer one will never be needed.
  const below: Record<Fence["mark"], Fence[]> = { "`": [], "~": [] };
  for (let at = lines.length - 1; at >= 0; at--) {
    const fence = readFence(lines[at] ?? "", at);
    if (!fence) continue;
    const bare = below[fence.mark];
    closing[at] = bare.findLast(({ length }) => length >= fence.length)?.at ?? cutAt;
    if (!fence.isBare) continue;
    while ((bare.at(-1)?.length ?? Number.POSITIVE_INFINITY) <= fence.length) bare.pop();
    bare.push(fence);
  }
  return closing;
}

/** Takes the code out of its fences. */
export function protectCodeBlocks(
  text: string,
  isCut: boolean,
  protect: (code: string) => string,
): string {
  if (!text.includes("```") && !text.includes("~~~")) return text;
  const lines = text.split("\n");
  const closing = closingLines(lines, isCut);
  let out = "";
  for (let at = 0; at < lines.length; at++) {
    const end = closing[at];
    if (end === undefined) {
      out += `${lines[at]}\n`;
    } else {
      out += `${protect(lines.slice(at + 1, end).join("\n"))}\n`;
      at = end;
    }
  }
  return out;
}

const MAY_BE_MARKED = /^\s*[#>*+_\d-]/;
const HEADING = /^\s{0,3}#{1,6}\s+/;
const QUOTE = /^\s*>\s?/;
const BULLET = /^\s*[-*+]\s+/;
const NUMBER = /^\s*\d+[.)]\s+/;
const RULE = /^\s*[-*_]{3,}\s*$/;

function stripLineMarker(line: string): string {
  if (!MAY_BE_MARKED.test(line)) return line;
  const markers = [HEADING, QUOTE, BULLET, NUMBER];
  return markers.reduce((left, marker) => left.replace(marker, ""), line).replace(RULE, "");
}

function isPipeRow(line: string): boolean {
  const row = line.trim();
  return row.length > 2 && row.startsWith("|") && row.endsWith("|");
}

function isTableSeparator(line: string): boolean {
  const row = line.trim();
  if (!row.includes("-")) return false;
  const cells = row.replace(/^\|/, "").replace(/\|$/, "").split("|");
  return cells.every((cell) => /^:?-+:?$/.test(cell.trim()));
}

function tableCells(line: string): string {
  const cells = line.split("|").map((cell) => cell.trim());
  return cells.filter(Boolean).join(", ");
}

/** Drops what marks a line as heading, quote or list item, and writes table rows as lists. */
export function flattenLines(text: string): string {
  const lines = text.split("\n");
  let out = "";
  /** Whether the line before may be the head of a table, or belongs to one. */
  let afterRow = false;
  let inTable = false;
  for (const [at, original] of lines.entries()) {
    const line = stripLineMarker(original);
    const isMarked = line !== original;
    if (isMarked || !line.includes("|")) {
      afterRow = false;
      inTable = false;
      if (isMarked && isTableSeparator(line)) continue;
      out += `${isMarked && isPipeRow(line) ? tableCells(line) : line}\n`;
    } else if (!inTable && isTableSeparator(line)) {
      inTable = afterRow;
    } else {
      const isRow = inTable || isPipeRow(line) || isSeparatorLine(lines[at + 1] ?? "");
      out += `${isRow ? tableCells(line) : line}\n`;
      afterRow = true;
    }
  }
  return out;
}

/** Under a line with pipes, it makes that line the head of a table. */
function isSeparatorLine(line: string): boolean {
  return line.includes("|") && isTableSeparator(line) && stripLineMarker(line) === line;
}
