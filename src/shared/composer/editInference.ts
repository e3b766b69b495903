/**
 * Finds out what one edit did to a text from the texts before and after it. Repeated letters leave
 * several answers; the selections that the input reported tell which one is true.
 */

/** The old text from `start` to `end` gave way to `length` characters of the new text. */
export interface ComposerEdit {
  start: number;
  end: number;
  length: number;
}

export interface TextRange {
  start: number;
  end: number;
}

export interface SelectionHints {
  /** Recent selections of the old text, the likeliest first. */
  before?: readonly TextRange[];
  /** The selection reported for the new text. */
  after?: TextRange;
}

export function editBetween(
  before: string,
  after: string,
  hints: SelectionHints = {},
): ComposerEdit {
  const caret = hints.after?.start === hints.after?.end ? hints.after?.start : undefined;
  for (const selection of hints.before ?? []) {
    const possible = editsAt(selection, after.length - before.length).filter((edit) =>
      explains(edit, before, after),
    );
    const edit = possible.find(({ start, length }) => start + length === caret) ?? possible[0];
    if (edit) return edit;
  }
  return editFromTexts(before, after, caret);
}

/** What could have been done with this selection when the text grew by `growth`. */
function editsAt({ start, end }: TextRange, growth: number): ComposerEdit[] {
  const edit = (from: number, to: number) => ({ start: from, end: to, length: growth + to - from });
  if (start !== end || growth >= 0) return [edit(start, end)];
  return [edit(start + growth, start), edit(start, start - growth)];
}

function explains({ start, end, length }: ComposerEdit, before: string, after: string): boolean {
  return (
    start >= 0 &&
    end >= start &&
    end <= before.length &&
    length >= 0 &&
    before.slice(0, start) + after.slice(start, start + length) + before.slice(end) === after
  );
}

function editFromTexts(before: string, after: string, caret: number | undefined): ComposerEdit {
  const growth = after.length - before.length;
  const start = commonPrefix(before, after, Math.min(before.length, after.length));
  const kept = commonSuffix(before, after, Math.min(before.length, after.length) - start);
  const plain = { start, end: before.length - kept, length: after.length - kept - start };
  if (caret === undefined || caret < 0 || caret > after.length) return plain;

  const behind = commonSuffix(before, after, Math.min(after.length - caret, before.length));
  const end = before.length - behind;
  const ahead = commonPrefix(before, after, Math.min(caret, end));
  const anchored = { start: ahead, end, length: growth + end - ahead };
  const removesAsMuch = end - ahead === plain.end - plain.start;
  return removesAsMuch && explains(anchored, before, after) ? anchored : plain;
}

function commonPrefix(a: string, b: string, limit: number): number {
  let length = 0;
  while (length < limit && a.charCodeAt(length) === b.charCodeAt(length)) length += 1;
  return length;
}

function commonSuffix(a: string, b: string, limit: number): number {
  let length = 0;
  while (
    length < limit &&
    a.charCodeAt(a.length - 1 - length) === b.charCodeAt(b.length - 1 - length)
  ) {
    length += 1;
  }
  return length;
}
