/** A child's chat with the tutor, as each of its sessions shows it. */
import type { ProcedureReply } from "@/contract/procedures/types";
import { type ChildSessionStart, isShownIn } from "@/shared/kids/disclosures";
import { newId, type Run } from "../world/records";
import { later } from "./clock";

type Snapshot = ProcedureReply<"kids/chat/get">;
type Message = Snapshot["messages"][number];
export type ChildBlock = Message["blocks"][number];

export type LoggedMessage = Message & { sessionId: string; isJudged: boolean };

const PAGE = 50;

export class ChildChatLog {
  readonly threadId = newId();
  readonly botId = newId();
  private messages: LoggedMessage[] = [];
  private nextSeq = 0;
  /** The latest of each session. At most one reply to a session is being written. */
  private readonly runs = new Map<string, Run>();
  /** When the child told something that its parent must not read. */
  readonly disclosures: string[] = [];

  constructor(private readonly userId: string) {}

  add({ id: sessionId }: ChildSessionStart, role: Message["role"], blocks: ChildBlock[]) {
    const about = { id: newId(), threadId: this.threadId, seq: this.nextSeq++, sessionId };
    const isJudged = role === "bot";
    const message: LoggedMessage = { ...about, role, blocks, createdAt: later(0), isJudged };
    this.messages.push(message);
    return message;
  }

  clear() {
    this.messages = [];
  }

  begin(session: ChildSessionStart): Run {
    this.stop(session);
    const { userId, botId, threadId } = this;
    const run: Run = {
      ...{ id: newId(), taskId: newId(), userId, botId, threadId },
      ...{ status: "running", trigger: "user", routineId: null, error: null },
      ...{ modelProvider: null, modelId: null },
      ...{ createdAt: later(0), startedAt: later(0), completedAt: null },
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
    return this.messages.filter((message) => isShownIn(session, message, this.disclosures));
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
