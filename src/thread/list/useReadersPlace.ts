/**
 * Keeps what a reader sees in its place while the chat goes on below. The list holds on to the
 * newest row in view, which does not do for answers that grow: their new lines would push on those
 * that are being read. So the row above them is held instead, and what is new appears below.
 */
import { type RefObject, useRef, useState } from "react";
import type { FlatList, FlatListProps, ViewToken } from "react-native";
import { FOLLOW_WITHIN, READ_FROM_PERCENT } from "./scrollBehavior";

export interface ReadList<Item> {
  list: RefObject<FlatList | null>;
  /** The newest first. */
  items: readonly Item[];
  isGrowing: (item: Item) => boolean;
  /** Away from the newest message, which is followed otherwise. */
  isReading: boolean;
}

type PlaceProps = Pick<
  FlatListProps<unknown>,
  "maintainVisibleContentPosition" | "onViewableItemsChanged" | "viewabilityConfig"
>;

const BEING_READ = { viewAreaCoveragePercentThreshold: READ_FROM_PERCENT };

export function useReadersPlace<Item>(read: ReadList<Item>): PlaceProps {
  const latest = useRef(read);
  latest.current = read;
  /** Which row is being read, if it isn't above all growing answers. */
  const [readRow, setReadRow] = useState<number>();
  // The list refuses another function later on.
  const [onViewableItemsChanged] = useState(() => (seen: { viewableItems: ViewToken[] }) => {
    const { items, isGrowing } = latest.current;
    const at = seen.viewableItems.at(-1)?.index ?? Number.POSITIVE_INFINITY;
    setReadRow(at <= items.findLastIndex(isGrowing) ? at : undefined);
  });
  const { items, isGrowing, isReading } = read;
  /** Nothing grows from it up. */
  const heldRow = () => {
    const at = Math.min(readRow ?? items.length, items.findLastIndex(isGrowing));
    const item = items[at];
    return item !== undefined && isGrowing(item) ? at + 1 : Math.max(0, at);
  };
  return {
    onViewableItemsChanged,
    viewabilityConfig: BEING_READ,
    maintainVisibleContentPosition: {
      minIndexForVisible: isReading ? heldRow() : 0,
      autoscrollToTopThreshold: FOLLOW_WITHIN,
    },
  };
}
