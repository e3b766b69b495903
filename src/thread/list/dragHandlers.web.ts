/**
 * A browser's list never says that it is being dragged. Here, turning the wheel over it or moving a
 * finger counts as a drag, which ends with a pause.
 */
import { useEffect, useRef, useState } from "react";
import type { NativeScrollEvent, NativeSyntheticEvent } from "react-native";
import type { PinnedListHandlers } from "../types";

const PAUSE_MS = 150;

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

export function useDragHandlers<H extends PinnedListHandlers>(handlers: H) {
  const latest = useRef(handlers);
  latest.current = handlers;
  const [drag] = useState(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    return {
      cancel: () => clearTimeout(timer),
      move({ currentTarget }: { currentTarget: HTMLElement }) {
        if (timer === undefined) latest.current.onScrollBeginDrag(scrollEventOf(currentTarget));
        clearTimeout(timer);
        timer = setTimeout(() => {
          timer = undefined;
          latest.current.onScrollEndDrag(scrollEventOf(currentTarget));
        }, PAUSE_MS);
      },
    };
  });
  useEffect(() => drag.cancel, [drag]);
  return { ...handlers, onWheel: drag.move, onTouchMove: drag.move };
}

function scrollEventOf(list: HTMLElement): ScrollEvent {
  const nativeEvent = {
    contentOffset: { x: 0, y: list.scrollTop },
    contentSize: { width: list.scrollWidth, height: list.scrollHeight },
    layoutMeasurement: { width: list.clientWidth, height: list.clientHeight },
  };
  return { nativeEvent } as ScrollEvent;
}
