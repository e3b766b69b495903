/** What a visit to a chat counts as read, and the order in which the server hears of it. */
import { isDurableMessage } from "../live/liveMessages";
import { inTime } from "../request/abort";

export interface ReadBoundary {
  /** The visit in which it was recorded. */
  visit: number;
  /** Messages after this one were unread when the visit began. */
  seq: number | null;
}

/** The first boundary of a visit stays, so that later read marks never move the divider. */
export function settleReadBoundary(
  current: ReadBoundary | undefined,
  visit: number,
  candidate: ReadBoundary,
): ReadBoundary | undefined {
  return candidate.visit !== visit || current?.visit === visit ? current : candidate;
}

export const canMarkMessageUnread = isDurableMessage;

interface ScrollState {
  detached: boolean;
  unread: boolean;
}

export function reconcileThreadScrollState<S extends ScrollState>(previous: S, next: S): S {
  const same = previous.detached === next.detached && previous.unread === next.unread;
  return same ? previous : next;
}

const RELEASE_MS = 10_000;

type Enqueue = <T>(task: () => Promise<T>) => Promise<T>;

/** Runs tasks one after the other. One that hangs holds up the next for `releaseMs` at most. */
export function createSerialQueue(releaseMs = RELEASE_MS): Enqueue {
  let tail: Promise<unknown> = Promise.resolve();
  return (task) => {
    const started = tail.then(() => ({ work: task() }));
    tail = started.then(({ work }) => inTime(releaseMs, work)).catch(() => {});
    return started.then(({ work }) => work);
  };
}

/** A queue for each chat. Chats never wait for one another. */
export function createChatQueues(releaseMs = RELEASE_MS) {
  const queues = new Map<string, Enqueue>();
  return <T>(chat: string, task: () => Promise<T>): Promise<T> => {
    const enqueue = queues.get(chat) ?? createSerialQueue(releaseMs);
    queues.set(chat, enqueue);
    return enqueue(task);
  };
}
