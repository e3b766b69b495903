/**
 * What has been typed into questions and not sent. Whoever leaves the chat finds it there again; it would be
 * gone with a question that is cleared away.
 */
import { useEffect } from "react";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";

const texts = new Map<string, { threadId: string; text: string }>();

export const halfAnswerTo = ({ id }: ThreadMessage) => texts.get(id)?.text ?? "";

export function useHalfAnswer({ id, threadId }: ThreadMessage, text: string) {
  useEffect(() => {
    if (text) texts.set(id, { threadId, text });
    else texts.delete(id);
  }, [id, threadId, text]);
}

/** For another place, where they go on. */
export function takeHalfAnswers(threadId: string): string[] {
  const own = [...texts].filter(([, each]) => each.threadId === threadId);
  for (const [id] of own) texts.delete(id);
  return own.map(([, { text }]) => text);
}
