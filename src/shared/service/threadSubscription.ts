/**
 * Follows a thread's events for as long as its caller wants, across dropped and silent
 * connections and a local copy that is missing or out of date. No event is projected twice, and
 * none has its effects twice. The caller brings the stream, the copy and the effects.
 */
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import { abortableDelay } from "../request/abort";
import { isRetryableError, retryDelayMs } from "../request/retry";

/**
 * A stream that yields nothing for this long is given up and opened anew. Heartbeats count as
 * signs of life.
 */
export const IDLE_TIMEOUT_MS = 45_000;
const FIRST_WAIT_MS = 250;
/**
 * Waits run 250, 500, 1000, 2000, 4000 and then 5000 ms, until a stream yields something again.
 */
const LONGEST_WAIT_MS = 5_000;

interface Head {
  threadId: string;
  cursor: number;
}

export interface ThreadSubscription {
  signal: AbortSignal;
  /**
   * Asked once. If it fails or finds nothing, loadHead takes over, at once and then after growing
   * waits.
   */
  loadInitial(): Promise<Head | undefined>;
  loadHead(): Promise<Head | undefined>;
  /** The caller's copy of the thread. It is read at every decision and never kept. */
  currentSnapshot(): Head | undefined;
  /**
   * Must bring up to date what currentSnapshot returns; its own result is ignored. The background
   * recovery and the main loop may call it at the same time.
   */
  refresh(): Promise<unknown>;
  subscribe(cursor: number, signal: AbortSignal): Promise<AsyncIterable<ProductEvent>>;
  beforeEvent?(event: ProductEvent): void;
  applyEvent(event: ProductEvent): void;
  onEvent(event: ProductEvent, head: Head): void;
}

/**
 * A loop starts live or goes from snapshot to replay to live. Once live, it stays so.
 */
type Phase =
  /** The copy is missing or behind: events have their effects, and are not projected. */
  | { name: "snapshot" }
  /** The copy came back: what it holds already, and what had its effects, is passed over. */
  | { name: "replay"; projectionFloor: number; suppressEffectsThrough: number }
  | { name: "live" };

const STOPPED = Symbol("stopped");

/**
 * Resolves once the signal aborts or a failure can't be retried. Failures of loading, streaming
 * and refreshing are noted by the loop instead of being thrown to the caller.
 */
export async function runThreadSubscription(options: ThreadSubscription): Promise<void> {
  const loop = new SubscriptionLoop(options);
  const stop = () => loop.stop();
  options.signal.addEventListener("abort", stop, { once: true });
  // A signal that aborted before the listener was added won't fire again.
  if (options.signal.aborted) stop();
  try {
    await loop.run();
  } finally {
    options.signal.removeEventListener("abort", stop);
    // Waits for the background recovery, so that its loop doesn't outlive this call.
    await loop.end();
  }
}

class SubscriptionLoop {
  private head: Head = { threadId: "", cursor: -1 };
  private phase: Phase = { name: "live" };
  /**
   * Where the next stream starts. It goes back when a recovered copy lacks events that already
   * went by.
   */
  private streamCursor = -1;
  private effectsCursor = -1;
  /** Moves with each attempt and each recovery. Work of an older generation is abandoned. */
  private generation = 0;
  /**
   * Covers first the stream and then the refresh and wait of a round, so aborting it wakes
   * whichever is running.
   */
  private attempt = new AbortController();
  private recovery = new AbortController();
  private recovering: Promise<void> = Promise.resolve();
  private failure: unknown;
  private stopped = false;

  constructor(private readonly options: ThreadSubscription) {}

  stop() {
    this.stopped = true;
    this.attempt.abort();
    this.recovery.abort();
  }

  async end() {
    this.stop();
    await this.recovering;
  }

