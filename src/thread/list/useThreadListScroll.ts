/** Joins the rules of following to the list on screen, and chooses which of two lists that is. */
import { useCallback, useEffect, useRef, useState } from "react";
import type { FlatList, NativeScrollEvent, NativeSyntheticEvent } from "react-native";
import { motion } from "@/platform/motion";
import { reconcileThreadScrollState } from "@/shared/thread/readMarks";
import type { HistorySlots, LiveListHandlers, ThreadHistory, ThreadListScroll } from "../types";
import {
  FOLLOW_WITHIN,
  type FollowMode,
  type LatestRowKey,
  ThreadScrollBehavior,
  type ThreadScrollState,
} from "./scrollBehavior";

const SETTLED_AFTER_MS = 200;
/** A momentum says when it ends. Where it does not, the list must not wait for ever. */
const MOMENTUM_ENDED_AFTER_MS = 1_000;
const HIGHLIGHT_MS = 1_200;

interface ListScrollOptions {
  history: ThreadHistory;
  /** How far below the top of the list a message stands that was jumped to. */
  anchor: number;
  latestRowKey: LatestRowKey;
}

export function useThreadListScroll(options: ListScrollOptions): ThreadListScroll {
  const { anchor } = options;
  const { slots } = options.history;
  const list = useRef<FlatList>(null);
  const [behavior] = useState(() => new ThreadScrollBehavior());
  const [state, show] = useState<ThreadScrollState>(behavior.state);

  // Always another object: which list shows is read from the slots, whose changes draw nothing.
  const setState = useCallback((next: ThreadScrollState) => show({ ...next }), []);
  const publish = useCallback(
    (next: ThreadScrollState) => show((shown) => reconcileThreadScrollState(shown, next)),
    [],
  );

  const latest = useRef(options);
  latest.current = options;
  const performScroll = useCallback(
    (mode: FollowMode | null) => {
      if (!mode || showsPinnedPage(slots)) return;
      behavior.onProgrammaticScroll();
      const animated = mode === "smooth" && !motion.isReduced();
      list.current?.scrollToOffset({ offset: 0, animated });
    },
    [behavior, slots],
  );
  const follow = useCallback(
    (mode: FollowMode | null) => {
      performScroll(mode);
      publish(behavior.state);
    },
    [behavior, performScroll, publish],
  );

  const rest = useScrollRest(() => follow(behavior.onUserMomentumEnd()));
  useEffect(() => rest.cancel, [rest]);

  const seen = useRef({ offset: 0, height: 0 });
  /** Only the user's own scrolling leaves the newest message: the list's own passes by on its way. */
  const onScrolledTo = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const before = seen.current;
    const now = { offset: nativeEvent.contentOffset.y, height: nativeEvent.contentSize.height };
    seen.current = now;
    // Screen readers, keys and mouse wheels move the list without a drag. By itself it moves back
    // only when its content has grown.
    const isMovedBack = now.offset > before.offset && now.height === before.height;
    if (isMovedBack && !behavior.isTrackingUserScroll) {
      behavior.onUserDragStart();
      behavior.onUserDragEnd();
    }
    if (!behavior.isTrackingUserScroll) return;
    rest.expect();
    publish(behavior.onUserScroll(now.offset));
  };
  const liveListHandlers: LiveListHandlers = {
    onScrollBeginDrag() {
      rest.cancel();
      behavior.onUserDragStart();
    },
    onScroll: onScrolledTo,
    onScrollEndDrag(event) {
      onScrolledTo(event);
      behavior.onUserDragEnd();
      rest.expect();
    },
    onMomentumScrollBegin: rest.expectAfterMomentum,
    onMomentumScrollEnd(event) {
      onScrolledTo(event);
      rest.reach();
    },
    onLayout: ({ nativeEvent }) => follow(behavior.onLayout(nativeEvent.layout.height)),
    onContentSizeChange(_width, height) {
      publish(behavior.onContentSizeChanged(height));
      if (slots.loadingOlderContent) {
        slots.loadingOlderContent = false;
        return;
      }
      const { history, latestRowKey } = latest.current;
      const mode = behavior.onContentChanged(showsPinnedPage(slots), latestRowKey);
      // A reader of older messages is told of new ones, and not taken there.
      const isWidened = history.snap?.threadId === slots.expandedHistoryThread;
      follow(isWidened ? null : mode);
    },
  };

  const showPinnedPage = showsPinnedPage(slots);
  const pinnedTarget = showPinnedPage ? slots.pinnedAround : null;
  return {
    list,
    behavior,
    state,
    setState,
    publish,
    showPinnedPage,
    jumpTarget: slots.jumpScrollTarget,
    pinnedTarget,
    pinnedNewerCursor: pinnedTarget?.newerCursor ?? null,
    performScroll,
    follow,
    helperToggle: (_measure, toggle) => toggle(),
    liveListHandlers,
    ...usePinnedPage(slots, anchor),
  };
}

const showsPinnedPage = ({ jumpScrollTarget, pinnedAround }: HistorySlots) =>
  jumpScrollTarget !== null || pinnedAround !== null;

/** Calls `onRest` once the user's scroll has come to rest, by its own word or by a pause. */
function useScrollRest(onRest: () => void) {
  const latest = useRef(onRest);
  latest.current = onRest;
  const [rest] = useState(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let inMomentum = false;
    const cancel = () => {
      clearTimeout(timer);
      inMomentum = false;
    };
    const reach = () => {
      cancel();
      latest.current();
    };
    const expect = () => {
      clearTimeout(timer);
      timer = setTimeout(reach, inMomentum ? MOMENTUM_ENDED_AFTER_MS : SETTLED_AFTER_MS);
    };
    const expectAfterMomentum = () => {
      inMomentum = true;
      expect();
    };
    return { cancel, reach, expect, expectAfterMomentum };
  });
  return rest;
}

/** The page that a jump opened: brings the message into view and marks it for a moment. */
function usePinnedPage(slots: HistorySlots, anchor: number) {
  const pinnedList = useRef<FlatList>(null);
  const [highlightedMessageId, highlight] = useState<string | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const scrollPinnedTo = useCallback(
    (y: number) => {
      pinnedList.current?.scrollToOffset({ offset: y, animated: false });
      slots.pinnedScrollMetrics.offset = y;
    },
    [slots],
  );
  const layoutJumpRow = useCallback(
    (messageId: string, y: number, index: number) => {
      const offset = slots.jumpAnchor.onMessageLayout(messageId, y, index, anchor);
      if (offset === null) return;
      scrollPinnedTo(offset);
      highlight(messageId);
      clearTimeout(timer.current);
      timer.current = setTimeout(() => highlight(null), HIGHLIGHT_MS);
      // Rows above it may have found their heights meanwhile.
      requestAnimationFrame(() => {
        const settled = slots.jumpAnchor.align(anchor);
        if (settled !== null) scrollPinnedTo(settled);
      });
    },
    [slots, anchor, scrollPinnedTo],
  );
  const pinnedNearEnd = useCallback(() => {
    const { offset, viewport, content } = slots.pinnedScrollMetrics;
    return viewport > 0 && content - viewport - offset <= FOLLOW_WITHIN;
  }, [slots]);
  return { pinnedList, highlightedMessageId, scrollPinnedTo, layoutJumpRow, pinnedNearEnd };
}
