import { useRef } from "react";
import { alertFailure } from "@/client/errors/alertFailure";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { t } from "@/i18n/translate";
import { withGrowth } from "../history/growth";
import type { ThreadHistory } from "../types";
import { offerVoiceSettings } from "./offerVoiceSettings";
import { type ReadingChat, textsToRead } from "./readAloud";

/** Reads a chat aloud, from the chosen message on. The function stays the same. */
export function useSpeakMessages(chat: ReadingChat & { history: Pick<ThreadHistory, "growing"> }) {
  const latest = useRef(chat);
  latest.current = chat;
  const { current: speak } = useRef(async (message: ThreadMessage) => {
    const { history, ...drawn } = latest.current;
    const visibleMessages = withGrowth(drawn.visibleMessages, history.growing.get());
    const texts = textsToRead(message, { ...drawn, visibleMessages });
    if (texts.length === 0) return;
    try {
      const { speakQueue } = await import("@/voice/speech/speak");
      if (await speakQueue(texts)) return;
      offerVoiceSettings(
        t("Could not speak"),
        t("Add a voice provider in Voice settings."),
        t("Cancel"),
      );
    } catch (failure) {
      alertFailure(t("Could not speak"), failure);
    }
  });
  return speak;
}
