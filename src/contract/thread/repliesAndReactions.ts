/** What a reply shows of the message it answers, and the reactions that a message can take. */
import { z } from "zod";
import { Id } from "../base/records";
import { MESSAGE_REACTIONS, MESSAGE_ROLES } from "./replyValues";

export const MessageRole = z.enum(MESSAGE_ROLES);
export type MessageRole = z.infer<typeof MessageRole>;

/** The replied-to message as it was when the reply was written. */
export const ReplyPreviewSchema = z.object({
  role: MessageRole,
  botId: Id.optional(),
  /** An excerpt. */
  text: z.string(),
  /** The message's first image, or else its first file. */
  attachment: z
    .object({
      kind: z.enum(["image", "file"]),
      artifactId: Id,
      mimeType: z.string(),
      name: z.string(),
    })
    .optional(),
});
export type ReplyPreview = z.infer<typeof ReplyPreviewSchema>;

export const MessageReactionSchema = z.enum(MESSAGE_REACTIONS);
