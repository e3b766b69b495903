/**
 * What somebody writes while an answer grows is stored before that answer. Drawn there, it would be
 * far above the end of the answer, out of sight. So it stands below the answer until that is
 * finished.
 */
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { isDurableMessage } from "@/shared/live/liveMessages";

type Drawn = Pick<ThreadMessage, "id" | "role" | "createdAt">;

/** The oldest first. */
export function inDrawnOrder<Message extends Drawn>(messages: Message[]): Message[] {
  const growing = messages.filter((message) => !isDurableMessage(message));
  let drawn = messages;
  for (const answer of growing) {
    const began = Date.parse(answer.createdAt);
    // Looks from the end: all but a few of many messages are older.
    const last = drawn.findLastIndex(
      (message) => isDurableMessage(message) && !(Date.parse(message.createdAt) > began),
    );
    const at = drawn.findIndex(({ role }, place) => place > last && role === "user");
    if (at < 0) continue;
    const others = drawn.filter((message) => message !== answer);
    drawn = [...others.slice(0, at), answer, ...others.slice(at)];
  }
  return drawn;
}
