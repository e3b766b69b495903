/**
 * One conversation: its messages, the events that led to them, and who is listening.
 * Messages and events share one sequence, so an event that creates a message has its `seq`.
 */
import { userVisibleMessages } from "@/shared/thread/peerReplies";
import { type AskFate, type Message, newId, now, type Run, type ThreadEvent } from "./records";

const HEARTBEAT_MS = 15_000;
const PAGE_SIZE = 50;

type EventType = ThreadEvent["type"];
type Payload = ThreadEvent["payload"];
type NewMessage = Pick<Message, "role" | "blocks"> & Partial<Message>;

interface Playing {
  readonly record: Run;
  stop(): void;
  answer(messageId: string, answer: string, fate?: AskFate): void;
}

export class Thread {
  readonly id = newId();
  messages: Message[] = [];
  runs: Run[] = [];
  /** The scripts at work here. */
  playing: Playing[] = [];
  /** The last message that the user has seen, or -1. */
  readThrough = -1;
  private events: ThreadEvent[] = [];
  private lastSeq = -1;
  private readonly listeners = new Set<() => void>();

  constructor(
    private readonly spaceId: string,
    private readonly ownerId: string,
  ) {}

  get cursor() {
    return this.lastSeq;
  }

  get unread() {
    return this.messages.some(({ seq, role }) => role === "bot" && seq > this.readThrough);
  }

  /** The error that the chat still shows: nobody has said anything since. */
  get lastFailure(): Run | undefined {
    const run = this.runs.at(-1);
    return run?.status === "failed" ? run : undefined;
  }

  add(message: NewMessage): Message {
    const { createdAt = now(), id = newId(), ...rest } = message;
    const added: Message = { ...rest, id, threadId: this.id, seq: this.lastSeq + 1, createdAt };
    this.messages.push(added);
    this.publish("thread.message.created", messagePayload(added), added);
    return added;
  }

  update(id: string, change: (message: Message) => Message) {
    const at = this.messages.findIndex((message) => message.id === id);
    const before = this.messages[at];
    if (!before) return;
    const after = change(before);
    this.messages[at] = after;
    this.publish("thread.message.updated", messagePayload(after), after);
  }

  stop() {
    for (const run of this.playing) run.stop();
  }

  clear() {
    this.stop();
    this.messages = [];
    this.publish("thread.cleared", {});
  }

  publish(type: EventType, payload: Payload, about: Partial<ThreadEvent> = {}) {
    this.lastSeq += 1;
    this.events.push({
      id: newId(),
      spaceId: this.spaceId,
      threadId: this.id,
      botId: about.botId ?? this.ownerId,
      seq: this.lastSeq,
      type,
      ...(about.runId && { runId: about.runId }),
      createdAt: about.createdAt ?? now(),
      payload,
    });
    for (const listener of this.listeners) listener();
  }

  /** What the bots wrote for each other is left out unless somebody asks for it. */
  page(before = Number.POSITIVE_INFINITY, withPeers = false) {
    const older = this.messages.filter(({ seq }) => seq < before);
    const wanted = withPeers
      ? older
      : userVisibleMessages(older, { includeDelegatedReplyText: false });
    return this.window(wanted.slice(-PAGE_SIZE));
  }

  /** The messages on both sides of one of them. */
  around(at: number) {
    const start = Math.max(0, at - PAGE_SIZE / 2);
    const page = this.window(this.messages.slice(start, start + PAGE_SIZE));
    const last = page.messages.at(-1);
    return last ? { ...page, coveredThroughSeq: last.seq } : page;
  }

  private window(messages: Message[]) {
    const first = messages[0];
    const olderCursor = first && first !== this.messages[0] ? first.seq : null;
    return { threadId: this.id, messages, olderCursor };
  }

  /** Every event after `cursor`, then each new one, with a heartbeat where nothing happens. */
  async *follow(cursor: number, signal?: AbortSignal): AsyncGenerator<ThreadEvent> {
    let next = this.events.findIndex(({ seq }) => seq > cursor);
    if (next < 0) next = this.events.length;
    for (const run of this.playing) {
      const text = this.writtenBy(run.record.id, next);
      if (text) yield this.wholeText(run.record, text, cursor);
    }
    while (!signal?.aborted) {
      const event = this.events[next];
      if (event) {
        next += 1;
        yield event;
      } else if (!(await this.somethingNew(signal))) {
        yield this.heartbeat();
      }
    }
  }

  /** What a run had written of its answer before an event. */
  private writtenBy(runId: string, before: number): string {
    let text = "";
    for (const event of this.events.slice(0, before)) {
      if (event.runId !== runId) continue;
      const { delta, text: whole, activity } = event.payload;
      if (event.type === "thread.message.created") text = "";
      if (event.type !== "thread.progress" || activity) continue;
      text = typeof delta === "string" ? text + delta : String(whole ?? "");
    }
    return text;
  }

  /** Whoever joins in the middle of an answer hears its beginning first. */
  private wholeText(run: Run, text: string, cursor: number): ThreadEvent {
    const { id: runId, botId } = run;
    const payload = { text, reset: true };
    const seq = Math.max(0, cursor);
    return { ...this.heartbeat(), type: "thread.progress", botId, runId, payload, seq };
  }

  private somethingNew(signal?: AbortSignal): Promise<boolean> {
    return new Promise((resolve) => {
      const settle = (happened: boolean) => {
        clearTimeout(timer);
        this.listeners.delete(wake);
        signal?.removeEventListener("abort", wake);
        resolve(happened);
      };
      const wake = () => settle(true);
      const timer = setTimeout(() => settle(false), HEARTBEAT_MS);
      this.listeners.add(wake);
      signal?.addEventListener("abort", wake);
    });
  }

  private heartbeat(): ThreadEvent {
    return {
      id: newId(),
      spaceId: this.spaceId,
      threadId: this.id,
      botId: this.ownerId,
      seq: Math.max(0, this.lastSeq),
      type: "heartbeat",
      createdAt: now(),
      payload: {},
    };
  }
}

function messagePayload({ id, threadId, createdAt, runId, ...rest }: Message): Payload {
  return { messageId: id, ...rest };
}
