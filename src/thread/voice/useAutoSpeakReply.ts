/** Speaks each finished reply of a bot that reads aloud, while the user looks at its chat. */
import { useNavigation } from "expo-router";
import { useEffect, useRef } from "react";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import type { RosterBot } from "@/messages/types";
import { appState } from "@/platform/appState";
import { currentCall } from "@/voice/call/callStore";
import { nextAutoSpeakAction, type SpokenMark } from "./nextAutoSpeakAction";
import { speakerOf } from "./speakers";

interface AutoSpeakOptions {
  botId: string | undefined;
  currentBot: RosterBot | undefined;
  history: { snap: ThreadSnapshot | null; showingSaved: boolean };
}

/** Gives the check, for whoever knows that the user has come back to the chat. */
export function useAutoSpeakReply({ botId, currentBot, history }: AutoSpeakOptions) {
  const { snap, showingSaved } = history;
  const navigation = useNavigation();
  const last = useRef<SpokenMark>({});
  const check = useRef<(() => void) | null>(null);
  check.current = () => {
    if (!botId || !currentBot) return;
    const next = nextAutoSpeakAction(last.current, {
      botId,
      // On a call the bot is heard anyway.
      autoSpeak: currentBot.autoSpeak === true && currentCall() === null,
      focused: appState.current() === "active" && navigation.isFocused(),
      snapshotReady: snap !== null && !showingSaved,
      runStatus: snap?.run?.status,
      messages: snap?.messages ?? [],
    });
    if (next.action === "wait") return;
    last.current = { botId, messageId: next.messageId };
    if (next.action === "speak") speak(next.text, currentBot);
  };
  useEffect(() => check.current?.(), [botId, currentBot, snap, showingSaved]);
  useEffect(() => appState.subscribe(() => check.current?.()), []);
  return check;
}

function speak(text: string, bot: RosterBot) {
  import("@/voice/speech/speak")
    .then(({ speakText }) => speakText(text, { botId: bot.id, speaker: speakerOf(bot) }))
    .catch(() => {});
}
