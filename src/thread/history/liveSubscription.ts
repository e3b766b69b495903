/**
 * Follows the open chat live: the copy on this device at once, then the server's, then every event
 * after it, across dropped connections, for as long as the chat is open in the foreground.
 */
import { type RefObject, useEffect, useEffectEvent, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import { rememberSession } from "@/client/server/place";
import { subscribeThread } from "@/client/thread/subscribeThread";
import { applyStreamedThreadEvent } from "@/client/thread/threadEvents";
import { type ThreadTarget, threadTargetOf } from "@/client/thread/threadTarget";
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import type { ThreadIds } from "@/messages/types";
import { isRunTerminalEvent } from "@/shared/live/liveMessages";
import { createRefreshCoalescer } from "@/shared/live/refreshCoalescer";
import { abortableDelay } from "@/shared/request/abort";
import { isRetryableError, retryDelayMs } from "@/shared/request/retry";
import type { ThreadHistory } from "../types";
import { isHistoryWidened, leavePinnedPage } from "./historySlots";
import { showSavedCopy } from "./savedCopy";

const FIRST_WAIT_MS = 250;
const LONGEST_WAIT_MS = 5_000;
/** A server that refuses may change its mind, but nobody waits for that at every moment. */
const LONGEST_REFUSED_WAIT_MS = 30_000;

export interface LiveChat extends ThreadIds {
  messageId?: string | undefined;
  readOnly: boolean;
  history: Pick<ThreadHistory, "slots" | "commitSnap" | "setShowingSaved">;
  refresh: () => Promise<ThreadSnapshot | null>;
  setError: (error: string) => void;
  hearOfRun: (event: ProductEvent) => void;
  readVisibleTarget: RefObject<string | null>;
  markReadIfVisible: () => void;
}

/** What outlives a single run, so that the next one goes on where the last one ended. */
export interface LiveState {
  /** Whether a stream is open. */
  subscribed: boolean;
  /** The highest event applied, or null before the first answer. */
  cursor: number | null;
  /** The event applied last. */
  eventId?: string;
  /** The number of the latest run. */
  run: number;
}

export function useThreadLiveSubscription({
  foreground,
  sessionEpoch,
  ...chat
}: LiveChat & { foreground: boolean; sessionEpoch: number }): LiveState {
  const [live] = useState<LiveState>(() => ({ subscribed: false, cursor: null, run: 0 }));
  const { readOnly } = chat;
  const follow = useEffectEvent(() => {
    const target = threadTargetOf(chat);
    if (!target) return;
    const run = new LiveRun(chat, target, live);
    void run.follow();
    return () => run.stop();
  });
  // Must come first: a run that begins with a cursor goes on from there.
  useEffect(() => {
    live.cursor = null;
  }, [live, sessionEpoch]);
  useEffect(() => (foreground ? follow() : undefined), [foreground, readOnly, sessionEpoch]);
  return live;
}

/** A failure as a value. None counts as one that is worth another try. */
const failureOf = (work: Promise<unknown>): Promise<unknown> =>
  work.then(
    () => undefined,
    (error: unknown) => error,
  );

class LiveRun {
  private readonly abort = new AbortController();
  private readonly isSameSession = rememberSession();
  private readonly number: number;
  private readonly refreshes = createRefreshCoalescer(() => this.catchUp());
  private wait = FIRST_WAIT_MS;
  private opensAtMessage: boolean;

  constructor(
    private readonly chat: LiveChat,
    private readonly target: ThreadTarget,
    private readonly live: LiveState,
  ) {
    // Whatever was asked before can no longer change the screen.
    chat.history.slots.historyEpoch += 1;
    live.run += 1;
    live.subscribed = false;
    this.number = live.run;
    this.opensAtMessage = Boolean(chat.messageId);
  }

  stop() {
    this.refreshes.dispose();
    this.abort.abort();
  }

  private get isWanted(): boolean {
    return !this.abort.signal.aborted && this.isSameSession();
  }

  async follow() {
    const { chat, live } = this;
    showSavedCopy(chat, () => !this.abort.signal.aborted).catch(() => {});
    if (live.cursor !== null && !chat.readOnly) this.refreshSoon();

    while (this.isWanted) {
      const begins = live.cursor === null;
      const failure = await failureOf(begins ? this.begin() : this.listen());
      if (chat.readOnly) return;
      if (begins && live.cursor !== null) continue;
      if (!this.isWanted) return;
      const behind = begins ? undefined : await failureOf(this.catchUp());
      if (!this.isWanted) return;
      const delay = Math.max(retryDelayMs(failure, this.wait), retryDelayMs(behind, this.wait));
      await abortableDelay(delay, this.abort.signal);
      const isRefused = !isRetryableError(failure) || !isRetryableError(behind);
      this.wait = Math.min(this.wait * 2, isRefused ? LONGEST_REFUSED_WAIT_MS : LONGEST_WAIT_MS);
    }
  }

  /**
   * Without a cursor there is nothing to listen from: a stream from the very first event on would
   * play old events again over a chat that holds their results.
   */
  private async begin() {
    // A chat that opens at a message is drawn by the jump, and only its cursor is needed here.
    const isJump = this.opensAtMessage;
    this.opensAtMessage = false;
    try {
      const head = await (isJump ? rpc("threads/get", this.target) : this.chat.refresh());
      if (!this.abort.signal.aborted) this.live.cursor = head?.cursor ?? null;
    } catch (error) {
      if (!this.abort.signal.aborted) this.chat.setError(errorText(error));
      throw error;
    }
  }

  private async listen() {
    const { live, target } = this;
    live.subscribed = true;
    try {
      const cursor = live.cursor ?? -1;
      await subscribeThread(target, cursor, (event) => this.receive(event), this.abort.signal);
    } finally {
      if (live.run === this.number) live.subscribed = false;
    }
  }

  /** Leaves a reader alone who is far back: there the answer would take their messages away. */
  private async catchUp() {
    if (this.isWanted && !isHistoryWidened(this.chat.history.slots)) await this.chat.refresh();
  }

  private refreshSoon() {
    this.refreshes.invalidate().catch(() => {});
  }

  private receive(event: ProductEvent) {
    if (!this.isWanted || this.isRepeated(event)) return;
    const { chat, live } = this;
    const { slots, commitSnap } = chat.history;
    this.wait = FIRST_WAIT_MS;
    live.eventId = event.id;
    live.cursor = Math.max(live.cursor ?? -1, event.seq ?? -1);
    if (event.type === "thread.cleared") {
      slots.expandedHistoryThread = null;
      leavePinnedPage(slots);
      slots.historyEpoch += 1;
    }
    const next = applyStreamedThreadEvent(slots.snap, event);
    if (next !== slots.snap) commitSnap(next, event.type === "thread.progress");
    if (event.type.startsWith("run.")) chat.hearOfRun(event);
    this.react(event);
  }

  /** A word that is added twice would stay in the text. */
  private isRepeated({ seq = Number.POSITIVE_INFINITY, id }: ProductEvent): boolean {
    const { cursor, eventId } = this.live;
    return seq < (cursor ?? -1) || (seq === cursor && id === eventId);
  }

  private react(event: ProductEvent) {
    const { chat } = this;
    const ended = isRunTerminalEvent(event);
    if (event.type === "thread.message.created" && event.payload?.role === "bot") {
      chat.readVisibleTarget.current = null;
      chat.markReadIfVisible();
    }
    // The snapshot also holds the name and the members of a group.
    const isOutdated = event.type === "run.waiting_input" || event.type === "group.updated";
    if (ended || isOutdated) this.refreshSoon();
  }
}
