/**
 * Keeps what a reader sees in its place while the chat goes on below. The list holds on to the
 * newest row in view, which does not do for answers that grow: their new lines would push on those
 * that are being read. So the row above them is held instead, and what is new appears below.
 */
import { type RefObject, useEffect, useMemo, useRef, useState } from "react";
import type { FlatList, FlatListProps, ViewToken } from "react-native";
import type { LiveListHandlers } from "../types";
import { offsetInTurned, type Place, placesOf, type Row } from "./rowPlaces";
import { FOLLOW_WITHIN, READ_FROM_PERCENT } from "./scrollBehavior";

export interface ReadList<Item> {
  list: RefObject<FlatList | null>;
  /** The newest first. */
  items: readonly Item[];
  isGrowing: (item: Item) => boolean;
  /** The reader is away from the newest message, which the list follows otherwise. */
  isReading: boolean;
  handlers: LiveListHandlers;
}

type PlaceProps = LiveListHandlers &
  Pick<
    FlatListProps<unknown>,
    "maintainVisibleContentPosition" | "onViewableItemsChanged" | "viewabilityConfig"
  >;

const BEING_READ = { viewAreaCoveragePercentThreshold: READ_FROM_PERCENT };

export function useReadersPlace<Item>(read: ReadList<Item>): PlaceProps {
  const { items, isGrowing, isReading } = read;
  // There may be thousands of rows, and whoever scrolls asks with each one that comes into view.
  const lastGrowing = useMemo(() => items.findLastIndex(isGrowing), [items, isGrowing]);
  const latest = useRef(lastGrowing);
  latest.current = lastGrowing;
  /** Which row is being read, if it isn't above all growing answers. */
  const [readRow, setReadRow] = useState<number>();
  // The list refuses another function later on.
  const [onViewableItemsChanged] = useState(() => (seen: { viewableItems: ViewToken[] }) => {
    const at = seen.viewableItems.at(-1)?.index ?? Number.POSITIVE_INFINITY;
    setReadRow(at <= latest.current ? at : undefined);
  });
  /** From this row up, nothing grows. */
  const rowAboveGrowing = () => {
    const at = Math.min(readRow ?? items.length, lastGrowing);
    const item = items[at];
    return item !== undefined && isGrowing(item) ? at + 1 : Math.max(0, at);
  };
  return {
    ...useTurnedPlace(read),
    onViewableItemsChanged,
    viewabilityConfig: BEING_READ,
    maintainVisibleContentPosition: {
      minIndexForVisible: isReading ? rowAboveGrowing() : 0,
      autoscrollToTopThreshold: FOLLOW_WITHIN,
    },
  };
}

/** After a scroll, the rows stand where they will be looked for when the phone is turned. */
const NOTED_AFTER_MS = 200;

/** What the list consists of, as React Native's engine has it. */
interface Scroller {
  clientHeight: number;
  firstElementChild: { children: Iterable<Row> } | null;
}

/** Holds the line that is being read when the phone is turned, and all lines break anew. */
function useTurnedPlace<Item>({ list, isReading, handlers }: ReadList<Item>): LiveListHandlers {
  const noted = useRef({ places: [] as Place[], top: 0, height: 0 });
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const scroller = () => list.current?.getNativeScrollRef() as unknown as Scroller | null;
  const note = (top: number) => {
    const { clientHeight: height = 0, firstElementChild: rows } = scroller() ?? {};
    noted.current = { places: placesOf([...(rows?.children ?? [])]), top, height };
  };
  const hold = () => {
    const { clientHeight = 0 } = scroller() ?? {};
    const { places } = noted.current;
    const offset = isReading ? offsetInTurned(places, noted.current, clientHeight) : undefined;
    if (offset === undefined) return;
    list.current?.scrollToOffset({ offset, animated: false });
    note(offset);
  };
  return {
    ...handlers,
    onScroll(event) {
      handlers.onScroll(event);
      const { y } = event.nativeEvent.contentOffset;
      clearTimeout(timer.current);
      timer.current = setTimeout(() => note(y), NOTED_AFTER_MS);
    },
    onLayout(event) {
      handlers.onLayout(event);
      hold();
    },
    onContentSizeChange(width, height) {
      handlers.onContentSizeChange(width, height);
      hold();
    },
  };
}
