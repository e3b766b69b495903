/** Changes a bot: its name and colour, what it should do, and what other bots know of it. */
import { router, useLocalSearchParams } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import type { Bot } from "@/contract/bots/bots";
import {
  BOT_DESCRIPTION_MAX_LENGTH,
  BOT_INSTRUCTIONS_MAX_LENGTH,
  BOT_NAME_MAX_LENGTH,
} from "@/contract/bots/botValues";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { BotDot } from "@/ui/bots/BotDot";
import { NameDialog } from "@/ui/controls/NameDialog";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import {
  SettingsGroup,
  SettingsLabel,
  SettingsRow,
  SettingsSwitch,
} from "@/ui/controls/SettingsGroup";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { BotModelSection } from "./BotModelSection";
import { BotVoiceGroup } from "./BotVoiceGroup";
import { ColorChoice } from "./ColorChoice";
import { GrowingTextInput } from "./GrowingTextInput";
import { InstructionHistory } from "./InstructionHistory";
import { useBot } from "./useBot";
import { useBotForm } from "./useBotForm";

export function BotSettingsScreen() {
  const { botId } = useLocalSearchParams<{ botId?: string }>();
  useI18n();
  const { background, mutedForeground } = useMobileTokens();
  const { bot, error } = useBot(botId);
  return (
    <KeyboardAvoidingView behavior="padding" style={[styles.page, { backgroundColor: background }]}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={styles.content}
      >
        {bot && <BotForm key={bot.id} loaded={bot} />}
        <Failure text={error} />
        {botId && !bot && !error && (
          <ActivityIndicator accessibilityLabel={t("Loading…")} color={mutedForeground} />
        )}
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

function Failure({ text }: { text: string | undefined }) {
  const { destructive } = useMobileTokens();
  if (!text) return null;
  return (
    <Text accessibilityRole="alert" style={[typeScale.secondary, { color: destructive }]}>
      {text}
    </Text>
  );
}

function BotForm({ loaded }: { loaded: Bot }) {
  const form = useBotForm(loaded);
  const { edited, edit, name, notifies, hasChanges, saving, error, save } = form;
  const [isAdvanced, setAdvanced] = useState(false);
  usePickedModel((key) => {
    setAdvanced(true);
    form.model.select(key);
  });
  return (
    <>
      <View style={styles.dot}>
        <BotDot color={edited.color} identity={loaded.id} size={14} />
      </View>
      <Name value={name.value} onCommit={name.update} />
      <ColorChoice value={edited.color} onChange={(color) => edit({ color })} />
      <SettingsGroup label={t("Notifications")}>
        <SettingsSwitch
          label={t("When it finishes or needs input")}
          value={notifies.value}
          onChange={notifies.update}
        />
      </SettingsGroup>
      <SettingsGroup>
        <SettingsRow
          title={t("Advanced")}
          chevron={isAdvanced ? "down" : "right"}
          accessibilityState={{ expanded: isAdvanced }}
          onPress={() => setAdvanced(!isAdvanced)}
        />
      </SettingsGroup>
      {isAdvanced && <Advanced {...form} />}
      <Failure text={error} />
      {hasChanges && (
        <NativeActionButton
          label={saving ? t("Saving…") : t("Save")}
          prominence="primary"
          disabled={saving || name.value.trim() === ""}
          onPress={() => void save()}
        />
      )}
    </>
  );
}

/** Takes what was picked on the screen of models, once. */
function usePickedModel(take: (key: string) => void) {
  const { model } = useLocalSearchParams<{ model?: string }>();
  const latest = useRef(take);
  latest.current = take;
  useEffect(() => {
    if (model === undefined) return;
    router.setParams({ model: undefined });
    latest.current(model);
  }, [model]);
}

interface NameProps {
  value: string;
  onCommit: (name: string) => void;
}

function Name({ value, onCommit }: NameProps) {
  const { foreground } = useMobileTokens();
  const [draft, setDraft] = useState<string>();
  const commit = (typed: string) => {
    if (typed.length > BOT_NAME_MAX_LENGTH) return;
    setDraft(undefined);
    const name = typed.trim();
    if (name) onCommit(name);
  };
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t("Edit name")}
        accessibilityValue={{ text: value }}
        onPress={() => setDraft(value)}
        style={styles.name}
      >
        <Text style={[typeScale.title, { color: foreground }]}>{value}</Text>
      </Pressable>
      {draft !== undefined && (
        <NameDialog
          draft={draft}
          saving={false}
          onChange={setDraft}
          onSave={commit}
          onClose={() => setDraft(undefined)}
        />
      )}
    </>
  );
}

function Advanced(form: ReturnType<typeof useBotForm>) {
  const { bot, edited, edit, saving, restoreInstructions, clearConversation } = form;
  const { muted } = useMobileTokens();
  const versions = bot.instructionHistory ?? [];
  const confirmClear = () =>
    dialogs.alert(t("Clear conversation"), undefined, [
      { text: t("Cancel"), style: "cancel" },
      {
        text: t("Clear conversation"),
        style: "destructive",
        onPress: () => void clearConversation(),
      },
    ]);
  return (
    <View style={styles.advanced}>
      <BotModelSection botId={bot.id} model={form.model} />
      <BotVoiceGroup
        botId={bot.id}
        name={form.name.value}
        autoSpeak={edited.autoSpeak}
        onAutoSpeakChange={(autoSpeak) => edit({ autoSpeak })}
        onError={form.setError}
      />
      <View style={styles.field}>
        <View style={styles.heading}>
          <SettingsLabel>{t("Instructions")}</SettingsLabel>
          {versions.length > 0 && edited.instructions === bot.instructions && (
            <InstructionHistory
              versions={versions}
              disabled={saving}
              onRestore={(versionId) => void restoreInstructions(versionId)}
            />
          )}
        </View>
        <GrowingTextInput
          label={t("Instructions")}
          backgroundColor={muted}
          maxLength={BOT_INSTRUCTIONS_MAX_LENGTH}
          value={edited.instructions}
          onChangeText={(instructions) => edit({ instructions })}
        />
      </View>
      <SettingsGroup label={t("How other bots see it")}>
        <View style={styles.description}>
          <GrowingTextInput
            label={t("How other bots see it")}
            placeholder={t("What this bot is for")}
            inset={0}
            maxLength={BOT_DESCRIPTION_MAX_LENGTH}
            value={edited.description}
            onChangeText={(description) => edit({ description })}
          />
        </View>
      </SettingsGroup>
      <SettingsGroup>
        <SettingsRow destructive title={t("Clear conversation")} onPress={confirmClear} />
      </SettingsGroup>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { width: "100%", maxWidth: 640, alignSelf: "center", padding: 16, gap: 20 },
  dot: { alignItems: "center" },
  name: { minHeight: 44, alignItems: "center", justifyContent: "flex-end" },
  advanced: { gap: 24 },
  field: { gap: 7 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  description: { padding: 16 },
});
