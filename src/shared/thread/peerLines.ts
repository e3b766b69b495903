/** A stretch of messages between two bots shows as one line: "3 messages with Scout". */
import { clampBotMessage } from "../botMessages/clamp";
import { isPeerBlock, type PeerFold, type PeerMessage } from "./peerReplies";

export interface PeerExchange {
  peerBotId: string;
  peerBotName: string;
  direction: "sent" | "received";
  count: number;
}

type Fold<M extends PeerMessage> = Pick<PeerFold<M>, "messages" | "folded">;

function peerReceipt({ blocks }: PeerMessage): Omit<PeerExchange, "count"> | undefined {
  const block = blocks.find(isPeerBlock);
  if (!block) return undefined;
  return block.kind === "bot_message_sent"
    ? { peerBotId: block.toBotId, peerBotName: block.toBotName, direction: "sent" }
    : { peerBotId: block.fromBotId, peerBotName: block.fromBotName, direction: "received" };
}

/** Replies that a bot wrote for a peer and never sent to it, by the receipt of the request. */
export function unreturnedPeerReplies<M extends PeerMessage>(fold: Fold<M>): Map<string, M[]> {
  const sent = countSentTexts(fold.messages);
  const unreturned = new Map<string, M[]>();
  for (const marker of fold.messages) {
    const replies = fold.folded.get(marker.id);
    const peer = peerReceipt(marker);
    if (!replies || !peer) continue;
    const kept = replies.filter((reply) => {
      const said = reply.blocks.filter(({ kind }) => ["text", "file", "image"].includes(kind));
      if (reply.role !== "bot" || said.length === 0) return false;
      const texts = said.flatMap((block) => (block.kind === "text" ? [block.text] : []));
      if (texts.length < said.length) return true;
      const key = sentKey(marker.runId, peer.peerBotId, texts.join("\n"));
      const left = sent.get(key) ?? 0;
      sent.set(key, left - 1);
      return left <= 0;
    });
    unreturned.set(marker.id, kept);
  }
  return unreturned;
}

const sentKey = (runId: string | undefined, botId: string, text: string) =>
  JSON.stringify([runId, botId, clampBotMessage(text)]);

function countSentTexts(messages: readonly PeerMessage[]): Map<string, number> {
  const counts = new Map<string, number>();
  for (const { runId, blocks } of messages) {
    for (const block of blocks) {
      if (!runId || block.kind !== "bot_message_sent") continue;
      const key = sentKey(runId, block.toBotId, block.text);
      counts.set(key, (counts.get(key) ?? 0) + 1);
    }
  }
  return counts;
}

/** `lines` by the id of their first message; `lineOf` tells the line of every receipt. */
export function peerExchangeLines<M extends PeerMessage>(fold: Fold<M>) {
  const unreturned = unreturnedPeerReplies(fold);
  const lines = new Map<string, PeerExchange>();
  const lineOf = new Map<string, string>();
  let current: string | undefined;
  for (const message of fold.messages) {
    const receipt = peerReceipt(message);
    if (!receipt) {
      current = undefined;
      continue;
    }
    const replies = unreturned.get(message.id)?.length ?? 0;
    const count = message.blocks.filter(isPeerBlock).length + replies;
    const line = current && lines.get(current);
    if (current && line && line.peerBotId === receipt.peerBotId) {
      const { peerBotName } = receipt;
      lines.set(current, { ...line, peerBotName, count: line.count + count });
    } else {
      current = message.id;
      lines.set(current, { ...receipt, count });
    }
    lineOf.set(message.id, current);
  }
  return { lines, lineOf };
}

/** Cuts a line's text around the peer's name, which is drawn on its own. */
export function splitPeerLabel(label: string, name: string | undefined) {
  const at = name ? label.lastIndexOf(name) : -1;
  if (!name || at < 0) return { before: "", name: "", after: label };
  return { before: label.slice(0, at), name, after: label.slice(at + name.length) };
}
