/** Whether a bot reads its replies aloud, and in which of the device's voices. */
import { useRef } from "react";
import { useLoaded } from "@/client/useLoaded";
import { useI18n } from "@/i18n/useI18n";
import { MenuPickerMenu } from "@/ui/controls/MenuPicker";
import { SettingsGroup, SettingsRow, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { loadDeviceVoiceEnabled } from "@/voice/speech/deviceVoicePreference";
import { stopVoicePlayback } from "@/voice/speech/playback";
import { deviceVoices, setVoiceForBot, voiceForBot, voiceLabel } from "@/voice/speech/voiceForBot";

interface Props {
  botId: string;
  /** As it stands in the form. */
  name: string;
  autoSpeak: boolean;
  onAutoSpeakChange: (autoSpeak: boolean) => void;
  onError: (text: string | undefined) => void;
}

export function BotVoiceGroup({ botId, name, autoSpeak, onAutoSpeakChange, onError }: Props) {
  const { t } = useI18n();
  const { data, error, reload, chooseVoice } = useDeviceVoice(botId, name, onError);
  const label = t("Device voice");
  const choices = data?.voices.map((voice) => ({
    key: voice.identifier,
    label: voiceLabel(voice),
  }));
  const chosen = choices?.find(({ key }) => key === data?.chosen);
  const value = chosen?.label ?? t("Default");
  return (
    <SettingsGroup label={t("Voice")}>
      <SettingsSwitch
        label={t("Read replies aloud")}
        value={autoSpeak}
        onChange={onAutoSpeakChange}
      />
      {error && (
        <SettingsRow
          title={label}
          value={t("Could not load voices")}
          valueTone="destructive"
          onPress={() => void reload()}
        />
      )}
      {!error && choices && choices.length > 1 && (
        <MenuPickerMenu label={label} choices={choices} value={chosen?.key} onChange={chooseVoice}>
          <SettingsRow
            title={label}
            value={value}
            chevron="down"
            accessibilityRole="button"
            accessibilityLabel={label}
            aria-valuetext={value}
          />
        </MenuPickerMenu>
      )}
      {!error && choices && choices.length <= 1 && <SettingsRow title={label} value={value} />}
    </SettingsGroup>
  );
}

/** There is nothing to choose while a provider speaks. */
function useDeviceVoice(botId: string, name: string, onError: Props["onError"]) {
  const { t } = useI18n();
  const loaded = useLoaded(
    async () => {
      if (!(await loadDeviceVoiceEnabled().catch(() => false))) return undefined;
      const [voices, chosen] = await Promise.all([deviceVoices(), voiceForBot(botId)]);
      return { voices, chosen };
    },
    undefined,
    botId,
  );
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
