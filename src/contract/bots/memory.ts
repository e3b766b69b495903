/** What a bot keeps between its runs: documents that it remembers by, and its list of open work. */
import { z } from "zod";
import { Id, MemoryScope } from "../base/records";
import { text } from "../base/text";

export const MemoryDocumentSchema = z.object({
  id: Id,
  /** The bot's own, or the user's, which all of their bots share. */
  scope: MemoryScope,
  botId: Id.nullable(),
  path: z.string(),
  content: z.string(),
  revision: z.int(),
  updatedAt: z.string(),
});
export type MemoryDocument = z.infer<typeof MemoryDocumentSchema>;

export const ScratchpadItemStatusSchema = z.enum(["open", "parked", "done"]);

export const ScratchpadItemSchema = z.object({
  id: Id,
  botId: Id,
  title: z.string(),
  status: ScratchpadItemStatusSchema,
  notes: z.string(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type ScratchpadItem = z.infer<typeof ScratchpadItemSchema>;

const Title = text({ min: 1, max: 200 });
const Notes = text({ max: 4000 });

export const CreateScratchpadItemInput = z.object({
  botId: Id,
  title: Title,
  status: ScratchpadItemStatusSchema.default("open"),
  notes: Notes.default(""),
});

/** A member that is left out stays as it is. */
export const UpdateScratchpadItemInput = z.object({
  itemId: Id,
  title: Title.optional(),
  status: ScratchpadItemStatusSchema.optional(),
  notes: Notes.optional(),
});
