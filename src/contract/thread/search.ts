/** What the user finds in a space, and how bots search and read the history of chats. */
import { z } from "zod";
import { Id } from "../base/records";
import { text } from "../base/text";

/** "conversation" means a chat as a whole. */
export const SearchHitKindSchema = z.enum(["conversation", "message", "file", "link", "routine"]);

export const SearchHitSchema = z
  .object({
    kind: SearchHitKindSchema,
    botId: Id.optional(),
    botName: z.string().optional(),
    groupId: Id.optional(),
    groupName: z.string().optional(),
    title: z.string(),
    /** The text around the match. May hold Markdown. */
    snippet: z.string(),
    messageId: Id.optional(),
    seq: z.int().min(0).optional(),
    artifactId: Id.optional(),
    routineId: Id.optional(),
    url: z.string().optional(),
  })
  .refine((hit) => (hit.botId === undefined) !== (hit.groupId === undefined), {
    path: ["botId"],
    error: "Provide exactly one of botId or groupId",
  });
export type SearchHit = z.infer<typeof SearchHitSchema>;

export const SearchQueryOutputSchema = z.object({ hits: z.array(SearchHitSchema).max(25) });

export const HISTORY_QUERIES_MAX_BYTES = 3000;

const Phrase = text({ trim: true, min: 1, max: 500 });

/** Phrases that differ only in case count once. */
export const HistoryQueriesSchema = z
  .array(Phrase)
  .min(1)
  .max(5)
  .transform((phrases) => {
    const seen = new Map<string, string>();
    for (const phrase of phrases) {
      const key = phrase.toLowerCase();
      if (!seen.has(key)) seen.set(key, phrase);
    }
    return [...seen.values()];
  })
  .refine(
    (phrases) =>
      new TextEncoder().encode(JSON.stringify(phrases)).length <= HISTORY_QUERIES_MAX_BYTES,
    "History queries must fit within 3000 UTF-8 bytes combined",
  );

/** A day, meaning its midnight in UTC, or a moment. Comes out as a moment in UTC. */
const DateBoundary = z
  .union([z.iso.date(), z.iso.datetime({ offset: true })], "Invalid ISO date boundary")
  .transform((boundary) => new Date(boundary).toISOString());

export const HistorySearchInputSchema = z
  .object({
    scope: z.enum(["this_chat", "my_chats"]).optional(),
    botId: Id.optional(),
    kinds: z
      .array(z.enum(["bot_messages", "user_messages", "bot_replies"]))
      .min(1)
      .max(3)
      .optional(),
    query: Phrase.optional(),
    queries: HistoryQueriesSchema.optional(),
    before: DateBoundary.optional(),
    after: DateBoundary.optional(),
    beforeSeq: z.int().min(0).optional(),
    offset: z.int().min(0).max(10_000).optional(),
    limit: z.int().min(1).max(20).optional(),
  })
  .refine(
    (input) => (input.query === undefined) !== (input.queries === undefined),
    "Provide exactly one of query or queries",
  );
export type HistorySearchInput = z.infer<typeof HistorySearchInputSchema>;

/** Reading on from a message, and from where an earlier reading stopped. */
export const HistoryReadInputSchema = z.object({
  messageId: Id,
  threadId: Id.optional(),
  linkedRunId: Id.optional(),
  runAfterId: Id.optional(),
  artifactAfterId: Id.optional(),
  outcomeAfterSeq: z.int().min(0).optional(),
  /** Goes on in the middle of a long message. */
  textOffset: z.int().min(0).optional(),
  direction: z.enum(["around", "older", "newer"]).optional(),
  limit: z.int().min(1).max(20).optional(),
});
export type HistoryReadInput = z.infer<typeof HistoryReadInputSchema>;
