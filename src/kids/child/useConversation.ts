import { useEffect, useMemo } from "react";
import { useStore } from "@/client/screen/useStore";
import { type Conversation, shownItems } from "./conversation";

/** `first` is what the child wrote before the chat was open. */
export function useConversation(conversation: Conversation, first = "") {
  const { items, unsent, shownFrom, before, ...state } = useStore(conversation.state);
  useEffect(() => {
    void (first ? conversation.send(first) : conversation.open());
    return conversation.close;
  }, [conversation, first]);
  const shown = useMemo(() => shownItems({ items, unsent, shownFrom }), [items, unsent, shownFrom]);
  return { ...conversation, ...state, items: shown, hasOlder: before !== null && shownFrom === 0 };
}
