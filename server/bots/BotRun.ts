/**
 * One run of a scripted bot. It streams as a real run does: started, text in small pieces, tool
 * calls, finished messages, and one end. A run that waits for the user goes on with the answer.
 */
import { setImmediate as turn, setTimeout as wait } from "node:timers/promises";
import {
  TAKEOVER_COMPUTER_PENDING_STATE,
  takeoverComputerSettledState,
} from "@/shared/live/agentCards";
import { scrubModelNames } from "@/shared/service/modelNames";
import { isHosted } from "../hosted";
import { isClosed } from "../world/calls";
import { type AskFate, type Block, type Message, newId, now, type Run } from "../world/records";
import type { Thread } from "../world/Thread";

/** Milliseconds between two pieces of text. Tests that look at results set it to 0. */
const PACE_MS = Number(process.env.BOT_PACE_MS ?? 25);

export class RunStopped extends Error {}

type Question = Extract<Block, { kind: "ask" }>;

interface Work {
  thread: Thread;
  botId: string;
  userId: string;
  trigger: Run["trigger"];
  routineId?: string;
  /** The voice call in which the bot was asked. */
  callId?: string | undefined;
}

export class BotRun {
  readonly record: Run;
  lastWords = "";
  /** The answer that is being written. */
  private written = "";
  private answered: ((answer: string) => void) | undefined;

  constructor(private readonly work: Work) {
    this.record = {
      id: newId(),
      userId: work.userId,
      botId: work.botId,
      threadId: work.thread.id,
      taskId: newId(),
      status: "queued",
      trigger: work.trigger,
      routineId: work.routineId ?? null,
      modelProvider: null,
      modelId: null,
      error: null,
      startedAt: null,
      completedAt: null,
      createdAt: now(),
    };
    work.thread.runs.push(this.record);
    work.thread.playing.push(this);
  }

  get active() {
    return !["completed", "failed", "cancelled"].includes(this.record.status);
  }

  async play(script: (run: BotRun) => Promise<unknown>) {
    this.record.status = "running";
    this.record.startedAt = now();
    this.publish("run.started", { trigger: this.work.trigger });
    try {
      await script(this);
      this.end("completed");
    } catch (error) {
      if (error instanceof RunStopped) return;
      const reason = error instanceof Error ? error.message : String(error);
      this.end("failed", isHosted ? scrubModelNames(reason) : reason);
    }
  }

  answersWith({ provider, modelId }: { provider: string; modelId: string }) {
    Object.assign(this.record, { modelProvider: provider, modelId });
  }

  /** What the bot has written by then stays in the chat. */
  stop() {
    if (!this.active) return;
    const text = this.written.trim();
    if (text) this.post([{ kind: "text", text }]);
    this.end("cancelled");
    this.answered?.("");
  }

  /** Streams a text word by word, then stores it as a message, with what stood above and is below. */
  async say(text: string, below: Block[] = [], above: Block[] = []): Promise<Message> {
    let due = Date.now();
    for (const piece of text.split(/(?<=\s)/)) {
      due += PACE_MS;
      await this.pause(due - Date.now());
      // The first words take the place of what the bot was said to be doing.
      const words = this.written ? { delta: piece } : { text: piece, reset: true };
      this.publish("thread.progress", words);
      this.written += piece;
    }
    this.written = "";
    this.lastWords = text;
    return this.post([...above, { kind: "text", text }, ...below]);
  }

  /** Shows what the bot is doing, as text that its reply will replace. */
  activity(text: string) {
    this.publish("thread.progress", { text, activity: true });
  }

  async useTool(name: string, times = 1) {
    for (let time = 0; time < times; time += 1) {
      await this.pause(PACE_MS * 8);
      this.publish("agent.tool.called", { name });
      await this.pause(PACE_MS * 8);
      this.publish("agent.tool.completed", { name });
    }
  }

  post(blocks: Block[], replyToMessageId?: string): Message {
    const { botId, callId, thread } = this.work;
    const isOnCall = callId && !isClosed(thread, callId);
    const author = { botId, runId: this.record.id, ...(isOnCall && { callId }) };
    const reply = replyToMessageId && { replyToMessageId };
    return this.work.thread.add({ role: "bot", blocks, ...author, ...reply });
  }

  /** Posts a question and waits for its answer. */
  async ask(block: Question): Promise<string> {
    const [answer = ""] = await this.askAll([block]);
    return answer;
  }

  /** Several at once, which may be answered one after the other. */
  async askAll(blocks: readonly Question[]): Promise<string[]> {
    for (const block of blocks) this.post([{ ...block, status: "pending" }]);
    this.record.status = "waiting_input";
    this.publish("run.waiting_input", { userId: this.work.userId });
    const answers: string[] = [];
    while (answers.length < blocks.length) answers.push(await this.hear());
    this.goOn();
    return answers;
  }

  /** Needs the user at the screen, and waits until `handBack` says how that went. */
  async handOver(text: string): Promise<string> {
    const state = TAKEOVER_COMPUTER_PENDING_STATE;
    const { id } = this.post([{ kind: "computer", state, text }]);
    this.record.status = "waiting_takeover";
    this.publish("computer.takeover.requested", {});
    const outcome = (await this.hear()) || "skipped";
    this.work.thread.update(id, (message) => ({
      ...message,
      blocks: message.blocks.map((block) =>
        block.kind === "computer"
          ? { ...block, state: takeoverComputerSettledState(outcome) }
          : block,
      ),
    }));
    this.publish("computer.takeover.released", { outcome });
    this.goOn();
    return outcome;
  }

  handBack = (outcome: string) => this.answered?.(outcome);

  /** The user's next answer. A run that is stopped meanwhile hears nothing. */
  private async hear(): Promise<string> {
    const answer = await new Promise<string>((resolve) => {
      this.answered = resolve;
    });
    this.answered = undefined;
    return answer;
  }

  private goOn() {
    this.checkActive();
    this.record.status = "running";
    this.publish("run.started", { trigger: "resume" });
  }

  answer(messageId: string, answer: string, fate: AskFate = {}) {
    this.work.thread.update(messageId, (message) => ({
      ...message,
      blocks: message.blocks.map((block) => {
        if (block.kind !== "ask") return block;
        const given = block.input === "secret" || !answer ? {} : { answer };
        return { ...block, status: "answered" as const, ...given, ...fate };
      }),
    }));
    this.answered?.(answer);
  }

  publish(type: Parameters<Thread["publish"]>[0], payload: Record<string, unknown>) {
    this.work.thread.publish(type, payload, { botId: this.work.botId, runId: this.record.id });
  }

  /** Whoever is late goes on at once: no answer takes longer on a busy machine. */
  async pause(ms: number) {
    await (ms > 0 ? wait(ms) : turn());
    this.checkActive();
  }

  private checkActive() {
    if (!this.active) throw new RunStopped();
  }

  private end(status: "completed" | "failed" | "cancelled", error: string | null = null) {
    const { thread } = this.work;
    Object.assign(this.record, { status, error, completedAt: now() });
    thread.playing = thread.playing.filter((run) => run !== this);
    this.publish(`run.${status}`, error === null ? {} : { error });
  }
}
