/** Which of the device's voices a bot has. */
import { useRef } from "react";
import { useLoaded } from "@/client/screen/useLoaded";
import { t } from "@/i18n/translate";
import { loadDeviceVoiceEnabled } from "@/voice/speech/deviceVoicePreference";
import { stopVoicePlayback } from "@/voice/speech/playback";
import { deviceVoices, setVoiceForBot, voiceForBot } from "@/voice/speech/voiceForBot";

/** `name` is the bot's as it stands in the form. */
export function useDeviceVoice(
  botId: string,
  name: string,
  onError: (text: string | undefined) => void,
) {
  const loaded = useLoaded({
    queryKey: ["device voice", botId],
    async queryFn() {
      // There is nothing to choose while a provider speaks.
      if (!(await loadDeviceVoiceEnabled().catch(() => false))) return null;
      const [voices, chosen] = await Promise.all([deviceVoices(), voiceForBot(botId)]);
      return { voices, chosen };
    },
  });
  const { data, save } = loaded;
  const turn = useRef(0);
  const chooseVoice = async (chosen: string) => {
    if (!data) return;
    turn.current += 1;
    const own = turn.current;
    stopVoicePlayback();
    onError(undefined);
    try {
      await save({ ...data, chosen }, () => setVoiceForBot(botId, chosen));
    } catch {
      if (own === turn.current) onError(t("Could not save that voice"));
      return;
    }
    if (own !== turn.current) return;
    const bot = name.trim();
    const sample = bot ? t("Hi, I'm {name}.", { name: bot }) : t("Hi, this is how I'll sound.");
    const { speakWithDeviceVoice } = await import("@/voice/speech/speak");
    if (own === turn.current) await speakWithDeviceVoice(sample, { botId }).catch(() => {});
  };
  return { ...loaded, chooseVoice: (chosen: string) => void chooseVoice(chosen) };
}
