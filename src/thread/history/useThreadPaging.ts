/**
 * Loads what the open chat does not hold yet: older messages when the user asks for them, newer
 * ones while the user reads towards the end of a stretch that a jump opened.
 */
import { useRef, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import { readBack } from "@/client/thread/readBack";
import { prependMobileMessagePage } from "@/client/thread/threadRefresh";
import { threadTargetOf } from "@/client/thread/threadTarget";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { t } from "@/i18n/translate";
import type { ThreadIds } from "@/messages/types";
import { threadWindowMessages } from "@/shared/thread/historyWindow";
import { peerExchangeLines } from "@/shared/thread/peerLines";
import { foldPeerReplies } from "@/shared/thread/peerReplies";
import type {
  HistorySlots,
  PinnedListHandlers,
  PinnedWindow,
  ThreadHistory,
  ThreadListScroll,
} from "../types";
import { growPinnedWindow, nextProbe, type OpenWindow } from "./pinnedWindow";

interface PagingOptions extends ThreadIds {
  history: ThreadHistory;
  scroll: ThreadListScroll;
  visibleMessages: ThreadMessage[];
  /** How far below the top of the list a message stands that was jumped to. */
  anchor: number;
  setError: (error: string | null) => void;
  showLatest: () => void;
}

export function useThreadPaging(options: PagingOptions) {
  const { loadingOlder, loadOlderMessages } = useOlderPages(options);
  const { loadingNewer, loadNewerNearEnd } = useNewerPages(options);
  const pinnedListHandlers = pinnedPageHandlers(options, loadNewerNearEnd);
  return { loadingOlder, loadOlderMessages, loadingNewer, pinnedListHandlers };
}

/** Tells later whether the chat still shows what a page was asked for. */
function sameView(slots: HistorySlots) {
  const { historyEpoch, pinnedAround } = slots;
  return () => slots.historyEpoch === historyEpoch && slots.pinnedAround === pinnedAround;
}

/**
 * Whether a press shows more than before. Of what bots have written to each other, the chat shows a
 * single line, however long it is.
 */
function showsMore(messages: ThreadMessage[]): boolean {
  const fold = foldPeerReplies(messages, { includePeerReceipts: true });
  const { lineOf } = peerExchangeLines(fold);
  return fold.messages.some(({ id }) => !lineOf.has(id));
}

function useOlderPages({ history, scroll, setError, ...ids }: PagingOptions) {
  const [loadingOlder, setLoading] = useState(false);
  const { slots, commitSnap } = history;

  const loadOlderMessages = async () => {
    const target = threadTargetOf(ids);
    const before = slots.snap?.olderCursor ?? null;
    if (!target || before === null || loadingOlder) return;
    // The live list is about to grow, and not by anything new.
    slots.loadingOlderContent = !scroll.showPinnedPage;
    setLoading(true);
    const isWanted = sameView(slots);
    try {
      const input = { ...target, before, includePeerReceipts: true };
      const page = await readBack(input, showsMore);
      if (isWanted() && slots.snap) {
        slots.expandedHistoryThread = page.threadId;
        commitSnap(prependMobileMessagePage(slots.snap, page));
        setError(null);
      } else {
        slots.loadingOlderContent = false;
      }
    } catch (error) {
      slots.loadingOlderContent = false;
      if (isWanted()) setError(errorText(error, t("Could not load earlier messages")));
    } finally {
      setLoading(false);
    }
  };
  return { loadingOlder, loadOlderMessages };
}

function useNewerPages({ history, visibleMessages, anchor, setError, ...ids }: PagingOptions) {
  const [loadingNewer, setLoading] = useState(false);
  const { slots, commitSnap } = history;
  const visible = useRef(visibleMessages);
  visible.current = visibleMessages;

  const loadNewerNearEnd = () => {
    const { jumpAnchor, pinnedAround } = slots;
    if (jumpAnchor.holds) {
      const targetId = slots.jumpScrollTarget ?? pinnedAround?.messageId;
      const shown = threadWindowMessages(visible.current, pinnedAround?.newerCursor ?? null);
      if (!shown.some(({ id }) => id === targetId)) releaseJump(slots);
      else if (jumpAnchor.blocksPaging) return;
    }
    const { offset, viewport, content } = slots.pinnedScrollMetrics;
    if (viewport > 0 && content - viewport - offset < viewport) void loadNewerMessages();
  };

  const loadNewerMessages = async () => {
    const target = threadTargetOf(ids);
    const pinned = slots.pinnedAround;
    const isIdle = !slots.loadingNewerContent && !slots.newerLoadFailed;
    if (!target || !pinned || !isOpen(pinned) || !isIdle) return;
    slots.loadingNewerContent = true;
    setLoading(true);
    const isWanted = sameView(slots);
    let showsMore = true;
    try {
      const around = { seq: nextProbe(pinned) };
      const page = await rpc("threads/messages", { ...target, around });
      if (!isWanted() || !slots.snap) return;
      const grown = growPinnedWindow(slots.snap, pinned, page);
      slots.pinnedAround = grown.pinned;
      slots.newerLoadFailed = grown.stalled;
      showsMore = grown.visible;
      commitSnap(grown.snapshot);
      setError(null);
      // Once the joined messages have a height, the reader may already stand at their end.
      if (!isOpen(grown.pinned)) slots.joinPinnedAfterLayout = slots.pinnedScrollMetrics.content;
    } catch (error) {
      if (!isWanted()) return;
      slots.newerLoadFailed = true;
      setError(errorText(error, t("Could not open message")));
    } finally {
      slots.loadingNewerContent = false;
      setLoading(false);
      if (!showsMore) loadNewerNearEnd();
    }
  };
  return { loadingNewer, loadNewerNearEnd };
}

const isOpen = (pinned: PinnedWindow): pinned is OpenWindow => pinned.newerCursor !== null;

function releaseJump(slots: HistorySlots) {
  slots.jumpAnchor.release();
  slots.jumpScrollTarget = null;
}

function pinnedPageHandlers(
  { history: { slots }, scroll, anchor, showLatest }: PagingOptions,
  loadNewerNearEnd: () => void,
): PinnedListHandlers {
  const hasJoined = () => slots.pinnedAround !== null && !isOpen(slots.pinnedAround);
  const leaveAtEnd = () => {
    if (hasJoined() && slots.jumpScrollTarget === null && scroll.pinnedNearEnd()) showLatest();
  };
  return {
    onLayout({ nativeEvent }) {
      slots.pinnedScrollMetrics.viewport = nativeEvent.layout.height;
      loadNewerNearEnd();
    },
    onContentSizeChange(_width, height) {
      const { content, viewport } = slots.pinnedScrollMetrics;
      slots.pinnedScrollMetrics.content = height;
      // Where the page was long enough, the message has its place already, and a screen reader may
      // have gone on from it.
      const offset = slots.jumpAnchor.align(anchor);
      if (offset !== null && offset > content - viewport) scroll.scrollPinnedTo(offset);
      const { joinPinnedAfterLayout } = slots;
      if (joinPinnedAfterLayout !== null && joinPinnedAfterLayout !== height) {
        slots.joinPinnedAfterLayout = null;
        const isFree = !slots.jumpAnchor.holds && hasJoined();
        if (isFree && scroll.pinnedNearEnd()) return showLatest();
      }
      loadNewerNearEnd();
    },
    onScroll({ nativeEvent }) {
      const { contentOffset, layoutMeasurement, contentSize } = nativeEvent;
      slots.pinnedScrollMetrics = {
        offset: contentOffset.y,
        viewport: layoutMeasurement.height,
        content: contentSize.height,
      };
      loadNewerNearEnd();
    },
    /** The user has taken over. What failed may be tried again. */
    onScrollBeginDrag() {
      slots.newerLoadFailed = false;
      if (slots.jumpAnchor.holds) releaseJump(slots);
    },
    onScrollEndDrag: leaveAtEnd,
    onMomentumScrollEnd: leaveAtEnd,
  };
}
