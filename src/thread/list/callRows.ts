/** What of a call its card can't show. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadItem, VoiceChat } from "@/shared/voice/voiceChats";

/** `isOfCall`: it stands below the card of the call in which it came. */
export type ListedItem =
  VoiceChat | { kind: "message"; message: ThreadMessage; isOfCall?: boolean };

/** Nobody can answer or open these by hearing of them. */
const TO_BE_SEEN: readonly MessageBlock["kind"][] = [
  "ask",
  "choice",
  "mcp_approval",
  "app_connect",
  "computer",
  "file",
  "image",
];

export const withRowsOfCalls = (items: readonly ThreadItem[]): ListedItem[] =>
  items.flatMap((item): ListedItem[] => {
    if (item.kind === "message") return [item];
    const seen = item.messages.filter(({ blocks }) =>
      blocks.some(({ kind }) => TO_BE_SEEN.includes(kind)),
    );
    return [
      item,
      ...seen.map((message) => ({ kind: "message" as const, message, isOfCall: true })),
    ];
  });
