/** Where the rows of a list stand, and where it has to be after a turn of the device. */

/** A row as browsers have it, and React Native too. */
export interface Row {
  readonly offsetTop: number;
  readonly offsetHeight: number;
  readonly offsetWidth: number;
  readonly isConnected: boolean;
  readonly childElementCount: number;
}

/** Where a row stood in the content. Scrolling changes nothing about it. */
export interface Place {
  row: Row;
  start: number;
  end: number;
  width: number;
}

export interface View {
  top: number;
  height: number;
}

export const endOf = (row: Row) => row.offsetTop + row.offsetHeight;

/** Leaves out the empty blocks that stand for rows which the list doesn't draw. */
export const placesOf = (rows: readonly Row[]): Place[] =>
  rows
    .filter((row) => row.childElementCount > 0)
    .map((row) => ({ row, start: row.offsetTop, end: endOf(row), width: row.offsetWidth }));

/**
 * In a list of another width all texts break anew. The part of a row that stood in the middle of the
 * view is there again at the offset that this gives. Otherwise it gives none.
 */
export function offsetInTurned(
  places: readonly Place[],
  seen: View,
  height: number,
): number | undefined {
  const middle = seen.top + seen.height / 2;
  const read = places.find(({ start, end }) => start <= middle && middle < end);
  if (!read?.row.isConnected || read.row.offsetWidth === read.width) return undefined;
  const part = (middle - read.start) / (read.end - read.start);
  return Math.max(0, read.row.offsetTop + part * read.row.offsetHeight - height / 2);
}
