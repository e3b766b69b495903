/** A voice call leaves ordinary messages in its chat. Here they become one item for each call. */
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { speakable } from "./speakable";
import { speechFromBlocks } from "./speechFromBlocks";

export interface VoiceChat {
  kind: "voiceChat";
  key: string;
  callId: string;
  messages: ThreadMessage[];
  /** The message that closed the call, once there is one. */
  marker?: ThreadMessage;
}
export type ThreadItem = { kind: "message"; message: ThreadMessage } | VoiceChat;

const isMarker = ({ role, blocks }: ThreadMessage) =>
  role === "bot" && blocks[0]?.kind === "voice_call";

/** A request to call started its run before the call, so that run's messages stay outside. */
const runInCall = ({ runId, blocks }: ThreadMessage) =>
  blocks[0]?.kind === "call_request" ? undefined : runId;

/** The same for the same message, because lists draw anew what they are given anew. */
const messageItems = new WeakMap<ThreadMessage, ThreadItem>();

function messageItem(message: ThreadMessage): ThreadItem {
  const item = messageItems.get(message) ?? { kind: "message", message };
  messageItems.set(message, item);
  return item;
}

export function groupVoiceChats(messages: readonly ThreadMessage[]): ThreadItem[] {
  const items: ThreadItem[] = [];
  const counts = new Map<string, number>();
  const runIds = new Set<string>();
  let open: VoiceChat | undefined;

  const take = (chat: VoiceChat, message: ThreadMessage) => {
    chat.messages.push(message);
    const runId = message.callId === chat.callId ? runInCall(message) : undefined;
    if (runId) runIds.add(runId);
    if (isMarker(message)) chat.marker = message;
    open = chat.marker ? undefined : chat;
  };
  for (const message of messages) {
    const { callId, role, runId } = message;
    const answersCall = role === "bot" && runId !== undefined && runIds.has(runId);
    if (open && (callId === open.callId || answersCall)) {
      take(open, message);
    } else if (callId) {
      const count = (counts.get(callId) ?? 0) + 1;
      counts.set(callId, count);
      runIds.clear();
      const key = count === 1 ? `call:${callId}` : `call:${callId}:${count}`;
      const chat: VoiceChat = { kind: "voiceChat", key, callId, messages: [] };
      items.push(chat);
      take(chat, message);
    } else {
      open = undefined;
      items.push(messageItem(message));
    }
  }
  return items;
}

/** Whether a call has led to the message, which may have come after its end. */
export function isFromCall(
  { callId, runId }: ThreadMessage,
  messages: readonly ThreadMessage[],
): boolean {
  const isRunOfCall = (message: ThreadMessage) =>
    message.callId !== undefined && runInCall(message) === runId;
  return callId !== undefined || (runId !== undefined && messages.some(isRunOfCall));
}

/** What the bot says in a call. Some of it may name only the run that the call has started. */
export function repliesInCall(messages: readonly ThreadMessage[], callId: string): ThreadMessage[] {
  const inCall = messages.filter((message) => message.callId === callId);
  const runIds = new Set(inCall.map(runInCall));
  return messages.filter(
    ({ role, callId: own, runId }) =>
      role === "bot" && (own === callId || (runId !== undefined && runIds.has(runId))),
  );
}

/**
 * The newest words of the bot in a call that goes on, or those of one of its runs. What else
 * happens in the chat may stand in between: an older answer may still be being written.
 */
export function latestSpokenCallReply(
  messages: readonly ThreadMessage[],
  callId: string,
  ofRun?: string,
): ThreadMessage | undefined {
  const replies = repliesInCall(messages, callId);
  if (replies.some(isMarker)) return undefined;
  return replies.findLast(({ runId }) => ofRun === undefined || runId === ofRun);
}

const SUMMARY_LENGTH = 120;
/** A reply may be long and grow with every word, and only its beginning shows. */
const SUMMARY_SOURCE = 1_000;

export function voiceChatSummary({ messages, marker }: VoiceChat): string {
  const closing = marker?.blocks[0];
  const title = closing?.kind === "voice_call" ? closing.title.trim() : "";
  if (title) return title;
  const reply = messages.find((message) => message.role === "bot" && message !== marker);
  const spoken = reply ? speakable(speechFromBlocks(reply.blocks).slice(0, SUMMARY_SOURCE)) : "";
  // The number of a list is no sentence.
  const [sentence = ""] = /^(?:\d+\. )?.*?(?:[.!?](?=\s|$)|$)/.exec(spoken) ?? [];
  if (sentence.length <= SUMMARY_LENGTH) return sentence;
  return `${sentence.slice(0, SUMMARY_LENGTH - 1).trimEnd()}…`;
}

/** In whole seconds. */
export function voiceChatDuration({ messages, marker }: VoiceChat): number {
  const [first] = messages;
  const closing = marker?.blocks[0];
  const request = first?.blocks[0];
  if (closing?.kind === "voice_call" && closing.durationSeconds !== undefined) {
    return closing.durationSeconds;
  }
  if (request?.kind === "call_request" && request.durationSeconds !== undefined) {
    return request.durationSeconds;
  }
  const span = Date.parse(messages.at(-1)?.createdAt ?? "") - Date.parse(first?.createdAt ?? "");
  return Number.isNaN(span) ? 0 : Math.max(0, Math.floor(span / 1000));
}
