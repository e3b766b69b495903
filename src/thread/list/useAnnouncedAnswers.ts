/** Tells users of a screen reader what is answered in the chat that they have open. */
import { useNavigation } from "expo-router";
import { useEffect, useRef } from "react";
import type { RosterBot } from "@/messages/types";
import { announce } from "@/platform/announce";
import { currentCall } from "@/voice/call/callStore";
import type { ThreadHistory } from "../types";
import { answersSince, newestStored } from "./newAnswers";

interface OpenChat {
  history: Pick<ThreadHistory, "snap" | "showingSaved">;
  currentBot: Pick<RosterBot, "autoSpeak"> | undefined;
}

export function useAnnouncedAnswers({ history, currentBot }: OpenChat) {
  const { snap, showingSaved } = history;
  const isReadAloud = currentBot?.autoSpeak === true;
  const navigation = useNavigation();
  const heard = useRef<string>(undefined);
  useEffect(() => {
    if (!snap || showingSaved) return;
    const last = heard.current;
    heard.current = newestStored(snap.messages) ?? "";
    if (last === heard.current || !navigation.isFocused()) return;
    // Two voices at once are none. On a call the microphone would hear the second one, too.
    if (isReadAloud || currentCall() !== null) return;
    const answers = answersSince(snap, last);
    if (answers.length > 0) announce(answers.join("\n"));
  }, [snap, showingSaved, navigation, isReadAloud]);
}
