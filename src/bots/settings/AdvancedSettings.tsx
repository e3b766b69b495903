/** What few people change of a bot. */
import { StyleSheet, View } from "react-native";
import { ComputerModePicker } from "@/computer/ComputerModePicker";
import { BOT_DESCRIPTION_MAX_LENGTH, BOT_INSTRUCTIONS_MAX_LENGTH } from "@/contract/bots/botValues";
import { t } from "@/i18n/translate";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import {
  SettingsGroup,
  SettingsHeading,
  SettingsLabel,
  SettingsRow,
  SettingsSwitch,
} from "@/ui/controls/SettingsGroup";
import { PageError } from "@/ui/layout/PageMessages";
import { confirm } from "@/ui/sheets/confirm";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { BotModelSection } from "./BotModelSection";
import { BotVoiceGroup } from "./BotVoiceGroup";
import { GrowingTextInput } from "./GrowingTextInput";
import { InstructionHistory } from "./InstructionHistory";
import { type BotForm, useEdited } from "./useBotForm";

export function AdvancedSettings(form: BotForm) {
  const { bot, edit, model, crossesSpaces, managesFleet, clearConversation } = form;
  const computerMode = useEdited(form, "computerMode");
  const autoSpeak = useEdited(form, "autoSpeak");
  const clear = t("Clear conversation");
  const permit = (permission: typeof crossesSpaces) => (isOn: boolean) => {
    form.setError(undefined);
    permission.update(isOn);
  };
  return (
    <>
      <BotModelSection botId={bot.id} model={model} />
      <PageError onRetry={() => void model.loaded.reload()}>{model.loaded.error}</PageError>
      <View style={styles.field}>
        <SettingsLabel>{t("Computer")}</SettingsLabel>
        <ComputerModePicker
          plain
          value={computerMode}
          onChange={(mode) => edit({ computerMode: mode })}
        />
      </View>
      <BotVoiceGroup
        voice={form.voice}
        autoSpeak={autoSpeak}
        onAutoSpeakChange={(isOn) => edit({ autoSpeak: isOn })}
      />
      <SettingsGroup label={t("Permissions")}>
        <SettingsSwitch
          label={t("Allow cross-space bot communication")}
          value={crossesSpaces.value}
          onChange={permit(crossesSpaces)}
        />
        <SettingsSwitch
          label={t("Manage the bots it creates")}
          value={managesFleet.value}
          onChange={permit(managesFleet)}
        />
      </SettingsGroup>
      <Instructions {...form} />
      <Description {...form} />
      <SettingsGroup>
        <SettingsRow
          title={t("Export")}
          trailing={<NativeSymbol android="download-outline" size={20} />}
          onPress={() => void form.exportAll()}
        />
        <SettingsRow
          destructive
          title={clear}
          onPress={() => confirm({ title: clear, action: clear }, clearConversation)}
        />
      </SettingsGroup>
    </>
  );
}

function Instructions(form: BotForm) {
  const { bot, edit, saving, restoreInstructions } = form;
  const instructions = useEdited(form, "instructions");
  const { muted } = useMobileTokens();
  const versions = bot.instructionHistory ?? [];
  return (
    <View style={styles.field}>
      <SettingsHeading label={t("Instructions")}>
        {versions.length > 0 && (
          // The history goes with the first letter that is typed, and the field stays where it is.
          <View style={styles.history}>
            {instructions === bot.instructions && (
              <InstructionHistory
                versions={versions}
                disabled={saving}
                onRestore={(versionId) => void restoreInstructions(versionId)}
              />
            )}
          </View>
        )}
      </SettingsHeading>
      <SettingsGroup>
        <GrowingTextInput
          label={t("Instructions")}
          backgroundColor={muted}
          maxLength={BOT_INSTRUCTIONS_MAX_LENGTH}
          value={instructions}
          onChangeText={(text) => edit({ instructions: text })}
        />
      </SettingsGroup>
    </View>
  );
}

function Description(form: BotForm) {
  const description = useEdited(form, "description");
  return (
    <SettingsGroup label={t("How other bots see it")}>
      <View style={styles.description}>
        <GrowingTextInput
          label={t("How other bots see it")}
          placeholder={t("What this bot is for")}
          inset={0}
          maxLength={BOT_DESCRIPTION_MAX_LENGTH}
          value={description}
          onChangeText={(text) => form.edit({ description: text })}
        />
      </View>
    </SettingsGroup>
  );
}

const styles = StyleSheet.create({
  field: { gap: 7 },
  history: { height: 44 },
  description: { padding: 16 },
});
