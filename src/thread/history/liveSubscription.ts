/**
 * Follows the open chat live: the copy on this device at once, then the server's, then every event
 * after it, across dropped connections, for as long as the chat is open in the foreground.
 */
import { type RefObject, useEffect, useEffectEvent, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import { rememberSession } from "@/client/server/place";
import { followThread, type ThreadPlace } from "@/client/thread/followThread";
import { applyStreamedThreadEvent } from "@/client/thread/threadEvents";
import { type ThreadTarget, threadTargetOf } from "@/client/thread/threadTarget";
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import type { ThreadIds } from "@/messages/types";
import { isRunTerminalEvent } from "@/shared/live/liveMessages";
import { createRefreshCoalescer } from "@/shared/live/refreshCoalescer";
import type { ThreadHistory } from "../types";
import { isHistoryWidened, leavePinnedPage } from "./historySlots";
import { showSavedCopy } from "./savedCopy";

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

export function useThreadLiveSubscription({
  foreground,
  sessionEpoch,
  ...chat
}: LiveChat & { foreground: boolean; sessionEpoch: number }): ThreadPlace {
  const [live] = useState<ThreadPlace>(() => ({ subscribed: false, cursor: null }));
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

class LiveRun {
  private readonly abort = new AbortController();
  private readonly isSameSession = rememberSession();
  private readonly refreshes = createRefreshCoalescer(() => this.catchUp());
  private opensAtMessage: boolean;

  constructor(
    private readonly chat: LiveChat,
    private readonly target: ThreadTarget,
    private readonly live: ThreadPlace,
  ) {
    // Whatever was asked before can no longer change the screen.
    chat.history.slots.historyEpoch += 1;
    this.opensAtMessage = Boolean(chat.messageId);
  }

  stop() {
    this.refreshes.dispose();
    this.abort.abort();
    this.live.subscribed = false;
  }

  private get isWanted(): boolean {
    return !this.abort.signal.aborted && this.isSameSession();
  }

  async follow() {
    const { chat, target, live, abort } = this;
    const { signal } = abort;
    showSavedCopy(chat, () => !signal.aborted).catch(() => {});
    if (chat.readOnly) return void this.read().catch(() => {});
    if (live.cursor !== null) this.refreshSoon();
    await followThread({
      target,
      place: live,
      signal,
      isWanted: () => this.isWanted,
      read: () => this.read(),
      onEvent: (event) => this.receive(event),
      catchUp: () => this.catchUp(),
    });
  }

  private async read() {
    // A chat that opens at a message is drawn by the jump, and only its cursor is needed here.
    const isJump = this.opensAtMessage;
    this.opensAtMessage = false;
    try {
      return await (isJump ? rpc("threads/get", this.target) : this.chat.refresh());
    } catch (error) {
      if (!this.abort.signal.aborted) this.chat.setError(errorText(error));
      throw error;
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
    const { chat } = this;
    const { slots, commitSnap } = chat.history;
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
