/** The state of a chat when it opens, the pages of its history, and the runs that work in it. */
import { z } from "zod";
import { Id, RunStatus } from "../base/records";
import { ComputerStatusSchema } from "../bots/computer";
import { GroupMemberSchema } from "../bots/groups";
import { ThreadMessageSchema } from "./messagesAndEvents";
import { RunTriggerSchema } from "./runLists";

export const RunSchema = z.object({
  id: Id,
  /** Whom it works for. Only this user's answer takes a waiting run further. */
  userId: Id.optional(),
  botId: Id,
  threadId: Id,
  taskId: Id,
  status: RunStatus,
  trigger: RunTriggerSchema,
  routineId: Id.nullable(),
  modelProvider: z.string().nullable(),
  modelId: z.string().nullable(),
  error: z.string().nullable(),
  startedAt: z.string().nullable(),
  completedAt: z.string().nullable(),
  createdAt: z.string(),
});
export type Run = z.infer<typeof RunSchema>;

/** Messages before this place are on the next older page; null when there are none. */
const OlderCursor = z.int().min(0).nullable();

/** The place of the last event that a reader knows; -1 when there is none. */
export const EventCursor = z.int().min(-1);

export const ThreadMessagePageSchema = z.object({
  threadId: Id,
  messages: z.array(ThreadMessageSchema),
  olderCursor: OlderCursor,
  /** Up to here a page around some message holds every message there is. */
  coveredThroughSeq: z.int().min(0).optional(),
});
export type ThreadMessagePage = z.input<typeof ThreadMessagePageSchema>;

/** Belongs to one bot or to one group, and names it. */
export const ThreadSnapshotSchema = z.object({
  threadId: Id,
  cursor: EventCursor,
  messages: z.array(ThreadMessageSchema),
  olderCursor: OlderCursor,
  botId: Id.optional(),
  groupId: Id.optional(),
  groupName: z.string().optional(),
  members: z.array(GroupMemberSchema).optional(),
  /** The run that the chat shows as its current one. */
  run: RunSchema.nullable(),
  /** In a group, several bots may be at work. */
  activeRuns: z.array(RunSchema).optional(),
  computer: ComputerStatusSchema.optional(),
});
export type ThreadSnapshot = z.input<typeof ThreadSnapshotSchema>;
