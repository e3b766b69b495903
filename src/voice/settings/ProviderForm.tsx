/** Connects a voice provider, and chooses one of its voices. */
import { type ComponentProps, useState } from "react";
import { useStoredOnLeave } from "@/client/screen/useStoredOnLeave";
import {
  DEFAULT_COMPATIBLE_STT_MODEL,
  DEFAULT_COMPATIBLE_TTS_MODEL,
} from "@/contract/models/compatibleEndpoint";
import { OPENAI_COMPATIBLE_PROVIDER_ID } from "@/contract/models/limits";
import type { VoiceCatalogEntry } from "@/contract/models/voice";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow, SettingsRow } from "@/ui/controls/SettingsGroup";
import { useLeaveQuestion } from "@/ui/navigation/useLeaveQuestion";
import {
  canConnect,
  connectInput,
  type ProviderFields,
  SPEECH_MODEL_PROVIDER_ID,
  storedFields,
} from "./connectInput";
import type { useVoiceProviders } from "./useVoiceProviders";

const EXAMPLE_ADDRESS = "http://192.168.1.20:8880/v1";

/** What is stored by the button. The other field stores by itself. */
const FORM_FIELDS = ["baseUrl", "apiKey", "ttsModel", "sttModel"] as const;

interface Props {
  provider: VoiceCatalogEntry;
  providers: ReturnType<typeof useVoiceProviders>;
  disabled: boolean;
  run: (action: () => Promise<unknown>, fallback: string) => Promise<void>;
}

export function ProviderForm({ provider, providers, disabled, run }: Props) {
  const { t } = useI18n();
  const { credential, voices } = providers;
  // A field that is not being changed follows the server.
  const [typed, setTyped] = useState<Partial<ProviderFields>>({});
  const stored = storedFields(credential);
  const fields = { ...stored, ...typed };
  const { id, keyless } = provider;
  useLeaveQuestion(FORM_FIELDS.some((name) => fields[name].trim() !== stored[name]));
  const isOwnServer = id === OPENAI_COMPATIBLE_PROVIDER_ID;
  const field = (name: keyof ProviderFields): ComponentProps<typeof SettingsInputRow> => ({
    value: fields[name],
    onChangeText: (text) => setTyped((before) => ({ ...before, [name]: text })),
    autoCapitalize: "none",
    autoComplete: "off",
    autoCorrect: false,
  });

  const connect = () =>
    run(async () => {
      await providers.connect(connectInput(provider, fields, credential?.voiceId));
      setTyped({});
    }, t("Could not connect"));
  const saveSpeechModel = () => {
    const speechModel = fields.speechModel.trim();
    if (!credential || speechModel === credential.speechModel) return;
    void run(async () => {
      await providers.setSpeechModel(id, speechModel);
      setTyped(({ speechModel: _, ...others }) => others);
    }, t("Could not save that speech model"));
  };
  const speechModelField = useStoredOnLeave(saveSpeechModel);
  const connectLabel = !credential ? t("Connect") : isOwnServer ? t("Reconnect") : t("Replace key");
  const keyHint = credential ? t("Paste a replacement key") : t("Paste your API key");
  return (
    <>
      <SettingsGroup label={provider.name}>
        {isOwnServer && (
          <SettingsInputRow
            {...field("baseUrl")}
            accessibilityLabel={t("Server URL")}
            placeholder={EXAMPLE_ADDRESS}
            inputMode="url"
          />
        )}
        {!keyless && (
          <SettingsInputRow
            {...field("apiKey")}
            accessibilityLabel={t("API key")}
            placeholder={isOwnServer ? t("Optional") : keyHint}
            secureTextEntry
            textContentType="none"
            importantForAutofill="no"
          />
        )}
      </SettingsGroup>
      {isOwnServer && (
        <>
          <SettingsGroup label={t("Speech model")}>
            <SettingsInputRow
              {...field("ttsModel")}
              accessibilityLabel={t("Speech model")}
              placeholder={DEFAULT_COMPATIBLE_TTS_MODEL}
            />
          </SettingsGroup>
          <SettingsGroup label={t("Transcription model")}>
            <SettingsInputRow
              {...field("sttModel")}
              accessibilityLabel={t("Transcription model")}
              placeholder={DEFAULT_COMPATIBLE_STT_MODEL}
            />
          </SettingsGroup>
        </>
      )}
      {!(keyless && credential) && (
        <NativeActionButton
          label={connectLabel}
          prominence={credential ? "secondary" : "primary"}
          fill
          disabled={disabled || !canConnect(provider, fields)}
          onPress={() => void connect()}
        />
      )}
      {credential && id === SPEECH_MODEL_PROVIDER_ID && (
        <SettingsGroup label={t("Speech model")}>
          <SettingsInputRow
            {...field("speechModel")}
            accessibilityLabel={t("Speech model")}
            placeholder={t("Optional")}
            editable={!disabled}
            {...speechModelField}
          />
        </SettingsGroup>
      )}
      <SettingsGroup label={t("Voice")}>
        {voices?.map((voice) => (
          <SettingsRow
            key={voice.id}
            title={voice.label}
            checked={voice.id === credential?.voiceId}
            disabled={disabled}
            dimmed={disabled}
            onPress={() =>
              void run(() => providers.setVoice(id, voice.id), t("Could not save that voice"))
            }
          />
        ))}
      </SettingsGroup>
    </>
  );
}
