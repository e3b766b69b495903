/** Turns a thread's stored events into the messages that a chat shows. */
import type { ProductEvent, ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { cloudAgentBlockFromPayload, subagentBlockFromPayload } from "../live/agentCards";
import { type LiveUpdate, reduceLiveMessageBlocks } from "../live/liveBlocks";
import {
  isRunTerminalEvent,
  progressMessageId,
  settleRunSubagents,
  stopsRunHelpers,
  subagentMessageId,
} from "../live/liveMessages";

/** A stored event's time may be read from a database as a date. */
type StoredEvent = Omit<ProductEvent, "createdAt"> & { createdAt: string | Date };

export function projectMessages(
  events: readonly StoredEvent[],
  runs?: readonly { id: string; status: string }[],
): ThreadMessage[] {
  const projection = new Projection();
  for (const event of events) projection.add(event);
  if (runs) projection.settleHelpersOfRestingRuns(runs);
  return projection.messages();
}

class Projection {
  private durable: ThreadMessage[] = [];
  /** By live message id, in the order in which they began. */
  private readonly live = new Map<string, ThreadMessage>();
  /** By agent id, in the order in which the agents appeared. */
  private readonly helpers = new Map<string, ThreadMessage>();
  /** Agents that a stored message already shows. */
  private readonly settled = new Set<string>();

  add(event: StoredEvent) {
    if (stopsRunHelpers(event)) this.settleHelpers(event.runId);
    const payload = event.payload ?? {};
    switch (event.type) {
      case "thread.message.created":
        return this.addDurable(event, payload);
      case "thread.cloud_agent":
        return this.renewCloudAgent(payload);
      case "thread.progress":
        return this.fold(event, { type: "progress", payload });
      case "agent.tool.called":
        return this.fold(event, { type: "tool", name: String(payload.name ?? "") });
      case "thread.subagent":
        return this.showHelper(event, payload);
      case "thread.cleared":
        this.durable = [];
        for (const kept of [this.live, this.helpers, this.settled]) kept.clear();
        return;
      default:
        if (isRunTerminalEvent(event)) this.dropLive(event.runId);
    }
  }

  settleHelpersOfRestingRuns(runs: readonly { id: string; status: string }[]) {
    const running = new Set(runs.filter(({ status }) => status === "running").map(({ id }) => id));
    for (const { runId } of [...this.helpers.values()]) {
      if (runId && !running.has(runId)) this.settleHelpers(runId);
    }
  }

  messages(): ThreadMessage[] {
    const live = [...this.live.values()].filter(({ blocks }) => blocks.length > 0);
    return [...this.durable, ...this.helpers.values(), ...live];
  }

  private settleHelpers(runId: string | undefined) {
    const helpers = [...this.helpers];
    const settled = settleRunSubagents(
      helpers.map(([, message]) => message),
      runId,
    );
    helpers.forEach(([agentId], at) => {
      const message = settled[at];
      if (message) this.helpers.set(agentId, message);
    });
  }

  private addDurable(event: StoredEvent, payload: ProductEvent["payload"]) {
    const { messageId, role, blocks } = payload as Partial<ThreadMessage> & { messageId?: string };
    this.dropLive(event.runId);
    for (const block of blocks ?? []) {
      if (block.kind !== "subagent") continue;
      this.settled.add(block.agentId);
      this.helpers.delete(block.agentId);
    }
    this.durable.push({
      ...messageOf(event),
      id: messageId ?? event.id,
      role: role ?? "bot",
      blocks: blocks ?? [],
    });
  }

  private renewCloudAgent(payload: ProductEvent["payload"]) {
    const card = cloudAgentBlockFromPayload(payload);
    this.durable = this.durable.map((message) =>
      message.id === payload.messageId
        ? {
            ...message,
            blocks: message.blocks.map((block) =>
              block.kind === "cloud_agent" && block.agentId === card.agentId ? card : block,
            ),
          }
        : message,
    );
  }

  private fold(event: StoredEvent, update: LiveUpdate) {
    const id = progressMessageId(event);
    const previous = this.live.get(id);
    const blocks = reduceLiveMessageBlocks(previous?.blocks ?? [], update);
    const { threadId, runId } = previous ?? event;
    this.live.set(id, { ...messageOf(event), threadId, ...(runId && { runId }), id, blocks });
  }

  private showHelper(event: StoredEvent, payload: ProductEvent["payload"]) {
    const block = subagentBlockFromPayload(payload);
    if (this.settled.has(block.agentId)) return;
    const id = subagentMessageId(block.agentId);
    this.helpers.set(block.agentId, { ...messageOf(event), id, blocks: [block] });
  }

  private dropLive(runId: string | undefined) {
    if (runId) this.live.delete(progressMessageId({ runId }));
    else this.live.clear();
  }
}

function messageOf(event: StoredEvent): Omit<ThreadMessage, "id" | "blocks"> {
  const { threadId, seq, botId, runId, createdAt } = event;
  return {
    threadId,
    seq,
    role: "bot",
    botId,
    ...(runId && { runId }),
    createdAt: createdAt instanceof Date ? createdAt.toISOString() : createdAt,
  };
}
