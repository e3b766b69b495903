/**
 * The user's bots write to each other. In a bot's chat each such message leaves a receipt, and the
 * work that a peer's request started writes into the same chat. Here that work is folded under the
 * receipt that started it, and only what concerns the user stays visible.
 */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { messageReaction } from "./reactions";

export type PeerMessage = Pick<
  ThreadMessage,
  "id" | "role" | "blocks" | "runId" | "replyToMessageId"
>;

export interface PeerFold<M extends PeerMessage> {
  messages: M[];
  /** What is folded under a receipt, by the receipt's id. */
  folded: Map<string, M[]>;
  /** The receipt under which a message is folded. */
  markerOf: Map<string, string>;
  /** The sent message that a received answer belongs to. */
  mergedInto: Map<string, string>;
}

export interface PeerFoldOptions {
  includePeerReceipts?: boolean;
  knownPeerRunIds?: readonly string[];
  backgroundRunIds?: readonly string[];
  includeDelegatedReplyText?: boolean;
}

type PeerBlock = Extract<MessageBlock, { kind: "bot_message_sent" | "bot_message_received" }>;

export const isPeerBlock = (block: MessageBlock): block is PeerBlock =>
  block.kind === "bot_message_sent" || block.kind === "bot_message_received";

export const isPeerReceiptBlocks = (blocks: readonly MessageBlock[]) => blocks.some(isPeerBlock);

/** Whatever a run in the background still has to show: it waits for the user. */
export const isBackgroundInputBlock = ({ kind }: MessageBlock) =>
  kind === "ask" || kind === "computer" || kind === "mcp_approval" || kind === "app_connect";

const isPeerInputBlock = (block: MessageBlock) =>
  isBackgroundInputBlock(block) || block.kind === "choice";

const isContentBlock = ({ kind }: MessageBlock) =>
  kind === "text" || kind === "file" || kind === "image" || kind === "chart";

const isReceived = (block: MessageBlock) => block.kind === "bot_message_received";

/** Whether a peer asked for something, rather than answering or telling. */
function startsPeerWork({ blocks, replyToMessageId }: PeerMessage): boolean {
  return (
    !replyToMessageId &&
    blocks.some(
      (block) =>
        block.kind === "bot_message_received" &&
        (!block.intent || block.intent === "request" || block.intent === "question"),
    )
  );
}

export function foldPeerReplies<M extends PeerMessage>(
  messages: M[],
  options: PeerFoldOptions = {},
): PeerFold<M> {
  const receipts = options.includePeerReceipts === true;
  const { markers, mergedInto } = readReceipts(messages, receipts);
  const peerRuns = new Set([...(options.knownPeerRunIds ?? []), ...markers.keys()]);
  const backgroundRuns = new Set(options.backgroundRunIds);
  const folded = new Map<string, M[]>();
  const markerOf = new Map<string, string>();

  /** True or false: shown or hidden. A text: folded under the receipt with that id. */
  const place = (message: M): boolean | string => {
    const { id, runId, blocks, replyToMessageId } = message;
    if (runId && backgroundRuns.has(runId)) return blocks.some(isBackgroundInputBlock);
    if (isPeerReceiptBlocks(blocks)) return receipts && !mergedInto.has(id);
    const targetMarker = replyToMessageId && markerOf.get(replyToMessageId);
    if (targetMarker && message.role && messageReaction(message)) return targetMarker;
    if (!runId || !peerRuns.has(runId)) return true;
    const asks = receipts ? isPeerInputBlock : ({ kind }: MessageBlock) => kind === "ask";
    if (blocks.some(asks)) return true;
    const marker = markers.get(runId);
    const answersUs = marker !== undefined && !startsPeerWork(marker);
    const withoutText = options.includeDelegatedReplyText === false && !answersUs;
    // What the answer holds is known only when it has been written.
    const isWriting = answersUs && blocks.some(({ kind }) => kind === "progress");
    if (withoutText || !(isWriting || blocks.some(isContentBlock))) return false;
    if (message.role !== "bot" || answersUs || !receipts) return true;
    return marker?.id ?? true;
  };

  const visible = messages.filter((message) => {
    const placed = place(message);
    if (typeof placed === "boolean") return placed;
    folded.set(placed, [...(folded.get(placed) ?? []), message]);
    markerOf.set(message.id, placed);
    return false;
  });
  return { messages: visible, folded, markerOf, mergedInto };
}

/** The receipt that began each peer run, and the answers that belong to a message sent before. */
function readReceipts<M extends PeerMessage>(messages: readonly M[], merge: boolean) {
  const sentIds = new Set(
    messages
      .filter(({ blocks }) => blocks.some((block) => block.kind === "bot_message_sent"))
      .map(({ id }) => id),
  );
  const markers = new Map<string, M>();
  const mergedInto = new Map<string, string>();
  for (const message of messages) {
    const { id, runId, blocks, replyToMessageId: target } = message;
    if (!blocks.some(isReceived)) continue;
    if (merge && target && sentIds.has(target)) mergedInto.set(id, target);
    if (runId && !markers.has(runId)) markers.set(runId, message);
  }
  return { markers, mergedInto };
}

export const userVisibleMessages = <M extends PeerMessage>(
  messages: M[],
  options: PeerFoldOptions,
): M[] => foldPeerReplies(messages, options).messages;

export function expandPeerReplies<M extends PeerMessage>(
  { messages, folded }: Pick<PeerFold<M>, "messages" | "folded">,
  expanded: ReadonlySet<string>,
): M[] {
  if (expanded.size === 0) return messages;
  return messages.flatMap((message) => [
    message,
    ...((expanded.has(message.id) && folded.get(message.id)) || []),
  ]);
}

export function jumpTargetId(fold: Pick<PeerFold<PeerMessage>, "mergedInto">, id: string): string {
  return fold.mergedInto.get(id) ?? id;
}

/** Moves the files that a run made before its last words behind them. */
export function attachmentsAfterReply<M extends PeerMessage>(messages: M[]): M[] {
  const lastWords = new Map<string, M>();
  for (const message of messages) {
    const speaks = message.blocks.some(({ kind }) => kind === "text");
    if (message.runId && message.role !== "user" && speaks) lastWords.set(message.runId, message);
  }
  const held = new Map<string, M[]>();
  const spoken = new Set<string>();
  return messages.flatMap((message) => {
    const { runId, role, blocks } = message;
    if (!runId || role === "user") return [message];
    if (lastWords.get(runId) === message) {
      spoken.add(runId);
      return [message, ...(held.get(runId) ?? [])];
    }
    const onlyFiles = blocks.length > 0 && blocks.every(({ kind }) => kind === "file");
    if (!onlyFiles || spoken.has(runId) || !lastWords.has(runId)) return [message];
    held.set(runId, [...(held.get(runId) ?? []), message]);
    return [];
  });
}
