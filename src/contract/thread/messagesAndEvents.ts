/** The stored messages of a thread, and the events that keep a client's copy of it current. */
import { z } from "zod";
import { Id } from "../base/records";
import { MessageBlock } from "./messageBlocks";
import { MessageRole, ReplyPreviewSchema } from "./repliesAndReactions";

export const ThreadMessageSchema = z.object({
  id: Id,
  threadId: Id,
  /** The message's place in the thread. History pages and the read marker count in this sequence. */
  seq: z.int().min(0),
  role: MessageRole,
  blocks: z.array(MessageBlock),
  /** Who wrote it, where the service tells: in a shared chat, not every user's message is mine. */
  userId: Id.optional(),
  botId: Id.optional(),
  replyToMessageId: Id.optional(),
  replyQuote: z.string().optional(),
  replyPreview: ReplyPreviewSchema.nullish(),
  /** The run that wrote it, or that a user's message started. */
  runId: Id.optional(),
  callId: z.string().optional(),
  createdAt: z.string(),
});
/** As the service sends it: members with a default may be missing. */
export type ThreadMessage = z.input<typeof ThreadMessageSchema>;

export const ProductEventType = z.enum([
  "thread.message.created",
  "thread.cleared",
  "thread.message.updated",
  "thread.message.reaction",
  "thread.progress",
  "thread.artifact",
  "thread.ask",
  "thread.choice",
  "thread.meta",
  "thread.computer",
  "thread.subagent",
  "thread.cloud_agent",
  "thread.call.ended",
  "run.started",
  "run.steering.claimed",
  "run.checkpointed",
  "run.waiting_input",
  "run.completed",
  "run.failed",
  "run.cancelled",
  "computer.status",
  "computer.takeover.requested",
  "computer.takeover.granted",
  "computer.takeover.released",
  "computer.command",
  "memory.revised",
  "routine.created",
  "routine.updated",
  "routine.fired",
  "skill.teaching.started",
  "skill.teaching.stopped",
  "skill.draft.created",
  "skill.saved",
  "effect.recorded",
  "agent.tool.called",
  "agent.tool.completed",
  "effect.reconciled",
  "usage.recorded",
  "bot.spawned",
  "bot.updated",
  "bot.archived",
  "bot.deleted",
  "group.created",
  "group.updated",
  "group.handoff",
  "heartbeat",
]);
export type ProductEventType = z.infer<typeof ProductEventType>;

/** Says that a run's model has begun to think, or has stopped. */
export const ThreadActivityPayloadSchema = z.strictObject({
  activity: z.strictObject({ thinking: z.boolean() }),
});

export const ProductEventSchema = z
  .object({
    id: Id,
    spaceId: Id,
    threadId: Id,
    botId: Id,
    /** The event's place in the thread. A subscriber goes on after the highest one that it has applied. */
    seq: z.int().min(0),
    type: ProductEventType,
    runId: Id.optional(),
    createdAt: z.string(),
    /** What an event holds depends on its type. */
    payload: z.record(z.string(), z.unknown()),
  })
  .refine(hasSoundActivity, { path: ["payload"], error: "Invalid run activity" });
export type ProductEvent = z.infer<typeof ProductEventSchema>;

export function hasThinkingActivityMarker(payload: Record<string, unknown>): boolean {
  const { activity } = payload;
  return typeof activity === "object" && activity !== null && "thinking" in activity;
}

function hasSoundActivity(event: {
  type: ProductEventType;
  runId?: string;
  payload: Record<string, unknown>;
}): boolean {
  if (event.type !== "thread.meta" || !hasThinkingActivityMarker(event.payload)) return true;
  return event.runId !== undefined && ThreadActivityPayloadSchema.safeParse(event.payload).success;
}
