/**
 * Long lists that stand among other things on a page, where no `FlatList` can: they begin with a few
 * rows, and go on well before somebody who scrolls gets there.
 */
import { createContext, useContext, useEffect, useState } from "react";
import type { ScrollViewProps } from "react-native";

export const FIRST_ROWS = 20;
/** How many screens are drawn ahead: whoever scrolls is fast, and whoever doesn't may never. */
const AHEAD = { atRest: 0.5, scrolling: 3 };
/** By then a page has told the size of what was drawn last. */
const MEASURED_AFTER_MS = 100;

type Scrolling = Required<
  Pick<
    ScrollViewProps,
    "onLayout" | "onContentSizeChange" | "onScroll" | "onMomentumScrollEnd" | "scrollEventThrottle"
  >
>;

interface ScrollRoom {
  /** For the view that scrolls. */
  scrolling: Scrolling;
  /** Draws more as soon as the end comes near. Gives back how to stop that. */
  whenNearEnd: (draw: () => void) => () => void;
}

/** What the lists on a page know of its scrolling. */
export const ScrollRoomContext = createContext<ScrollRoom | undefined>(undefined);

export function useScrollRoom(isHorizontal = false): ScrollRoom {
  return useState(() => createScrollRoom(isHorizontal))[0];
}

interface Options {
  /** In place of the page around. */
  room?: ScrollRoom;
  /** What has to be there from the beginning. */
  atLeast?: number;
}

/** How many of so many rows are drawn. What stands below them waits for the last, which would push it away. */
export function useDrawnRows(total: number, { room: given, atLeast = 0 }: Options = {}): number {
  const around = useContext(ScrollRoomContext);
  const room = given ?? around;
  const [reached, setReached] = useState(FIRST_ROWS);
  const count = Math.max(reached, atLeast);
  useEffect(() => {
    if (count >= total) return;
    return room?.whenNearEnd(() => setReached(count + FIRST_ROWS));
  }, [room, count, total]);
  return room ? Math.min(count, total) : total;
}

function createScrollRoom(isHorizontal: boolean): ScrollRoom {
  const waiting = new Set<() => void>();
  let offset = 0;
  let length = 0;
  let content = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const check = () => {
    const ahead = offset > 0 ? AHEAD.scrolling : AHEAD.atRest;
    if (length === 0 || content - length - offset >= ahead * length) return;
    for (const draw of waiting) draw();
    // Each asks again once its rows are there.
    waiting.clear();
  };
  const checkOnceMeasured = () => {
    clearTimeout(timer);
    timer = setTimeout(check, MEASURED_AFTER_MS);
  };
  const onScroll: Scrolling["onScroll"] = ({ nativeEvent }) => {
    const { x, y } = nativeEvent.contentOffset;
    offset = isHorizontal ? x : y;
    check();
  };
  return {
    scrolling: {
      scrollEventThrottle: 100,
      onScroll,
      onMomentumScrollEnd: onScroll,
      onLayout({ nativeEvent: { layout } }) {
        length = isHorizontal ? layout.width : layout.height;
        checkOnceMeasured();
      },
      onContentSizeChange(width, height) {
        content = isHorizontal ? width : height;
        checkOnceMeasured();
      },
    },
    whenNearEnd(draw) {
      waiting.add(draw);
      checkOnceMeasured();
      return () => void waiting.delete(draw);
    },
  };
}