  async run() {
    const head = await this.loadHead();
    if (!head) return;
    this.head = head;
    this.streamCursor = head.cursor;
    this.effectsCursor = head.cursor;
    const copy = this.ownSnapshot();
    // The stream starts at the head without waiting for the copy. Effects begin after the head's
    // cursor, so earlier events have none.
    if (!copy || copy.cursor < head.cursor) {
      this.phase = { name: "snapshot" };
      this.recovering = this.recover();
    }
    await this.follow();
  }

  private async loadHead(): Promise<Head | undefined> {
    if (this.stopped) return undefined;
    const { signal } = this.attempt;
    const load = async (work: () => Promise<Head | undefined>) => {
      const head = await this.guarded(() => untilAborted(work(), signal));
      return head === STOPPED ? undefined : head;
    };
    let head = await load(() => this.options.loadInitial());
    if (!head && !this.stopped) head = await load(() => this.options.loadHead());
    for (let wait = FIRST_WAIT_MS; !head && !this.stopped; wait = longer(wait)) {
      if (!(await this.wait(wait, signal))) return undefined;
      head = await load(() => this.options.loadHead());
    }
    return this.stopped ? undefined : head;
  }

  /** Refreshes the copy in the background until it holds the thread. */
  private async recover() {
    const { signal } = this.recovery;
    // The loop ends when commitRecovery aborts this signal, whether the refresh here or the one in
    // follow brought the copy.
    for (let wait = FIRST_WAIT_MS; await this.wait(wait, signal); wait = longer(wait)) {
      await this.guarded(() => untilAborted(this.options.refresh(), signal));
      if (signal.aborted) return;
      this.commitRecovery();
    }
  }

  private async follow() {
    let wait = FIRST_WAIT_MS;
    while (!this.stopped) {
      this.attempt = new AbortController();
      this.generation += 1;
      const generation = this.generation;
      const heard = await this.guarded(() => this.readStream(generation, this.attempt));
      this.attempt.abort();
      if (heard?.anything) wait = FIRST_WAIT_MS;
      // A changed generation means that the copy came back meanwhile: reconnect at once from the
      // new cursor, without refresh or wait.
      if (this.stopped || generation !== this.generation) continue;

      this.attempt = new AbortController();
      await this.guarded(() => untilAborted(this.options.refresh(), this.attempt.signal));
      if (this.stopped) return;
      this.commitRecovery();
      if (generation !== this.generation) continue;
      await this.wait(wait, this.attempt.signal);
      if (generation === this.generation) wait = longer(wait);
    }
  }

  private async readStream(generation: number, attempt: AbortController) {
    const heard = { anything: false };
    const { signal } = attempt;
    const current = () => !this.stopped && !signal.aborted && generation === this.generation;
    const opening = this.options.subscribe(this.streamCursor, signal);
    const stream = await untilAborted(opening, signal);
    if (stream === STOPPED || !current()) return heard;
    const events = stream[Symbol.asyncIterator]();
    try {
      while (current()) {
        const item = await nextItem(events, signal);
        // Checked again after the await: a recovery may have moved the cursor, and an event of the
        // old stream would then be handled out of turn.
        if (item === STOPPED || item.done || !current()) break;
        heard.anything = true;
        if (item.value.type !== "heartbeat") this.handle(item.value);
      }
    } catch (error) {
      // Caught here and not in guarded, so that heard is still returned and an event before the
      // failure resets the wait.
      this.noteFailure(error);
    } finally {
      attempt.abort();
      // Not awaited, since a generator stuck in its own await would answer return() only after
      // that.
      events.return?.()?.catch(() => {});
    }
    return heard;
  }

