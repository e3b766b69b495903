/** What an event does to the messages of a chat. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ProductEvent, ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { getActiveUiLocale } from "@/i18n/activeLocale";
import { subagentBlockFromPayload, updateCloudAgentMessages } from "@/shared/live/agentCards";
import { type LiveUpdate, reduceLiveMessageBlocks } from "@/shared/live/liveBlocks";
import {
  isStreamingMessageId,
  progressMessageId,
  subagentMessageId,
  withoutLiveMessage,
  writeLiveMessage,
} from "@/shared/live/liveMessages";
import { recordsOf } from "@/shared/records/recordOf";
import { upsertMessageById } from "@/shared/thread/historyMerge";
import { replyMetadata } from "@/shared/thread/replyPreview";
import { isReadableBlock } from "./readableThread";

const payloadOf = (event: ProductEvent): ProductEvent["payload"] => event.payload ?? {};

/**
 * Live messages have no sequence number, because the service doesn't store them. Their time is that
 * of their first event, so that the chat can show it from the beginning.
 */
function liveMessage(
  previous: ThreadMessage | undefined,
  id: string,
  blocks: MessageBlock[],
  event: ProductEvent,
): ThreadMessage {
  const message: Partial<ThreadMessage> = { id, role: "bot", blocks };
  const createdAt = previous?.createdAt ?? event.createdAt;
  if (createdAt) message.createdAt = createdAt;
  if (event.botId) message.botId = event.botId;
  if (event.runId) message.runId = event.runId;
  return message as ThreadMessage;
}

export function foldProgress(messages: ThreadMessage[], event: ProductEvent): ThreadMessage[] {
  return foldLive(messages, event, { type: "progress", payload: payloadOf(event) });
}

export function foldToolCall(messages: ThreadMessage[], event: ProductEvent): ThreadMessage[] {
  return foldLive(messages, event, { type: "tool", name: String(payloadOf(event).name ?? "") });
}

function foldLive(messages: ThreadMessage[], event: ProductEvent, update: LiveUpdate) {
  const id = progressMessageId(event);
  return writeLiveMessage(messages, id, (previous) => {
    const blocks = reduceLiveMessageBlocks(previous?.blocks ?? [], update, getActiveUiLocale());
    return liveMessage(previous, id, blocks, event);
  });
}

/** The same list when nothing of the run was live. */
export function endLiveMessage(messages: ThreadMessage[], event: ProductEvent) {
  const id = progressMessageId(event);
  return messages.some((message) => message.id === id)
    ? messages.filter((message) => message.id !== id)
    : messages;
}

export function foldSubagent(messages: ThreadMessage[], event: ProductEvent): ThreadMessage[] {
  const payload = payloadOf(event);
  const agentId = String(payload.agentId ?? event.id ?? "live");
  const id = subagentMessageId(agentId);
  const named = payload.name === undefined || payload.name === null ? { name: "subagent" } : {};
  const block = subagentBlockFromPayload({ ...payload, agentId, ...named });
  const previous = messages.find((message) => message.id === id);
  const shown = liveMessage(previous, id, [block], event);
  if (previous) return messages.map((message) => (message === previous ? shown : message));
  // Helpers stand above the answers that grow, as they do when the chat is read anew.
  const growing = messages.findIndex((message) => isStreamingMessageId(message.id));
  const at = growing < 0 ? messages.length : growing;
  return [...messages.slice(0, at), shown, ...messages.slice(at)];
}

export const foldCloudAgent = (messages: ThreadMessage[], event: ProductEvent) =>
  updateCloudAgentMessages(messages, payloadOf(event));

/** Inserts a stored message or replaces it whole. Its own live message gives way to it. */
export function foldMessage(snapshot: ThreadSnapshot, event: ProductEvent): ThreadMessage[] {
  const message = storedMessage(snapshot, event);
  const remaining = withoutLiveMessage(snapshot.messages, progressMessageId(event));
  const shownHelpers = new Set(
    message.blocks.flatMap((block) =>
      block.kind === "subagent" ? [subagentMessageId(block.agentId)] : [],
    ),
  );
  const kept =
    shownHelpers.size > 0 ? remaining.filter(({ id }) => !shownHelpers.has(id)) : remaining;
  return upsertMessageById(kept, message);
}

function storedMessage(snapshot: ThreadSnapshot, event: ProductEvent): ThreadMessage {
  const payload = payloadOf(event);
  const id = String(payload.messageId ?? event.id ?? `msg:${event.seq ?? 0}`);
  const existing = snapshot.messages.find((message) => message.id === id);
  const seq = typeof payload.seq === "number" ? payload.seq : existing?.seq;
  const callId = typeof payload.callId === "string" ? payload.callId : existing?.callId;
  const botId = event.botId || (payload.botId ? String(payload.botId) : undefined);
  const message = {
    id,
    threadId: existing?.threadId ?? snapshot.threadId,
    ...(seq !== undefined && { seq }),
    createdAt: existing?.createdAt ?? event.createdAt,
    ...(event.runId && { runId: event.runId }),
    role: payload.role ?? "bot",
    ...(callId !== undefined && { callId }),
    blocks: recordsOf(payload.blocks, isReadableBlock),
    ...(botId && { botId }),
    ...replyMetadata(payload, existing),
  };
  return message as ThreadMessage;
}
