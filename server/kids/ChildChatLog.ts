/** A child's chat with the tutor, as each of its sessions shows it. */
import type { ProcedureReply } from "@/contract/procedures/types";
import { type ChildSessionStart, isOneTalk, isShownIn } from "@/shared/kids/disclosures";
import { newId, type Run } from "../world/records";
import { kidsNow, later } from "./clock";

type Snapshot = ProcedureReply<"kids/chat/get">;
type Message = Snapshot["messages"][number];
export type ChildBlock = Message["blocks"][number];

export interface LoggedMessage extends Message {
  sessionId: string;
  isJudged: boolean;
  isSchoolwork: boolean;
  /** The child has read whom to call or to turn to. */
  isHelped?: boolean;
}

const PAGE = 50;

export const textOf = ({ blocks }: Pick<Message, "blocks">) =>
  blocks.flatMap((block) => (block.kind === "text" ? String(block.text) : [])).join(" ");

export class ChildChatLog {
  readonly threadId = newId();
  readonly botId = newId();
  private messages: LoggedMessage[] = [];
  private nextSeq = 0;
  /** The latest of each session. At most one reply to a session is being written. */
  private readonly runs = new Map<string, Run>();
  /** In which the child told something that its parent must not read, or may have. */
  readonly told = new Set<LoggedMessage>();
  /** The child's message that each reply answers, with which it shows. */
  private readonly asked = new WeakMap<LoggedMessage, LoggedMessage>();

  constructor(private readonly userId: string) {}

  add({ id: sessionId }: ChildSessionStart, role: Message["role"], blocks: ChildBlock[]) {
    const about = { id: newId(), threadId: this.threadId, seq: this.nextSeq++, sessionId };
    const isJudged = role === "bot";
    const message: LoggedMessage = {
      ...about,
      role,
      blocks,
      createdAt: later(0),
      isJudged,
      isSchoolwork: false,
    };
    this.messages.push(message);
    return message;
  }

  reply(session: ChildSessionStart, asked: LoggedMessage, blocks: ChildBlock[]) {
    this.asked.set(this.add(session, "bot", blocks), asked);
  }

  clear() {
    this.messages = [];
  }

  get disclosures(): string[] {
    return [...this.told].map(({ createdAt }) => createdAt);
  }

  /** What the child wrote around a message, with it, and was not helped with. */
  talkAround(message: LoggedMessage): LoggedMessage[] {
    const talk = this.messages.filter(
      ({ role, sessionId, isHelped, createdAt }) =>
        role === "user" &&
        sessionId === message.sessionId &&
        !isHelped &&
        isOneTalk(createdAt, message.createdAt),
    );
    // The parent may have cleared the chat.
    return talk.includes(message) ? talk : [message];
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

  shownIn(session: ChildSessionStart): Message[] {
    const now = kidsNow().getTime();
    return this.messages.filter((message) => {
      const { isSchoolwork, isHelped } = this.asked.get(message) ?? message;
      const written = { ...message, isSchoolwork, isHelped };
      return isShownIn(session, written, this.disclosures, now);
    });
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
