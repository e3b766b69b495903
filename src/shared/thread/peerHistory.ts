/** What two bots have written to each other, put together from the chat of one of them. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { unreturnedPeerReplies } from "./peerLines";
import { foldPeerReplies, isPeerBlock } from "./peerReplies";

type PeerThreadMessage = Pick<
  ThreadMessage,
  "id" | "role" | "blocks" | "runId" | "replyToMessageId"
> & { createdAt: string };

export interface PeerMessage {
  messageId: string;
  /** As the bot sees it whose chat this is. */
  direction: "sent" | "received";
  peerBotId: string;
  peerBotName: string;
  text: string;
  createdAt: string;
  /** Of a reply that was written in the bot's own chat, with its files. */
  blocks?: MessageBlock[];
}

export interface PeerConversation {
  peerBotId: string;
  peerBotName: string;
  messages: PeerMessage[];
  lastText: string;
  lastAt: string;
}

export function peerMessagesFrom(messages: PeerThreadMessage[]): PeerMessage[] {
  const places = new Map(messages.map(({ id }, at) => [id, at]));
  const placeOf = ({ messageId }: PeerMessage) => places.get(messageId) ?? 0;
  return [...messages.flatMap(receiptsOf), ...repliesKept(messages)].sort(
    (a, b) => compare(a.createdAt, b.createdAt) || placeOf(a) - placeOf(b),
  );
}

const compare = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0);

const receiptsOf = ({ id: messageId, createdAt, blocks }: PeerThreadMessage): PeerMessage[] =>
  blocks.filter(isPeerBlock).map((block) => {
    const isSent = block.kind === "bot_message_sent";
    return {
      messageId,
      direction: isSent ? "sent" : "received",
      peerBotId: isSent ? block.toBotId : block.fromBotId,
      peerBotName: isSent ? block.toBotName : block.fromBotName,
      text: block.text,
      createdAt,
    };
  });

/** What the bot wrote for the other one without sending it back as a message. */
function repliesKept(messages: PeerThreadMessage[]): PeerMessage[] {
  const fold = foldPeerReplies(messages, { includePeerReceipts: true });
  const unreturned = unreturnedPeerReplies(fold);
  return fold.messages.flatMap((marker) => {
    const asked = marker.blocks.find((block) => block.kind === "bot_message_received");
    if (!asked) return [];
    return (unreturned.get(marker.id) ?? []).map((reply): PeerMessage => {
      const blocks = reply.blocks.filter(({ kind }) => ["text", "file", "image"].includes(kind));
      return {
        messageId: reply.id,
        direction: "sent",
        peerBotId: asked.fromBotId,
        peerBotName: asked.fromBotName,
        text: blocks.flatMap((block) => (block.kind === "text" ? [block.text] : [])).join("\n"),
        createdAt: reply.createdAt,
        blocks,
      };
    });
  });
}

/** One for each other bot, the latest first. */
export function peerConversations(messages: PeerThreadMessage[]): PeerConversation[] {
  const conversations = new Map<string, PeerConversation>();
  for (const message of peerMessagesFrom(messages)) {
    const { peerBotId, peerBotName, text: lastText, createdAt: lastAt } = message;
    const known = conversations.get(peerBotId)?.messages ?? [];
    known.push(message);
    conversations.set(peerBotId, { peerBotId, peerBotName, messages: known, lastText, lastAt });
  }
  return [...conversations.values()].sort((a, b) => compare(b.lastAt, a.lastAt));
}
