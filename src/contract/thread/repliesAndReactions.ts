/** What a reply shows of the message it answers, and the reactions that a message can take. */
import { z } from "zod";
import { Id } from "../base/records";

export const MessageRole = z.enum(["user", "bot", "system"]);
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

export const REPLY_QUOTE_MAX_LENGTH = 2000;

/** Never leaves half of a surrogate pair at the end. */
export function truncateReplyQuote(text: string): string {
  return text.slice(0, REPLY_QUOTE_MAX_LENGTH).replace(/[\uD800-\uDBFF]$/, "");
}

/** In the order in which a message's menu offers them. */
export const MESSAGE_REACTIONS = ["👍", "👎", "❤️", "😂", "🎉", "😮"] as const;
export const MessageReactionSchema = z.enum(MESSAGE_REACTIONS);
export type MessageReaction = z.infer<typeof MessageReactionSchema>;

/** Live messages are not stored, and what a channel relays belongs to that channel. */
export function canReactToThreadMessage(message: {
  id: string;
  blocks: readonly { kind: string }[];
}): boolean {
  const isLive = message.id.startsWith("progress:") || message.id.startsWith("subagent:");
  return !isLive && !message.blocks.some((block) => block.kind === "channel_message");
}
