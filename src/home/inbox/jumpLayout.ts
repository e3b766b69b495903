/** Which unread chats lie outside the view, and how far to scroll for the nearest of them. */
import type { InboxSignal } from "./inboxItems";

export type JumpDirection = "above" | "below";

/** In the coordinates of the list's content. */
export interface RowLayout {
  y: number;
  height: number;
}

/** Empty between two rows, when `last` lies before `first`. */
export interface VisibleRange {
  first: number;
  last: number;
}

export const PILL_GAP = 8;
export const UNREAD_JUMP_PILL_HEIGHT = 38;
/** Kept free beside the row to which a jump leads, for the next pill. */
export const PILL_SPACE = PILL_GAP + UNREAD_JUMP_PILL_HEIGHT + PILL_GAP;

export const USUAL_ROW_HEIGHT = 72;

/** A row counts as visible when at least half of it is. Nothing is known while no row is measured. */
export function visibleRange(
  layouts: readonly (RowLayout | undefined)[],
  window: { top: number; bottom: number },
): VisibleRange | undefined {
  let first: number | undefined;
  let last = -1;
  let firstFromTop: number | undefined;
  for (const [index, layout] of layouts.entries()) {
    if (!layout) continue;
    const { y, height } = layout;
    if (y >= window.top) firstFromTop ??= index;
    if (y >= window.bottom) break;
    const shown = Math.min(y + height, window.bottom) - Math.max(y, window.top);
    if (shown < height / 2) continue;
    first ??= index;
    last = index;
  }
  if (first !== undefined) return { first, last };
  if (!layouts.some(Boolean)) return undefined;
  const between = firstFromTop ?? layouts.length;
  return { first: between, last: between - 1 };
}

export interface JumpTarget {
  /** Somebody who waits for the user comes before anything unread, however near. */
  kind: keyof InboxSignal;
  count: number;
  index: number;
}

export function offscreenUnreads(
  signals: readonly InboxSignal[],
  { first, last }: VisibleRange,
): Record<JumpDirection, JumpTarget | undefined> {
  const indexes = signals.map((_, index) => index);
  return {
    // The nearest comes first.
    above: jumpTarget(signals, indexes.slice(0, first).reverse()),
    below: jumpTarget(signals, indexes.slice(Math.max(first, last + 1))),
  };
}

function jumpTarget(
  signals: readonly InboxSignal[],
  indexes: readonly number[],
): JumpTarget | undefined {
  for (const kind of ["attention", "unread"] as const) {
    const countAt = (index: number) => signals[index]?.[kind] ?? 0;
    const index = indexes.find((each) => countAt(each) > 0);
    if (index === undefined) continue;
    return { kind, index, count: indexes.reduce((sum, each) => sum + countAt(each), 0) };
  }
  return undefined;
}

export interface JumpRoom {
  viewportHeight: number;
  contentHeight: number;
  bottomInset: number;
}

/** Brings a row to the far edge of the view, so that the reader goes on in the same direction. */
export function jumpOffset(
  direction: JumpDirection,
  { y, height }: RowLayout,
  { viewportHeight, contentHeight, bottomInset }: JumpRoom,
  isLast: boolean,
): number {
  const atBottom = y + height - viewportHeight + bottomInset;
  const below = isLast ? atBottom : y - PILL_SPACE;
  const offset = direction === "above" ? atBottom + PILL_SPACE : below;
  const furthest = Math.max(0, contentHeight - viewportHeight + bottomInset);
  return Math.min(Math.max(offset, 0), furthest);
}

/** A guess for a row that the list has not drawn yet. */
export function estimateRowLayout(measured: readonly RowLayout[], index: number): RowLayout {
  const total = measured.reduce((sum, { height }) => sum + height, 0);
  const height = measured.length > 0 ? total / measured.length : USUAL_ROW_HEIGHT;
  return { y: height * index, height };
}
