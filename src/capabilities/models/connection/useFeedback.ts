import { useCallback, useState } from "react";
import { announce } from "@/platform/announce";

interface Feedback {
  error?: string;
  notice?: string;
}

/** The one line that tells the last outcome, also to those who listen to the screen. */
export function useFeedback() {
  const [feedback, setFeedback] = useState<Feedback>();
  const publishFeedback = useCallback((next: Feedback) => {
    setFeedback(next);
    const said = next.error ?? next.notice;
    if (said) announce(said);
  }, []);
  const clearFeedback = useCallback(() => setFeedback(undefined), []);
  return { feedback, publishFeedback, clearFeedback };
}
