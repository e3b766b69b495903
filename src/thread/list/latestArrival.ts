/** Which message came last, and whether the user wrote it. */
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";

/** What was folded under another message has arrived there, not at the end. */
export const latestArrivalMessage = (
  messages: readonly ThreadMessage[],
  foldedUnder: ReadonlyMap<string, string>,
): ThreadMessage | undefined => messages.findLast(({ id }) => !foldedUnder.has(id));

/** What other people or bots wrote into the chat comes under the user's role too. */
export function isOwnThreadMessage(
  message: Pick<ThreadMessage, "role" | "userId" | "blocks"> | undefined,
  userId: string | undefined,
): boolean {
  if (message?.role !== "user") return false;
  if (message.userId !== undefined) return message.userId === userId;
  return !message.blocks.some(
    ({ kind }) => kind === "channel_message" || kind === "bot_message_received",
  );
}
