/** Whether a bot reads its replies aloud, and in which of the device's voices. */
import { useI18n } from "@/i18n/useI18n";
import { MenuPickerMenu } from "@/ui/controls/MenuPicker";
import { SettingsGroup, SettingsRow, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { voiceLabel } from "@/voice/speech/voiceForBot";
import type { useDeviceVoice } from "./useDeviceVoice";

interface Props {
  voice: ReturnType<typeof useDeviceVoice>;
  autoSpeak: boolean;
  onAutoSpeakChange: (autoSpeak: boolean) => void;
}

export function BotVoiceGroup({ voice, autoSpeak, onAutoSpeakChange }: Props) {
  const { t } = useI18n();
  const { data, error, reload, chooseVoice } = voice;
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
