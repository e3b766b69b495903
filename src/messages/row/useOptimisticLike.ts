import { useEffect, useRef, useState } from "react";
import type { MessageRowProps } from "../types";

export const LIKE = "👍";

/** A like shows at once. It goes away again when the server refuses it. */
export function useOptimisticLike({ message, actions, messageReactions }: MessageRowProps) {
  const [isPending, setIsPending] = useState(false);
  const isSending = useRef(false);
  const isLiked = messageReactions?.has(LIKE) === true;
  useEffect(() => {
    if (isLiked) setIsPending(false);
  }, [isLiked]);

  async function like() {
    if (isLiked || isPending || isSending.current) return;
    isSending.current = true;
    setIsPending(true);
    if (!(await actions.react(message, LIKE))) setIsPending(false);
    isSending.current = false;
  }
  return { isPending, like };
}
