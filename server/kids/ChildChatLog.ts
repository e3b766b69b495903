/** A child's chat with the tutor, as each of its sessions shows it, and what its parent reads of it. */
import type { ActivityItem } from "@/contract/kids/learning";
import type { ProcedureReply } from "@/contract/procedures/types";
import { mayTellOfHarm } from "@/shared/kids/callForHelp";
import {
  type ChildSessionStart,
  type Confidences,
  isOneTalk,
  isShownIn,
  mayParentRead,
} from "@/shared/kids/parentView";
import { newId, type Run } from "../world/records";
import { later } from "./clock";

type Snapshot = ProcedureReply<"kids/chat/get">;
type Message = Snapshot["messages"][number];
export type ChildBlock = Message["blocks"][number];

export interface LoggedMessage extends Message {
  sessionId: string;
  /** Of the day's time, such as that of "2026-03-01". */
  use?: { day: string; seconds: number };
  /** What the parent's page has of it, once the tutor has answered. */
  activity?: ActivityItem;
  /** The child's message that a reply answers, with which it shows. */
  asked?: LoggedMessage;
}

const PAGE = 50;

export const textOf = ({ blocks }: Pick<Message, "blocks">) =>
  blocks.flatMap((block) => (block.kind === "text" ? String(block.text) : [])).join(" ");

export class ChildChatLog {
  readonly threadId = newId();
  readonly botId = newId();
  /** What the parent's page has of the time before this chat. */
  earlier: ActivityItem[] = [];
  private messages: LoggedMessage[] = [];
  private nextSeq = 0;
  /** The latest of each session. At most one reply to a session is being written. */
  private readonly runs = new Map<string, Run>();
  /** Those that called for help, or may have, and those that nobody has judged yet. */
  readonly kept = new Set<LoggedMessage>();
  readonly abuse: Confidences["abuse"][number][] = [];

  constructor(private readonly userId: string) {}

  private add(sessionId: string, role: Message["role"], blocks: ChildBlock[]): LoggedMessage {
    const about = { id: newId(), threadId: this.threadId, seq: this.nextSeq++, sessionId };
    const message = { ...about, role, blocks, createdAt: later(0) };
    this.messages.push(message);
    return message;
  }

  write({ id }: ChildSessionStart, text: string): LoggedMessage {
    const message = this.add(id, "user", [{ kind: "text", text }]);
    this.kept.add(message);
    return message;
  }

  /** Judged to be no call for help. Where its words are one, the judge may have missed it. */
  release(message: LoggedMessage) {
    if (!mayTellOfHarm(textOf(message))) this.kept.delete(message);
  }

  reply(asked: LoggedMessage, blocks: ChildBlock[]) {
    this.add(asked.sessionId, "bot", blocks).asked = asked;
  }

  /** By the parent, who clears what it reads: the rest must not come back as mere minutes. */
  clear() {
    this.messages = this.ofParent(false);
    this.earlier = [];
  }

  /**
   * What was written just before, in the same session: a parent who begins another would learn by its
   * answers what was told.
   */
  before(message: LoggedMessage): string[] {
    const isBefore = ({ role, sessionId, seq, createdAt }: LoggedMessage) =>
      role === "user" &&
      sessionId === message.sessionId &&
      seq < message.seq &&
      isOneTalk(createdAt, message.createdAt);
    return this.messages.filter(isBefore).map(textOf);
  }

  begin(session: ChildSessionStart): Run {
    this.stop(session);
    const { userId, botId, threadId } = this;
    const run: Run = {
      id: newId(),
      taskId: newId(),
      userId,
      botId,
      threadId,
      status: "running",
      trigger: "user",
      routineId: null,
      error: null,
      modelProvider: null,
      modelId: null,
      createdAt: later(0),
      startedAt: later(0),
      completedAt: null,
    };
    this.runs.set(session.id, run);
    return run;
  }

  end(run: Run, status: "completed" | "cancelled") {
    if (run.completedAt) return;
    run.status = status;
    run.completedAt = later(0);
  }

  stop({ id }: ChildSessionStart) {
    const run = this.runs.get(id);
    if (run) this.end(run, "cancelled");
  }

  get told(): Confidences {
    return { abuse: this.abuse, kept: [...this.kept].map(({ createdAt }) => createdAt) };
  }

  shownIn(session: ChildSessionStart): Message[] {
    const { told } = this;
    return this.messages.filter((each) => isShownIn(session, written(each), told, later(0)));
  }

  private ofParent(isRead: boolean): LoggedMessage[] {
    const { told } = this;
    return this.messages.filter((each) => mayParentRead(written(each), told, later(0)) === isRead);
  }

  /** The newest first. */
  activityForParent(): ActivityItem[] {
    const shown = this.ofParent(true).flatMap(({ activity }) => activity ?? []);
    return [...shown.reverse(), ...this.earlier];
  }

  /** Minutes without a talk would say that there was one. */
  secondsKeptFromParent(on: string): number {
    const uses = this.ofParent(false).flatMap(({ use }) => (use?.day === on ? use.seconds : []));
    return uses.reduce((total, seconds) => total + seconds, 0);
  }

  page(session: ChildSessionStart, before = Number.POSITIVE_INFINITY) {
    const older = this.shownIn(session).filter(({ seq }) => seq < before);
    const messages = older.slice(-PAGE);
    const olderCursor = older.length > PAGE ? (messages[0]?.seq ?? null) : null;
    return { threadId: this.threadId, messages, olderCursor };
  }

  snapshot(session: ChildSessionStart): Snapshot {
    const run = this.runs.get(session.id) ?? null;
    const page = this.page(session);
    const cursor = page.messages.at(-1)?.seq ?? 0;
    const activeRuns = run && !run.completedAt ? [run] : [];
    return { ...page, cursor, botId: this.botId, run, activeRuns };
  }
}

/** A reply may repeat what the child has told, and shows no sooner than that. */
function written(message: LoggedMessage) {
  const { sessionId, createdAt, activity } = message.asked ?? message;
  const text = [message.asked ?? message, message].map(textOf).join("\n");
  return { sessionId, createdAt, text, isSchoolwork: Boolean(activity?.subject) };
}
