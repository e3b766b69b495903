/**
 * Follows a chat live, for the screen and for calls: reads it, then hears every event after that, and
 * begins again whenever the stream ends.
 */
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { abortableDelay } from "@/shared/request/abort";
import { isRetryableError, retryDelayMs } from "@/shared/request/retry";
import { subscribeThread } from "./subscribeThread";
import type { ThreadTarget } from "./threadTarget";

const FIRST_WAIT_MS = 250;
const LONGEST_WAIT_MS = 5_000;
/** A server that refuses may change its mind, but nobody waits for that at every moment. */
const LONGEST_REFUSED_WAIT_MS = 30_000;

/** How far somebody has followed a chat. Whoever goes on later gives it again. */
export interface ThreadPlace {
  /** Whether a stream is open. */
  subscribed: boolean;
  /** The highest event heard, or null before the chat was read. */
  cursor: number | null;
  /** The event heard last. */
  eventId?: string;
}

interface Follower {
  target: ThreadTarget;
  spaceId?: string | null;
  place: ThreadPlace;
  signal: AbortSignal;
  isWanted: () => boolean;
  /** Reads the chat at first: a stream from the very first event on would play old ones again. */
  read: () => Promise<Pick<ThreadSnapshot, "cursor"> | null>;
  onEvent: (event: ProductEvent) => void;
  /** Reads what a stream may have missed that has ended. */
  catchUp?: () => Promise<unknown>;
  /** The server refuses. It is asked again, unless somebody wants to know of that. */
  onRefused?: (failure: unknown) => void;
}

/** The failure as a value. Work that ends well gives undefined, and is begun again as well. */
const failureOf = (work: Promise<unknown> | undefined): Promise<unknown> =>
  Promise.resolve(work).then(
    () => undefined,
    (error: unknown) => error,
  );

export async function followThread(follower: Follower): Promise<void> {
  const { target, spaceId, place, signal, isWanted, onRefused } = follower;
  let wait = FIRST_WAIT_MS;
  const begin = async () => {
    const chat = await follower.read();
    if (!signal.aborted) place.cursor = chat?.cursor ?? null;
  };
  const hear = (event: ProductEvent) => {
    if (!isWanted() || isRepeated(event, place)) return;
    wait = FIRST_WAIT_MS;
    place.eventId = event.id;
    place.cursor = Math.max(place.cursor ?? -1, event.seq ?? -1);
    follower.onEvent(event);
  };
  const listen = async () => {
    place.subscribed = true;
    try {
      await subscribeThread(target, place.cursor ?? -1, hear, signal, spaceId);
    } finally {
      // By then another stream may be open.
      if (!signal.aborted) place.subscribed = false;
    }
  };
  while (isWanted()) {
    const begins = place.cursor === null;
    const failure = await failureOf(begins ? begin() : listen());
    if (begins && place.cursor !== null) continue;
    if (!isWanted()) return;
    const behind = begins ? undefined : await failureOf(follower.catchUp?.());
    if (!isWanted()) return;
    const isRefused = !isRetryableError(failure) || !isRetryableError(behind);
    if (isRefused && onRefused) return onRefused(failure);
    await abortableDelay(Math.max(retryDelayMs(failure, wait), retryDelayMs(behind, wait)), signal);
    wait = Math.min(wait * 2, isRefused ? LONGEST_REFUSED_WAIT_MS : LONGEST_WAIT_MS);
  }
}

/** A word that is added twice would stay in the text. */
function isRepeated({ seq = Number.POSITIVE_INFINITY, id }: ProductEvent, place: ThreadPlace) {
  const { cursor, eventId } = place;
  return seq < (cursor ?? -1) || (seq === cursor && id === eventId);
}
