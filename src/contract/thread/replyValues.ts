/** What screens know of quotes in replies, and of the reactions that a message can take. */

export const MESSAGE_ROLES = ["user", "bot", "system"] as const;

export const REPLY_QUOTE_MAX_LENGTH = 2000;

/** Never leaves half of a surrogate pair at the end. */
export function truncateReplyQuote(text: string): string {
  return text.slice(0, REPLY_QUOTE_MAX_LENGTH).replace(/[\uD800-\uDBFF]$/, "");
}

/** In the order in which a message's menu offers them. */
export const MESSAGE_REACTIONS = ["👍", "👎", "❤️", "😂", "🎉", "😮"] as const;
export type MessageReaction = (typeof MESSAGE_REACTIONS)[number];

/** Live messages are not stored, and what a channel relays belongs to that channel. */
export function canReactToThreadMessage(message: {
  id: string;
  blocks: readonly { kind: string }[];
}): boolean {
  const isLive = message.id.startsWith("progress:") || message.id.startsWith("subagent:");
  return !isLive && !message.blocks.some((block) => block.kind === "channel_message");
}
