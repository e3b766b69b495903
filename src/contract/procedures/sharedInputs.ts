/** Inputs and answers that many procedures share. */
import { z } from "zod";
import { Id } from "../base/records";
import { text } from "../base/text";
import { ATTACHMENT_COUNT_CEILING, validateThreadsSendInput } from "../thread/attachments";
import { REPLY_QUOTE_MAX_LENGTH } from "../thread/replyValues";

export const BotIdInput = z.object({ botId: Id });
export const GroupIdInput = z.object({ groupId: Id });

/** Names one action of the user: sent again with every attempt, so that it happens only once. */
export const ClientNonce = text({ min: 1, max: 200 });

/** A chat: that of a bot or of a group. Extend it with `safeExtend`, which keeps the rule. */
export const ThreadTargetInput = z
  .object({ botId: Id.optional(), groupId: Id.optional() })
  .refine((target) => (target.botId === undefined) !== (target.groupId === undefined), {
    path: ["botId"],
    error: "Provide exactly one of botId or groupId",
  });

const MentionTargetSchema = z.object({
  kind: z.enum(["bot", "group", "routine", "connector"]),
  id: Id,
});

const SendMessageBaseInput = ThreadTargetInput.safeExtend({
  /** What to do with images that the bot's model cannot see: ask first, or hand over files. */
  imageHandling: z.enum(["confirm", "file"]).optional(),
  text: z.string().optional(),
  artifactIds: z.array(Id).max(ATTACHMENT_COUNT_CEILING).optional(),
  mentions: z
    .array(z.union([Id, MentionTargetSchema]))
    .max(64)
    .optional(),
  replyToMessageId: Id.optional(),
  replyQuote: text({ trim: true, min: 1, max: REPLY_QUOTE_MAX_LENGTH }).optional(),
  clientNonce: ClientNonce.optional(),
});

export const SendMessageInput = SendMessageBaseInput.refine(validateThreadsSendInput, {
  path: ["text"],
  error: "Provide text or at least one attachment",
}).refine((input) => input.replyQuote === undefined || input.replyToMessageId !== undefined, {
  path: ["replyQuote"],
  error: "replyQuote requires replyToMessageId",
});

export const SendMessageResultSchema = z.object({
  taskId: Id,
  runId: Id,
  /** Where the stored message stands in its thread. */
  seq: z.int(),
  /** Every run that the message started. */
  runIds: z.array(Id).optional(),
});

/** Routines started by hand, with a message or without one. */
export const SendWithRoutinesInput = SendMessageBaseInput.safeExtend({
  clientNonce: ClientNonce,
  routineIds: z.array(Id).min(1).max(64),
});

export const SpaceNameSchema = text({ trim: true, min: 1, max: 60 });

export const OkResultSchema = z.object({ ok: z.literal(true) });
