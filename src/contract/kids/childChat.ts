/**
 * The chat of a child with the tutor. Its messages also hold blocks that no other chat knows, so
 * they are passed on unchecked, and the child's screen picks out those that it can show.
 */
import { z } from "zod";
import { ThreadMessageSchema } from "../thread/messagesAndEvents";
import { ThreadMessagePageSchema, ThreadSnapshotSchema } from "../thread/snapshots";

const ChildMessagesSchema = z.array(
  ThreadMessageSchema.extend({ blocks: z.array(z.looseObject({ kind: z.string() })) }),
);

export const ChildChatSnapshotSchema = ThreadSnapshotSchema.extend({
  messages: ChildMessagesSchema,
});
export const ChildChatPageSchema = ThreadMessagePageSchema.extend({
  messages: ChildMessagesSchema,
});
