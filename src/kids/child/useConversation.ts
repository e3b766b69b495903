import { useEffect, useMemo, useState } from "react";
import { useStore } from "@/client/screen/useStore";
import type { ChildChat } from "@/shared/kids/kidsApi";
import { createConversation, shownItems } from "./conversation";

/** `first` is what the child wrote before the chat was open. */
export function useConversation(chat: ChildChat, first = "") {
  const [conversation] = useState(() => createConversation(chat));
  const { items, unsent, busy, failed } = useStore(conversation.state);
  useEffect(() => {
    void (first ? conversation.send(first) : conversation.open());
    return conversation.close;
  }, [conversation, first]);
  const shown = useMemo(() => shownItems({ items, unsent }), [items, unsent]);
  return { ...conversation, items: shown, busy, failed };
}