  private handle(event: ProductEvent) {
    this.streamCursor = Math.max(this.streamCursor, event.seq);
    const phase = this.phase;
    const effects = phase.name !== "replay" || event.seq > phase.suppressEffectsThrough;
    if (effects) this.options.beforeEvent?.(event);

    const copy = this.options.currentSnapshot();
    if (phase.name === "replay" && copy?.threadId === this.head.threadId) {
      // Another refresh can carry the copy further during the replay; what it then holds must not
      // be projected again.
      phase.projectionFloor = Math.max(phase.projectionFloor, copy.cursor);
    }
    const known = phase.name === "replay" && event.seq <= phase.projectionFloor;
    if (phase.name !== "snapshot" && copy?.threadId === event.threadId && !known) {
      this.options.applyEvent(event);
    }
    if (effects) {
      this.options.onEvent(event, this.head);
      this.effectsCursor = Math.max(this.effectsCursor, event.seq);
    }
    // Both limits must be reached. With floor 6 and effects through 7, event 7 is projected
    // without effects, and live begins after it.
    if (
      phase.name === "replay" &&
      event.seq >= Math.max(phase.projectionFloor, phase.suppressEffectsThrough)
    ) {
      this.phase = { name: "live" };
    }
  }

  /**
   * Called from both refreshing loops. The first to find a copy wins, as the phase has then left
   * snapshot.
   */
  private commitRecovery() {
    const copy = this.ownSnapshot();
    if (this.stopped || this.phase.name !== "snapshot" || !copy) return;
    const { cursor } = copy;
    this.phase = {
      name: "replay",
      projectionFloor: cursor,
      suppressEffectsThrough: this.effectsCursor,
    };
    // Starts at the lower of the two. Copy at 6 and effects at 7: event 7 comes again to be
    // projected. Copy at 9 and effects at 7: events 8 and 9 come for their effects alone.
    this.streamCursor = Math.min(cursor, this.effectsCursor);
    this.generation += 1;
    this.attempt.abort();
    this.recovery.abort();
  }

  private ownSnapshot(): Head | undefined {
    const copy = this.options.currentSnapshot();
    return copy?.threadId === this.head.threadId ? copy : undefined;
  }

  private async guarded<T>(work: () => Promise<T>): Promise<T | undefined> {
    try {
      return await work();
    } catch (error) {
      this.noteFailure(error);
      return undefined;
    }
  }

  /** The failure that asks for the longest wait is remembered until the next wait. */
  private noteFailure(error: unknown) {
    if (retryDelayMs(error, 0) >= retryDelayMs(this.failure, 0)) this.failure = error;
    if (!isRetryableError(error)) this.stop();
  }

  /**
   * A noted failure may ask for another delay than base. It is cleared before the wait, so it
   * affects one wait, that of whichever loop gets here first.
   */
  private async wait(base: number, signal: AbortSignal): Promise<boolean> {
    const delay = retryDelayMs(this.failure, base);
    this.failure = undefined;
    await abortableDelay(delay, signal);
    return !this.stopped && !signal.aborted;
  }
}

const longer = (wait: number) => Math.min(wait * 2, LONGEST_WAIT_MS);

/**
 * Gives up waiting, not the work itself, which has to heed the signal on its own.
 */
async function untilAborted<T>(work: Promise<T>, signal: AbortSignal): Promise<T | typeof STOPPED> {
  if (signal.aborted) {
    // Nobody awaits this work any more; without a handler its failure would be an unhandled
    // rejection.
    work.catch(() => {});
    return STOPPED;
  }
  let stop = () => {};
  const aborted = new Promise<typeof STOPPED>((resolve) => {
    stop = () => resolve(STOPPED);
    signal.addEventListener("abort", stop);
  });
  try {
    return await Promise.race([work, aborted]);
  } finally {
    // One signal serves a whole stream, so listeners would otherwise pile up with its events.
    signal.removeEventListener("abort", stop);
  }
}

/**
 * Idle time ends like an abort, with STOPPED: readStream leaves the stream, and follow refreshes
 * and reconnects.
 */
async function nextItem<T>(events: AsyncIterator<T>, signal: AbortSignal) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const idle = new Promise<typeof STOPPED>((resolve) => {
    timer = setTimeout(() => resolve(STOPPED), IDLE_TIMEOUT_MS);
  });
  try {
    return await untilAborted(Promise.race([events.next(), idle]), signal);
  } finally {
    clearTimeout(timer);
  }
}
