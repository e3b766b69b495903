/** What a chat does by voice: reading aloud, and calling its bot. None of it is there yet. */
import { router } from "expo-router";
import { useRef } from "react";
import { currentSessionGeneration } from "@/client/session/sessionGeneration";
import type { RosterBot } from "@/messages/types";
import { ringOnArrival } from "./send/switchBot";

/** Reads a reply aloud that was finished while the user was away. */
export const useAutoSpeakReply = () => useRef<(() => void) | null>(null);

export const useIsOnCall = (_botId: string | undefined) => false;

/** Without a way to call, the composer offers none. */
export const useThreadVoiceCall = () => ({ startVoiceCall: undefined, openBotChat });

/** Takes the place of the open chat. With `ring`, the bot answers with a call. */
function openBotChat({ id, name }: Pick<RosterBot, "id" | "name">, ring: boolean) {
  if (ring) ringOnArrival(id, currentSessionGeneration());
  router.replace({ pathname: "/thread", params: { botId: id, name } });
}
