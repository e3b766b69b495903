/**
 * What the parts of a chat screen hand to one another. It stands alone, so that the screen, its
 * list, its rows and its composer can all name these without importing each other.
 */
import type { RefObject } from "react";
import type { FlatList, ScrollView, ScrollViewProps } from "react-native";
import type { SavedChatsScope } from "@/client/cache/savedChatFiles";
import type { SavedInbox } from "@/client/cache/savedChats";
import type { Bot } from "@/contract/bots/bots";
import type { GroupMember } from "@/contract/bots/groups";
import type { ProcedureInput } from "@/contract/procedures/types";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { MessageReaction } from "@/contract/thread/repliesAndReactions";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import type { PeerExchange } from "@/shared/thread/peerLines";
import type { ReactionCounts } from "@/shared/thread/reactions";
import type { ThreadJumpAnchor } from "./history/jumpAnchor";
import type { FollowMode, ThreadScrollBehavior, ThreadScrollState } from "./list/scrollBehavior";

/** A chat as the route names it: a group chat has a group id, a bot's chat only a bot id. */
export interface ThreadIds {
  botId?: string | undefined;
  groupId?: string | undefined;
}

/** A bot of the space. Before the server answers, only what the device keeps of it is known. */
export type RosterBot = SavedInbox["bots"][number] & Partial<Bot>;

export interface MessageFile {
  artifactId: string;
  name: string;
  mimeType: string;
}

export type AnswerMessage = (
  message: ThreadMessage,
  answer: string,
  fields?: ProcedureInput<"threads/answer">["fields"],
  dismiss?: boolean,
  remember?: boolean,
) => Promise<void>;

/** Lets the list take part when a card opens or closes. `measure` reports the card's edges. */
export type ToggleHelper = (
  measure: (report: (top: number, bottom: number) => void) => void,
  toggle: () => void,
  expanding: boolean,
) => void;

/** What a row can ask of the screen. One record for the life of the screen. */
export interface ThreadRowActions {
  helperToggle: ToggleHelper;
  reply: (message: ThreadMessage) => void;
  quote: (message: ThreadMessage) => void;
  select: (text: string) => void;
  /** Absent where nothing can be read aloud. */
  speak?: (message: ThreadMessage) => void;
  /** True once the reaction is stored. It never fails: the screen tells the user. */
  react: (message: ThreadMessage, reaction: MessageReaction) => Promise<boolean>;
  markUnread: (message: ThreadMessage) => void;
  answer: AnswerMessage;
  openBot: (botId: string, name: string) => void;
  openComputer: (botId: string, name: string) => void;
  previewMarkdown: (file: MessageFile) => void;
  previewImage: (file: MessageFile) => void;
  jump: (messageId: string) => void;
  dismissChoice: (messageId: string, question: string) => void;
  openPeerChat: (peer: Pick<PeerExchange, "peerBotId" | "peerBotName">) => void;
  /** Where a row of the pinned page stands, so that a jump can place it. */
  layout: (messageId: string, y: number, index: number) => void;
}

export type ChildBotBlock = Extract<MessageBlock, { kind: "child_bot" }>;

/** Colours of the user's own bubbles, where a screen wants others than the theme's. */
export interface UserBubbleColors {
  background: string;
  foreground: string;
}

/** All that a message's row is drawn from. Equal values mean an unchanged row. */
export interface MessageRowProps extends ThreadIds {
  message: ThreadMessage;
  actions: ThreadRowActions;
  /** The chat's bot, or the first member of a group. */
  bubbleBotId: string;
  botName: string;
  showBotSenderName: boolean;
  bots: readonly RosterBot[];
  members: readonly GroupMember[] | undefined;
  readOnly: boolean;
  onCall: boolean;
  inGroup: boolean;
  columnWidth: number;
  userBubble?: UserBubbleColors | undefined;
  canAnswer: boolean;
  canDismiss: boolean;
  highlighted: boolean;
  separator: boolean;
  headerAdjacent: boolean;
  unreadDivider: boolean;
  markedUnread: boolean;
  replyAuthor?: string | undefined;
  replyFallbackText?: string | undefined;
  waitingForUser: boolean;
  messageReactions?: ReactionCounts | undefined;
  mentions?: ChildBotBlock[] | undefined;
  peerExchange?: PeerExchange | undefined;
  activityBotId?: string | undefined;
  activityColor?: string | undefined;
  /** On the pinned page a row reports where it stands. */
  enableJump: boolean;
  index: number;
}

/** The stretch of history that a jump opened. It grows towards the newest message. */
export interface PinnedWindow extends ThreadIds {
  /** The number of the jump that opened it: two jumps to one message open two pages. */
  jump: number;
  messageId: string;
  threadId: string;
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

export interface ThreadHistory {
  /** The chat to draw. */
  snap: ThreadSnapshot | null;
  /** The bots whose reply is being written: sorted ids, joined with commas. */
  composingBots: string;
  /** What is drawn comes from this device, and the server has not answered yet. */
  showingSaved: boolean;
  setShowingSaved: (showing: boolean) => void;
  commitSnap: (snapshot: ThreadSnapshot | null) => void;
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
  pinnedList: RefObject<ScrollView | null>;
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
  layoutJumpRow: ThreadRowActions["layout"];
  liveListHandlers: LiveListHandlers;
}
