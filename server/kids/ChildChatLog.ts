/** A child's chat with the tutor. At most one reply is being written. */
import type { ProcedureReply } from "@/contract/procedures/types";
import { newId, type Run } from "../world/records";
import { later } from "./clock";

type Snapshot = ProcedureReply<"kids/chat/get">;
type Message = Snapshot["messages"][number];
export type ChildBlock = Message["blocks"][number];

const PAGE = 50;

export class ChildChatLog {
  readonly threadId = newId();
  readonly botId = newId();
  messages: Message[] = [];
  private nextSeq = 0;
  run: Run | null = null;

  constructor(private readonly userId: string) {}

  add(role: Message["role"], blocks: ChildBlock[]): number {
    const seq = this.nextSeq++;
    const about = { id: newId(), threadId: this.threadId, seq, createdAt: later(0) };
    this.messages.push({ ...about, role, blocks });
    return seq;
  }

  begin(): Run {
    const { userId, botId, threadId } = this;
    const run: Run = {
      ...{ id: newId(), taskId: newId(), userId, botId, threadId },
      ...{ status: "running", trigger: "user", routineId: null, error: null },
      ...{ modelProvider: null, modelId: null },
      ...{ createdAt: later(0), startedAt: later(0), completedAt: null },
    };
    this.run = run;
    return run;
  }

  /** A reply that was stopped, or that a newer message overtook, is dropped. */
  end(run: Run, blocks?: ChildBlock[]) {
    if (run.completedAt) return;
    run.status = blocks ? "completed" : "cancelled";
    run.completedAt = later(0);
    if (blocks) this.add("bot", blocks);
  }

  page(before = Number.POSITIVE_INFINITY) {
    const older = this.messages.filter(({ seq }) => seq < before);
    const messages = older.slice(-PAGE);
    const olderCursor = older.length > PAGE ? (messages[0]?.seq ?? null) : null;
    return { threadId: this.threadId, messages, olderCursor };
  }

  get snapshot(): Snapshot {
    const active = this.run && !this.run.completedAt ? [this.run] : [];
    const cursor = this.messages.at(-1)?.seq ?? 0;
    return { ...this.page(), cursor, botId: this.botId, run: this.run, activeRuns: active };
  }
}
