/**
 * A line that is still being written, as it will look once its marks are complete. Otherwise bold
 * text would first show its stars, a link its address, and a paragraph would flash up as a heading
 * when the "-" of a list appears under it.
 */

/** "- ", "3. ", "> " or "## ", also several of them. */
const LINE_START = /^(?:\s*(?:[-*+>]|\d+[.)]|#{1,6})(?=\s))*\s*/;
const ONLY_MARKS = /^[\s>|]*(?:[-=*+_~#`]+|\d+[.)]?)?$/;
/** What can open or close something, or keeps others from doing so. */
const MARKS = /\\.|`+|!?\[|\*+|_+|~~/g;

export function finishedLine(line: string): string {
  if (ONLY_MARKS.test(line.trimEnd())) return "";
  /** What closes the marks that are open, the outermost first. */
  const open: string[] = [];
  let end = line.length;
  let mayLink = true;
  MARKS.lastIndex = LINE_START.exec(line)?.[0].length ?? 0;
  for (let match = MARKS.exec(line); match; match = MARKS.exec(line)) {
    const { 0: mark, index } = match;
    const after = index + mark.length;
    const last = open.at(-1);
    if (mark.startsWith("\\")) continue;
    if (mark.startsWith("`")) {
      const close = line.indexOf(mark, after);
      if (close >= 0) {
        MARKS.lastIndex = close + mark.length;
        continue;
      }
      if (after < end) open.push(mark);
      else end = index;
      break;
    }
    if (mark.endsWith("[")) {
      const target: number = mayLink ? line.indexOf("](", after) : -1;
      const close: number = target < 0 ? -1 : line.indexOf(")", target);
      mayLink = target >= 0;
      if (close >= 0) MARKS.lastIndex = close;
      if (!mayLink || close >= 0) continue;
      // Half an address leads nowhere, or elsewhere.
      if (mark === "[") open.push("]()");
      end = mark === "[" ? target : index;
      break;
    }
    const followsWord = /\S/.test(line.charAt(index - 1));
    if (followsWord && last?.startsWith(mark)) {
      open.pop();
      if (after === end && last !== mark) open.push(last.slice(mark.length));
    } else if (after === end) {
      end = index;
    } else if (/\S/.test(line.charAt(after)) && !(followsWord && mark.startsWith("_"))) {
      open.push(mark);
    }
  }
  const text = line.slice(0, end);
  return open.length > 0 ? text.trimEnd() + open.reverse().join("") : text;
}

/** The head of a table that has yet to get the line below it, or only half of that line. */
export function begunTable(block: string): string | undefined {
  const [head = "", rule = "", ...rows] = block.split("\n");
  const cells = head.trimEnd().replace(/\|$/, "").split("|");
  const isBegun = cells.length > 1 && cells[0] === "" && cells[1]?.trim() !== "";
  if (!isBegun || rows.length > 0 || /[^\s|:-]/.test(rule)) return undefined;
  return `${finishedLine(head)}\n|${"-|".repeat(cells.length - 1)}`;
}
