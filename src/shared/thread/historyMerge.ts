/**
 * One message list for each thread, in order and without repeated ids, however its pieces arrive.
 * Only stored messages carry a sequence number, and only they move a bound.
 */
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadMessagePage, ThreadSnapshot } from "@/contract/thread/snapshots";
import { isDurableMessage } from "../live/liveMessages";

export { isDurableMessage };

/** A live message has no `seq` on the client, whatever its record says. */
export function durableSeq(message: ThreadMessage): number | undefined {
  const seq: unknown = message.seq;
  return typeof seq === "number" && isDurableMessage(message) ? seq : undefined;
}

export function seqBounds(messages: readonly ThreadMessage[]) {
  let low: number | undefined;
  let high: number | undefined;
  for (const message of messages) {
    const seq = durableSeq(message);
    if (seq === undefined) continue;
    if (low === undefined || seq < low) low = seq;
    if (high === undefined || seq > high) high = seq;
  }
  return { low, high };
}

/** Takes a refreshed thread. With `keepHistory`, older messages that were loaded stay on screen. */
export function mergeThreadHistory(
  shown: ThreadSnapshot | undefined,
  fresh: ThreadSnapshot,
  keepHistory = false,
): ThreadSnapshot {
  if (!shown || shown.threadId !== fresh.threadId || !keepHistory) return fresh;
  const messages = mergeMessagePages(shown.messages, fresh.messages);
  return { ...fresh, messages, olderCursor: shown.olderCursor };
}

export function prependThreadHistoryPage<S extends ThreadSnapshot | undefined>(
  snapshot: S,
  page: ThreadMessagePage,
): S {
  const hasOlder = snapshot?.olderCursor !== null && snapshot?.olderCursor !== undefined;
  if (!snapshot || !hasOlder || snapshot.threadId !== page.threadId) return snapshot;
  const messages = mergeMessagesById(page.messages, snapshot.messages);
  return { ...snapshot, messages, olderCursor: page.olderCursor };
}

export function mergeMessagePages(
  current: readonly ThreadMessage[],
  page: readonly ThreadMessage[],
): ThreadMessage[] {
  const { low = Number.NEGATIVE_INFINITY } = seqBounds(page);
  const older = current.filter((message) => (durableSeq(message) ?? low) < low);
  return mergeMessagesById(older, page);
}

export function mergeMessagesById(
  first: readonly ThreadMessage[],
  second: readonly ThreadMessage[],
): ThreadMessage[] {
  const byId = new Map<string, ThreadMessage>();
  for (const messages of [first, second]) {
    for (const message of messages) if (!byId.has(message.id)) byId.set(message.id, message);
  }
  return [...byId.values()];
}

/** Replaces a message in its place, or adds it in the server's order, above all that is unfinished. */
export function upsertMessageById(
  messages: readonly ThreadMessage[],
  message: ThreadMessage,
): ThreadMessage[] {
  if (messages.some(({ id }) => id === message.id)) {
    return messages.map((each) => (each.id === message.id ? message : each));
  }
  const { seq = Number.POSITIVE_INFINITY } = message;
  const last = messages.findLastIndex((each) => {
    const isStored = isDurableMessage(each);
    return isStored && (durableSeq(each) ?? Number.NEGATIVE_INFINITY) <= seq;
  });
  return [...messages.slice(0, last + 1), message, ...messages.slice(last + 1)];
}
