/** Connects a server of one's own: its address, its models, and what they can do. */
import { View } from "react-native";
import {
  isOllamaCloudBaseUrl,
  OPENAI_COMPATIBLE_BASE_URL_HINT,
  savedCompatibleEndpointMatches,
} from "@/contract/models/compatibleEndpoint";
import { useI18n } from "@/i18n/useI18n";
import { savedCompatibleModelIds } from "@/shared/models/compatibleModels";
import { compatibleConnectionReady } from "@/shared/models/connectionForm";
import { COMPATIBLE_THINKING_LEVELS } from "@/shared/models/thinkingLevels";
import { HeaderRowsEditor } from "@/ui/controls/HeaderRowsEditor";
import { MenuPicker } from "@/ui/controls/MenuPicker";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsFold } from "@/ui/controls/SettingsFold";
import {
  SettingsFooter,
  SettingsGroup,
  SettingsInputRow,
  SettingsSwitch,
} from "@/ui/controls/SettingsGroup";
import { verbatim } from "@/ui/controls/verbatim";
import { thinkingLevelLabel } from "../thinkingLevelLabel";
import { ConnectionStatus } from "./ConnectionStatus";
import { type ConnectionProps, LimitField, MaxTokensField, SecretInput } from "./fields";
import { ServerModels } from "./ServerModels";
import { useServerProbe } from "./useServerProbe";

export function CompatibleConnection(props: ConnectionProps) {
  const { t } = useI18n();
  const { connection, disabled } = props;
  const { form, credential, edit, clearFeedback } = connection;
  const probe = useServerProbe(connection);
  const updateBaseUrl = (baseUrl: string) => {
    // Headers and models belong to the server for which they were saved.
    const enabledModelIds = savedCompatibleModelIds(credential, baseUrl);
    edit({ baseUrl, headerRows: null, enabledModelIds });
    probe.reset();
    clearFeedback();
  };
  return (
    <>
      <View style={{ gap: 12 }}>
        <SettingsGroup label={t("Server URL")}>
          <SettingsInputRow
            {...verbatim}
            accessibilityLabel={t("OpenAI-compatible server URL")}
            placeholder="http://127.0.0.1:8000/v1"
            keyboardType="url"
            editable={!disabled}
            value={form.baseUrl}
            onChangeText={updateBaseUrl}
          />
        </SettingsGroup>
        <NativeActionButton
          fill
          prominence="secondary"
          label={probe.probing ? t("Finding…") : t("Find models")}
          disabled={disabled || probe.probing || form.baseUrl.trim() === ""}
          onPress={probe.find}
        />
      </View>
      {!isOllamaCloudBaseUrl(form.baseUrl) && (
        <SettingsFold title={t("Setup help")}>
          <SettingsFooter>{t(OPENAI_COMPATIBLE_BASE_URL_HINT)}</SettingsFooter>
        </SettingsFold>
      )}
      <ServerModels connection={connection} probe={probe} disabled={disabled} />
      <SettingsFold title={t("Advanced")}>
        <Abilities {...props} />
        <Headers {...props} cancelProbe={probe.cancel} />
        <Limits {...props} />
      </SettingsFold>
      <KeyAndSave {...props} cancelProbe={probe.cancel} />
      <ConnectionStatus {...props} />
    </>
  );
}

function Abilities({ connection, disabled }: ConnectionProps) {
  const { t } = useI18n();
  const { form, edit } = connection;
  return (
    <SettingsGroup>
      <SettingsSwitch
        label={t("Supports thinking")}
        value={form.reasoning}
        disabled={disabled}
        onChange={(reasoning) => edit({ reasoning, ...(!reasoning && { thinkingLevel: null }) })}
      />
      {form.reasoning && (
        <MenuPicker
          label={t("Reasoning effort")}
          choices={[
            { key: "", label: t("Default") },
            ...COMPATIBLE_THINKING_LEVELS.map((level) => ({
              key: level,
              label: thinkingLevelLabel(level, t),
            })),
          ]}
          value={form.thinkingLevel ?? ""}
          disabled={disabled}
          onChange={(key) =>
            edit({
              thinkingLevel: COMPATIBLE_THINKING_LEVELS.find((level) => level === key) ?? null,
            })
          }
        />
      )}
      <SettingsSwitch
        label={t("Supports images")}
        value={form.supportsImages}
        disabled={disabled}
        onChange={(supportsImages) => edit({ supportsImages })}
      />
    </SettingsGroup>
  );
}

/** What changes the question ends a search that is under way. */
type QuestionProps = ConnectionProps & { cancelProbe: () => void };

function Headers({ connection, disabled, cancelProbe }: QuestionProps) {
  const { form, credential, edit, clearFeedback } = connection;
  const isSaved = savedCompatibleEndpointMatches(form.baseUrl, credential?.baseUrl);
  const savedNames = (isSaved && credential?.headerNames) || [];
  return (
    <HeaderRowsEditor
      rows={form.headerRows ?? savedNames.map((name) => ({ name, value: "" }))}
      disabled={disabled}
      savedValuePlaceholder={({ name }) => savedNames.includes(name)}
      onChange={(headerRows) => {
        edit({ headerRows });
        cancelProbe();
        clearFeedback();
      }}
    />
  );
}

function Limits({ connection, disabled }: ConnectionProps) {
  const { t } = useI18n();
  const { form, edit } = connection;
  return (
    <>
      <LimitField
        label={t("Context limit")}
        value={form.contextWindow}
        maxLength={7}
        disabled={disabled}
        onChange={(contextWindow) => edit({ contextWindow })}
      />
      <MaxTokensField connection={connection} disabled={disabled} />
      {form.supportsImages && (
        <LimitField
          label={t("Maximum images per request")}
          value={form.maxImagesPerPrompt}
          maxLength={4}
          disabled={disabled}
          onChange={(maxImagesPerPrompt) => edit({ maxImagesPerPrompt })}
        />
      )}
    </>
  );
}

function KeyAndSave({ connection, disabled, cancelProbe }: QuestionProps) {
  const { t } = useI18n();
  const { selected, form, credential, edit, clearFeedback, busy, save } = connection;
  if (selected?.auth === "oauth") return null;
  const isCloud = isOllamaCloudBaseUrl(form.baseUrl);
  const usual = credential?.hasKey ? t("Paste a replacement key") : t("Optional");
  const key = (
    <SettingsGroup label={isCloud ? t("API key") : undefined}>
      <SecretInput
        label={t("API key")}
        placeholder={isCloud ? t("Ollama API key") : usual}
        editable={!disabled}
        value={form.apiKey}
        onChangeText={(apiKey) => {
          edit({ apiKey });
          cancelProbe();
          clearFeedback();
        }}
      />
    </SettingsGroup>
  );
  return (
    <>
      {isCloud ? key : <SettingsFold title={t("API key")}>{key}</SettingsFold>}
      <NativeActionButton
        fill
        label={busy === "connection" ? t("Saving…") : t("Save")}
        disabled={disabled || !compatibleConnectionReady(form, credential)}
        onPress={() => save()}
      />
    </>
  );
}
