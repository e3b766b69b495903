/** What is being typed into the questions on the screen. It would be gone with a question that is cleared away. */
import { useEffect } from "react";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";

const texts = new Map<string, { threadId: string; text: string }>();

export function useHalfAnswer({ id, threadId }: ThreadMessage, text: string) {
  useEffect(() => {
    if (!text) return;
    texts.set(id, { threadId, text });
    return () => void texts.delete(id);
  }, [id, threadId, text]);
}

export const halfAnswersIn = (threadId: string) =>
  [...texts.values()].filter((each) => each.threadId === threadId).map(({ text }) => text);
