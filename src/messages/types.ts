/**
 * What a row of a chat is drawn from, and what it can ask of the screen around it. It stands alone,
 * so that rows, bubbles and cards can all name these without importing each other.
 */
import type { SavedInbox } from "@/client/cache/savedChats";
import type { Bot } from "@/contract/bots/bots";
import type { GroupMember } from "@/contract/bots/groups";
import type { ProcedureInput } from "@/contract/procedures/types";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { MessageReaction } from "@/contract/thread/replyValues";
import type { PeerExchange } from "@/shared/thread/peerLines";
import type { ReactionCounts } from "@/shared/thread/reactions";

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

/** What a row can ask of the screen (`thread/screen/useThread`). One record for the life of the screen. */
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
  /** `answerThreadMessage` sends the answer. */
  answer: AnswerMessage;
  openBot: (botId: string, name: string) => void;
  openComputer: (botId: string, name: string) => void;
  previewMarkdown: (file: MessageFile) => void;
  previewImage: (file: MessageFile) => void;
  jump: (messageId: string) => void;
  dismissChoice: (messageId: string, question: string) => void;
  openPeerChat: (peer: Pick<PeerExchange, "peerBotId" | "peerBotName">) => void;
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
}
