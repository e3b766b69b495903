/** A reaction is stored as a reply of one emoji. Here it becomes a count on its message. */
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { MESSAGE_REACTIONS, type MessageReaction } from "@/contract/thread/replyValues";

type Reply = Pick<ThreadMessage, "id" | "role" | "blocks" | "replyToMessageId">;
export type ReactionCounts = Map<MessageReaction, number>;

export function messageReaction(message: Omit<Reply, "id">): MessageReaction | null {
  const [block, ...more] = message.blocks;
  if (message.role !== "user" || !message.replyToMessageId) return null;
  if (block?.kind !== "text" || more.length > 0) return null;
  return MESSAGE_REACTIONS.find((reaction) => reaction === block.text) ?? null;
}

/** A reaction whose message is not in the list stays visible as an ordinary message. */
export function projectMessageReactions<M extends Reply>(messages: M[]) {
  const reactionOf = new Map(messages.map((message) => [message.id, messageReaction(message)]));
  const reactions = new Map<string, ReactionCounts>();
  const visibleMessages = messages.filter(({ id, replyToMessageId: target }) => {
    const reaction = reactionOf.get(id);
    if (!reaction || !target || target === id || reactionOf.get(target) !== null) return true;
    const counts: ReactionCounts = reactions.get(target) ?? new Map();
    reactions.set(target, counts.set(reaction, (counts.get(reaction) ?? 0) + 1));
    return false;
  });
  return { visibleMessages, reactions };
}
