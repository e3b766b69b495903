/**
 * Keeps what a reader sees in its place while the chat goes on below. The list holds on to the
 * newest row in view, which does not do for answers that grow: their new lines would push on those
 * that are being read. So the row above them is held instead, and what is new appears below.
 */
import { type RefObject, useRef, useState } from "react";
import type { FlatList, FlatListProps, ViewToken } from "react-native";
import { FOLLOW_WITHIN } from "./scrollBehavior";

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
  "maintainVisibleContentPosition" | "onViewableItemsChanged"
>;

export function useReadersPlace<Item>(read: ReadList<Item>): PlaceProps {
  const latest = useRef(read);
  latest.current = read;
  /** Which of the growing answers reaches up to the top of the list, or none. */
  const [growingAtTop, setGrowingAtTop] = useState<number>();
  // The list refuses another function later on.
  const [onViewableItemsChanged] = useState(() => (seen: { viewableItems: ViewToken[] }) => {
    const { items, isGrowing } = latest.current;
    const at = seen.viewableItems.at(-1)?.index ?? -1;
    const item = items[at];
    setGrowingAtTop(item !== undefined && isGrowing(item) ? at : undefined);
  });
  const { items, isGrowing, isReading } = read;
  const aboveGrowing = () => {
    const finished = items.findIndex((item) => !isGrowing(item));
    return Math.min(finished, growingAtTop === undefined ? finished : growingAtTop + 1);
  };
  return {
    onViewableItemsChanged,
    maintainVisibleContentPosition: {
      minIndexForVisible: isReading ? Math.max(0, aboveGrowing()) : 0,
      autoscrollToTopThreshold: FOLLOW_WITHIN,
    },
  };
}
