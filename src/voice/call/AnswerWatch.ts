/**
 * Follows the chat while a call is on, and tells what the bot says in it. The network may go away
 * and come back meanwhile.
 */
import { rpc } from "@/client/rpc/rpc";
import { RpcError } from "@/client/rpc/rpcError";
import { captureApiRequestContext } from "@/client/server/requestContext";
import { followThread } from "@/client/thread/followThread";
import { audibleText } from "@/client/thread/messageText";
import { applyStreamedThreadEvent } from "@/client/thread/threadEvents";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ProductEvent, ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { t } from "@/i18n/translate";
import { isRunTerminalEvent, runFailureError } from "@/shared/live/liveMessages";
import { isRunWorking } from "@/shared/runs/runStatus";
import { answerableAskMessageIds } from "@/shared/thread/asks";
import { latestSpokenCallReply, repliesInCall } from "@/shared/voice/voiceChats";
import { type Heard, type QuestionMeant, questionMeantBy } from "./questionMeant";
import { type Waiting, waitingIn } from "./waiting";

export interface Answer {
  messageId: string;
  runId: string | undefined;
  text: string;
  /** False while the bot is still writing the answer. */
  isFinal: boolean;
}

/** What an `AnswerWatch` tells its `Call`. */
export interface AnswerListener {
  onAnswer: (answer: Answer) => void;
  /** Whenever another thing waits, or nothing more. */
  onWaiting: (waiting: Waiting) => void;
  /** With the failure, if any. Also when the run waits for the user and has said nothing new. */
  onRunEnded: (runId: string, error: string | null) => void;
  /** Somebody has stopped the run, here or on another device. */
  onRunStopped: (runId: string) => void;
  onCallEnded: (farewell: string) => void;
  /** The server will tell nothing more. */
  onLost: (failure: unknown) => void;
}

interface FollowedCall {
  botId: string;
  callId: string;
  spaceId: string | null;
}

const WAITS_FOR_USER = new Set<string>(["run.waiting_input", "computer.takeover.requested"]);

export class AnswerWatch {
  private snapshot: ThreadSnapshot | undefined;
  private waiting: Waiting = null;
  /** Messages that were told in full. */
  private readonly seen = new Set<string>();

  constructor(
    private readonly call: FollowedCall,
    private readonly listener: AnswerListener,
    private readonly signal: AbortSignal,
  ) {
    const { botId, spaceId } = call;
    void followThread({
      target: { botId },
      spaceId,
      place: { subscribed: false, cursor: null },
      signal,
      isWanted: () => !signal.aborted,
      read: () => this.read(),
      onEvent: (event) => this.take(event),
      onRefused: (failure) => listener.onLost(failure),
    });
  }

  /** The question that these words of the user are for. */
  questionMeantBy(text: string, heard: Heard | undefined): QuestionMeant | undefined {
    const { snapshot, call, seen } = this;
    const replies = repliesInCall(snapshot?.messages ?? [], call.callId);
    const told = replies.filter(({ id }) => seen.has(id));
    return snapshot && questionMeantBy(text, heard, snapshot, told);
  }

  private async read() {
    const { botId, spaceId } = this.call;
    const requestContext = await captureApiRequestContext(spaceId);
    const snapshot = await rpc("threads/get", { botId }, { signal: this.signal, requestContext });
    this.show(snapshot);
    // Without a network at first, the user may have been answered by now.
    const reply = this.replyOf(undefined, snapshot);
    if (reply) this.tell(reply, snapshot);
    return snapshot;
  }

  private take(event: ProductEvent) {
    const isOfBot = event.botId === this.call.botId;
    if (isOfBot && event.type === "bot.deleted") return this.lose(t("This bot was deleted"));
    if (isOfBot && event.type === "bot.archived") return this.lose(t("This bot was archived"));
    const { callId, farewell } = event.payload ?? {};
    if (event.type === "thread.call.ended") {
      if (callId === this.call.callId) {
        this.listener.onCallEnded(typeof farewell === "string" ? farewell : "");
      }
      return;
    }
    const snapshot = applyStreamedThreadEvent(this.snapshot, event);
    if (snapshot) this.show(snapshot);
    // Another run may be writing at the same time, and its words would hide those of this one.
    const reply = snapshot && this.replyOf(event.runId, snapshot);
    if (event.type === "run.cancelled" && event.runId) {
      if (reply) this.seen.add(reply.id);
      this.listener.onRunStopped(event.runId);
    }
    const isTold = reply && !this.seen.has(reply.id) && this.tell(reply, snapshot);
    const isOver = isRunTerminalEvent(event) || (!isTold && WAITS_FOR_USER.has(event.type));
    if (event.runId && isOver) this.listener.onRunEnded(event.runId, runFailureError(event));
  }

  private lose(reason: string) {
    this.listener.onLost(new RpcError(reason, 404, undefined, undefined));
  }

  /** A run may ask several things at once. Each question has its answer before the next is told. */
  private replyOf(run: string | undefined, snapshot: ThreadSnapshot): ThreadMessage | undefined {
    const { callId } = this.call;
    const latest = latestSpokenCallReply(snapshot.messages, callId, run);
    const open = answerableAskMessageIds(snapshot);
    const isFirst = ({ id, runId }: ThreadMessage) => open.has(id) && runId === latest?.runId;
    return repliesInCall(snapshot.messages, callId).find(isFirst) ?? latest;
  }

  private show(snapshot: ThreadSnapshot) {
    this.snapshot = snapshot;
    const waiting = waitingIn(snapshot, this.call.callId);
    if (waiting === this.waiting) return;
    this.waiting = waiting;
    this.listener.onWaiting(waiting);
  }

  /** False when there is nothing to tell yet. */
  private tell(reply: ThreadMessage, { run, activeRuns = [] }: ThreadSnapshot): boolean {
    const { id: messageId, runId, blocks } = reply;
    const text = audibleText(reply);
    if (!text) return false;
    // A run that waits for the user has said what it had to say, say a question.
    const own = runId ? [run, ...activeRuns].find((each) => each?.id === runId) : run;
    const isWorking = isRunWorking(own?.status);
    if (isWorking && !blocks.every(isPlainLiveBlock)) return false;
    if (!isWorking) this.seen.add(messageId);
    this.listener.onAnswer({ messageId, runId, text, isFinal: !isWorking });
    return true;
  }
}

/** Text that is spoken while it grows. Cards and the steps of a run are not finished before it is. */
const isPlainLiveBlock = (block: MessageBlock) =>
  block.kind === "text" || (block.kind === "progress" && block.activity !== true);
