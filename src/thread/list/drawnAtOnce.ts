/** How many rows of a chat are drawn at once, and which ones stay. */
import { useWindowDimensions } from "react-native";
import { useStore } from "@/client/screen/useStore";
import { blockText } from "@/client/thread/messageText";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { rowsInUse } from "@/messages/row/rowsInUse";

interface Item {
  kind: string;
  message?: ThreadMessage;
}

/** Two screens of rows on either side. The list's own ten would keep hundreds of them. */
export const WINDOW_SCREENS = 4;

const USUAL_ROWS = 10;

/**
 * How many rows the list draws at once: no more than fill the screen. The usual ten would be many
 * screens of long answers, and a phone would draw them all, and keep them. The list itself adds
 * what is near.
 */
export function useRowsAtOnce(items: readonly Item[]): number {
  const { height } = useWindowDimensions();
  const first = items.slice(0, USUAL_ROWS).map(({ message }) => message);
  return rowsToFill(height, first);
}

/** Rows that are kept are all drawn at once, and a phone would stand still for more. */
const MOST_KEPT = 50;

/** How many rows there are from the first to the last that is in use. */
export function useRowsKept(items: readonly Item[]): number {
  const inUse = useStore(rowsInUse);
  const isInUse = ({ message }: Item) => message !== undefined && inUse.has(message.id);
  const kept = items.findLastIndex(isInUse) + 1;
  return kept <= MOST_KEPT ? kept : 0;
}

const SHORTEST_ROW = 54;
const LINE = 22;
const LONGEST_LINE = 90;

/** How many rows surely fill the screen, from the first on. */
export function rowsToFill(height: number, rows: readonly Item["message"][]): number {
  let filled = 0;
  const last = rows.findIndex((message) => {
    filled += SHORTEST_ROW;
    if (message) filled += LINE * Math.floor(blockText(message).length / LONGEST_LINE);
    return filled >= height;
  });
  return last < 0 ? Math.max(1, rows.length) : last + 1;
}
