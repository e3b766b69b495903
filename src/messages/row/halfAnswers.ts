/** What has been typed into questions and not sent. Whoever leaves the chat finds it there again. */
import { useEffect } from "react";

const texts = new Map<string, string>();

export const halfAnswerTo = (messageId: string) => texts.get(messageId) ?? "";

export function useHalfAnswer(messageId: string, text: string) {
  useEffect(() => {
    if (text) texts.set(messageId, text);
    else texts.delete(messageId);
  }, [messageId, text]);
}
