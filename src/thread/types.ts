/**
 * What the parts of a chat screen hand to one another. It stands alone, so that the screen, its
 * list, its rows and its composer can all name these without importing each other.
 */
import type { RefObject } from "react";
import type { FlatList, ScrollViewProps } from "react-native";
import type { SavedChatsScope } from "@/client/cache/savedChatFiles";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import type { ToggleHelper } from "@/messages/types";
import type { Store } from "@/shared/state/store";
import type { GrowingMessages } from "./history/growth";
import type { ThreadJumpAnchor } from "./history/jumpAnchor";
import type { FollowMode, ThreadScrollBehavior, ThreadScrollState } from "./list/scrollBehavior";

/**
 * To be asked after each wait for the server: whether the screen still shows the chat with these ids,
 * and not another one by now.
 */
export type IsCurrentTarget = (botId: string | undefined, groupId: string | undefined) => boolean;

/** The stretch of history that a jump opened. It grows towards the newest message. */
export interface PinnedWindow {
  /** The number of the jump that opened it: two jumps to one message open two pages. */
  jump: number;
  messageId: string;
  /** No message is missing up to here; null once the window has reached the newest one. */
  newerCursor: number | null;
  /** How far the server has vouched for. */
  coveredThroughSeq?: number | undefined;
  /** Where to ask for the next page. */
  probeSeq?: number | undefined;
}

/**
 * What the flows of one chat (refreshes, live events, pages, jumps, scrolling, sending) share
 * without drawing anything. Whoever waits for the server notes a counter before and compares after.
 */
export interface HistorySlots {
  /** The chat as last committed, with everything that is streaming. Every result merges into it. */
  snap: ThreadSnapshot | null;
  /** Where the saved copy of this snapshot belongs. */
  snapshotOrigin: SavedChatsScope | null;
  pendingSave: (() => void) | null;
  /** The thread of which more than the newest page is loaded. */
  expandedHistoryThread: string | null;
  historyEpoch: number;
  jumpGeneration: number;
  refreshGeneration: number;
  pinnedAround: PinnedWindow | null;
  jumpScrollTarget: string | null;
  readonly jumpAnchor: ThreadJumpAnchor;
  /** The pinned page's height when its window reached the newest message. */
  joinPinnedAfterLayout: number | null;
  newerLoadFailed: boolean;
  pinnedScrollMetrics: { offset: number; viewport: number; content: number };
  loadingOlderContent: boolean;
  loadingNewerContent: boolean;
}

/** The open chat. `useThreadSnapshot` holds it. */
export interface ThreadHistory {
  /** The chat to draw (`useThreadTranscript`). Of an answer that is being written it may hold the beginning alone. */
  snap: ThreadSnapshot | null;
  growing: Store<GrowingMessages>;
  /** The bots whose reply is being written: sorted ids, joined with commas. */
  composingBots: string;
  /** What is drawn comes from this device, and the server has not answered yet. */
  showingSaved: boolean;
  setShowingSaved: (showing: boolean) => void;
  /** What only makes an answer grow may show a moment later. */
  commitSnap: (snapshot: ThreadSnapshot | null, isGrowth?: boolean) => void;
  /** Empties the chat after the user has cleared it. */
  clear: () => void;
  slots: HistorySlots;
}

type ScrollHandlers<Name extends keyof ScrollViewProps> = {
  [Handler in Name]-?: NonNullable<ScrollViewProps[Handler]>;
};

export type PinnedListHandlers = ScrollHandlers<
  | "onLayout"
  | "onContentSizeChange"
  | "onScroll"
  | "onScrollBeginDrag"
  | "onScrollEndDrag"
  | "onMomentumScrollEnd"
>;
export type LiveListHandlers = PinnedListHandlers & ScrollHandlers<"onMomentumScrollBegin">;

export interface ThreadListScroll {
  list: RefObject<FlatList | null>;
  pinnedList: RefObject<FlatList | null>;
  behavior: ThreadScrollBehavior;
  state: ThreadScrollState;
  setState: (state: ThreadScrollState) => void;
  /** Like `setState`, but an equal state draws nothing. */
  publish: (state: ThreadScrollState) => void;
  /** Whether the stretch that a jump opened is shown instead of the newest messages. */
  showPinnedPage: boolean;
  jumpTarget: string | null;
  pinnedTarget: PinnedWindow | null;
  pinnedNewerCursor: number | null;
  highlightedMessageId: string | null;
  performScroll: (mode: FollowMode | null) => void;
  /** Scrolls as asked and publishes the state. */
  follow: (mode: FollowMode | null) => void;
  pinnedNearEnd: () => boolean;
  scrollPinnedTo: (offset: number) => void;
  helperToggle: ToggleHelper;
  /** Where a row of the pinned page stands, so that a jump can place it. */
  layoutJumpRow: (messageId: string, y: number, index: number) => void;
  liveListHandlers: LiveListHandlers;
}
