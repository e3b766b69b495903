/**
 * An answer that is being written changes its own row, and nothing else of the chat. So its words
 * go to that row alone, and the screen around it isn't drawn anew for each of them.
 */
import { useStore } from "@/client/screen/useStore";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { liveMessageComposing } from "@/shared/live/liveBlocks";
import { isStreamingMessageId } from "@/shared/live/liveMessages";
import { createStore, type Store } from "@/shared/state/store";

/** The answers that are being written, as they are now. */
export type GrowingMessages = readonly ThreadMessage[];

export const growingMessages = (snapshot: ThreadSnapshot | null): GrowingMessages =>
  snapshot?.messages.filter(({ id }) => isStreamingMessageId(id)) ?? [];

/** Whether nothing has changed but the words of answers that had begun before. */
export function onlyGrows(before: ThreadSnapshot | null, next: ThreadSnapshot | null): boolean {
  if (!before || !next || before.messages.length !== next.messages.length) return false;
  return (
    isSameBut(["messages", "cursor"], before, next) &&
    next.messages.every((message, at) => {
      const shown = before.messages[at];
      return message === shown || (shown !== undefined && isGrown(shown, message));
    })
  );
}

const isGrown = (before: ThreadMessage, next: ThreadMessage) =>
  isStreamingMessageId(next.id) &&
  isSameBut(["blocks"], before, next) &&
  before.blocks.length === next.blocks.length &&
  before.blocks.slice(0, -1).every((block, at) => block === next.blocks[at]) &&
  liveMessageComposing(before.blocks) &&
  liveMessageComposing(next.blocks);

function isSameBut<T extends object>(fields: readonly (keyof T)[], before: T, next: T): boolean {
  const names = new Set([...Object.keys(before), ...Object.keys(next)]) as Set<keyof T>;
  return [...names].every((name) => before[name] === next[name] || fields.includes(name));
}

const NOTHING_GROWS = createStore<GrowingMessages>([]);

/** Messages with the words that have come since the chat was drawn. */
export const withGrowth = (
  messages: readonly ThreadMessage[],
  growing: GrowingMessages,
): ThreadMessage[] =>
  messages.map((message) => growing.find(({ id }) => id === message.id) ?? message);

export function useGrown(
  growing: Store<GrowingMessages>,
  messages: readonly ThreadMessage[],
): ThreadMessage[] {
  const mayGrow = messages.some(({ id }) => isStreamingMessageId(id));
  return withGrowth(messages, useStore(mayGrow ? growing : NOTHING_GROWS));
}
