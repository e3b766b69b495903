/** Tells users of a screen reader what is answered in the chat that they have open. */
import { useNavigation } from "expo-router";
import { useEffect, useRef } from "react";
import type { RosterBot } from "@/messages/types";
import { announce } from "@/platform/announce";
import { currentCall } from "@/voice/call/callStore";
import type { ThreadHistory } from "../types";
import { answersSince, newestStored } from "./newAnswers";

interface OpenChat {
  threadKey: string | undefined;
  history: Pick<ThreadHistory, "snap" | "showingSaved">;
  currentBot: Pick<RosterBot, "autoSpeak"> | undefined;
}

export function useAnnouncedAnswers({ threadKey, history, currentBot }: OpenChat) {
  const { snap, showingSaved } = history;
  const isReadAloud = currentBot?.autoSpeak === true;
  const navigation = useNavigation();
  const heard = useRef<{ threadKey?: string; id?: string }>({});
  useEffect(() => {
    if (!snap || showingSaved || (snap.groupId ?? snap.botId) !== threadKey) return;
    const id = newestStored(snap.messages);
    const last = heard.current;
    if (last.threadKey === threadKey && last.id === id) return;
    heard.current = { threadKey, id };
    if (last.threadKey !== threadKey || !navigation.isFocused()) return;
    // Two voices at once are none. On a call the microphone would hear the second one, too.
    if (isReadAloud || currentCall() !== null) return;
    const answers = answersSince(snap, last.id);
    if (answers.length > 0) announce(answers.join("\n"));
  }, [snap, showingSaved, threadKey, navigation, isReadAloud]);
}
