/** What of a call its card can't show. */
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { standsAt } from "@/messages/transcript/presentation";
import type { ThreadItem, VoiceChat } from "@/shared/voice/voiceChats";

/** `isOfCall`: it stands below the card of the call in which it came. */
export type ListedItem =
  VoiceChat | { kind: "message"; message: ThreadMessage; isOfCall?: boolean };

/** Nobody can answer or open these by hearing of them. */
const hasToBeSeen = standsAt("question", "below", "attachment");

export const withRowsOfCalls = (items: readonly ThreadItem[]): ListedItem[] =>
  items.flatMap((item): ListedItem[] => {
    if (item.kind === "message") return [item];
    const seen = item.messages.filter(({ blocks }) => blocks.some(hasToBeSeen));
    return [
      item,
      ...seen.map((message) => ({ kind: "message" as const, message, isOfCall: true })),
    ];
  });
