/** What an event does to the messages of a chat. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ProductEvent, ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { getActiveUiLocale } from "@/i18n/activeLocale";
import { subagentBlockFromPayload, updateCloudAgentMessages } from "@/shared/live/agentCards";
import { type LiveUpdate, reduceLiveMessageBlocks } from "@/shared/live/liveBlocks";
import { progressMessageId, subagentMessageId, takeLiveMessage } from "@/shared/live/liveMessages";
import { upsertMessageById } from "@/shared/thread/historyMerge";
import { replyMetadata } from "@/shared/thread/replyPreview";

const payloadOf = (event: ProductEvent): ProductEvent["payload"] => event.payload ?? {};

/** Live messages have neither a sequence number nor a time: the service doesn't store them. */
function liveMessage(id: string, blocks: MessageBlock[], event: ProductEvent): ThreadMessage {
  const message: Partial<ThreadMessage> = { id, role: "bot", blocks };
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
  const { previous, remaining } = takeLiveMessage(messages, id);
  const blocks = reduceLiveMessageBlocks(previous?.blocks ?? [], update, getActiveUiLocale());
  remaining.push(liveMessage(id, blocks, event));
  return remaining;
}

export function withoutLiveMessage(messages: ThreadMessage[], event: ProductEvent) {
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
  return [...messages.filter((message) => message.id !== id), liveMessage(id, [block], event)];
}

export const foldCloudAgent = (messages: ThreadMessage[], event: ProductEvent) =>
  updateCloudAgentMessages(messages, payloadOf(event));

/** Inserts a stored message or replaces it whole. It takes the place of what was live of it. */
export function foldMessage(snapshot: ThreadSnapshot, event: ProductEvent): ThreadMessage[] {
  const message = storedMessage(snapshot, event);
  const { remaining } = takeLiveMessage(snapshot.messages, progressMessageId(event));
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
    blocks: payload.blocks ?? [],
    ...(botId && { botId }),
    ...replyMetadata(payload, existing),
  };
  return message as ThreadMessage;
}
