/** Tells users of a screen reader what is answered in the chat that they have open. */
import { useNavigation } from "expo-router";
import { useEffect, useRef } from "react";
import { announce } from "@/platform/announce";
import type { ThreadHistory } from "../types";
import { answersSince, newestStored } from "./newAnswers";

interface OpenChat {
  threadKey: string | undefined;
  history: Pick<ThreadHistory, "snap" | "showingSaved">;
}

export function useAnnouncedAnswers({ threadKey, history }: OpenChat) {
  const { snap, showingSaved } = history;
  const navigation = useNavigation();
  const heard = useRef<{ threadKey?: string; id?: string }>({});
  useEffect(() => {
    if (!snap || showingSaved || (snap.groupId ?? snap.botId) !== threadKey) return;
    const id = newestStored(snap.messages);
    const last = heard.current;
    if (last.threadKey === threadKey && last.id === id) return;
    heard.current = { threadKey, id };
    if (last.threadKey !== threadKey || !navigation.isFocused()) return;
    const answers = answersSince(snap, last.id);
    if (answers.length > 0) announce(answers.join("\n"));
  }, [snap, showingSaved, threadKey, navigation]);
}
