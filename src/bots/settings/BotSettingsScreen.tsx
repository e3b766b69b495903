/** Changes a bot: its name and colour, what it should do, and what other bots know of it. */
import { router, useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import type { Bot } from "@/contract/bots/bots";
import {
  BOT_COLORS,
  BOT_DESCRIPTION_MAX_LENGTH,
  BOT_INSTRUCTIONS_MAX_LENGTH,
  BOT_NAME_MAX_LENGTH,
} from "@/contract/bots/botValues";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { BotAvatar } from "@/ui/bots/BotAvatar";
import { botColorValue } from "@/ui/bots/BotDot";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import {
  SettingsGroup,
  SettingsInputRow,
  SettingsLabel,
  SettingsRow,
  SettingsSwitch,
} from "@/ui/controls/SettingsGroup";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { useBot } from "./useBot";
import { useNotifications } from "./useNotifications";

export function BotSettingsScreen() {
  const { botId } = useLocalSearchParams<{ botId?: string }>();
  useI18n();
  const { background, destructive, mutedForeground } = useMobileTokens();
  const { bot, error } = useBot(botId);
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      style={{ backgroundColor: background }}
      contentContainerStyle={styles.content}
    >
      {bot ? (
        <BotForm key={bot.id} bot={bot} />
      ) : error ? (
        <Text accessibilityRole="alert" style={[typeScale.secondary, { color: destructive }]}>
          {error}
        </Text>
      ) : (
        <ActivityIndicator accessibilityLabel={t("Loading…")} color={mutedForeground} />
      )}
    </ScrollView>
  );
}

function BotForm({ bot }: { bot: Bot }) {
  const { destructive } = useMobileTokens();
  const { notifies, setNotifies } = useNotifications(bot);
  const { edited, edit, changes, saving, error, save, clear } = useEdits(bot);
  const hasChanges = Object.keys(changes).length > 0;
  return (
    <>
      <View style={styles.face}>
        <BotAvatar color={edited.color} avatarSet={bot.avatarSet} identity={bot.id} size={72} />
      </View>
      <SettingsGroup label={t("Name")}>
        <SettingsInputRow
          accessibilityLabel={t("Name")}
          maxLength={BOT_NAME_MAX_LENGTH}
          value={edited.name}
          onChangeText={(name) => edit({ name })}
        />
      </SettingsGroup>
      <ColorChoice color={edited.color} onChange={(color) => edit({ color })} />
      <SettingsGroup label={t("Notifications")}>
        <SettingsSwitch
          label={t("When it finishes or needs input")}
          value={notifies}
          onChange={setNotifies}
        />
      </SettingsGroup>
      <SettingsGroup label={t("Instructions")}>
        <SettingsInputRow
          multiline
          accessibilityLabel={t("Instructions")}
          maxLength={BOT_INSTRUCTIONS_MAX_LENGTH}
          value={edited.instructions}
          onChangeText={(instructions) => edit({ instructions })}
        />
      </SettingsGroup>
      <SettingsGroup label={t("How other bots see it")}>
        <SettingsInputRow
          multiline
          accessibilityLabel={t("How other bots see it")}
          placeholder={t("What this bot is for")}
          maxLength={BOT_DESCRIPTION_MAX_LENGTH}
          value={edited.description}
          onChangeText={(description) => edit({ description })}
        />
      </SettingsGroup>
      <SettingsGroup>
        <SettingsRow destructive title={t("Clear conversation")} onPress={clear} />
      </SettingsGroup>
      {error && (
        <Text accessibilityRole="alert" style={[typeScale.secondary, { color: destructive }]}>
          {error}
        </Text>
      )}
      {hasChanges && (
        <NativeActionButton
          label={saving ? t("Saving…") : t("Save")}
          prominence="primary"
          disabled={saving || edited.name.trim() === ""}
          onPress={() => void save()}
        />
      )}
    </>
  );
}

type Edited = Pick<Bot, "name" | "color" | "instructions" | "description">;

function useEdits(bot: Bot) {
  const [edited, setEdited] = useState<Edited>(bot);
  const [saving, setSaving] = useState(false);
  const [error, setError] = useState<string>();
  const name = edited.name.trim();
  const description = edited.description.trim();
  const changes = {
    ...(name !== bot.name && { name }),
    ...(edited.color !== bot.color && { color: edited.color }),
    ...(description !== bot.description && { description }),
    // The server refuses when somebody else has changed them meanwhile.
    ...(edited.instructions !== bot.instructions && {
      instructions: edited.instructions,
      expectedInstructions: bot.instructions,
    }),
  };
  const leave = () => (router.canGoBack() ? router.back() : router.replace("/"));
  const run = async (request: () => Promise<unknown>, fallback?: string) => {
    setSaving(true);
    setError(undefined);
    try {
      await request();
      leave();
    } catch (failure) {
      setError(errorText(failure, fallback));
    } finally {
      setSaving(false);
    }
  };
  const clearNow = () => void run(() => rpc("threads/clear", { botId: bot.id }));
  return {
    edited,
    edit: (part: Partial<Edited>) => setEdited((before) => ({ ...before, ...part })),
    changes,
    saving,
    error,
    save: () =>
      run(() => rpc("bots/update", { botId: bot.id, ...changes }), t("Could not save bot")),
    clear: () =>
      dialogs.alert(t("Clear conversation"), undefined, [
        { text: t("Cancel"), style: "cancel" },
        { text: t("Clear conversation"), style: "destructive", onPress: clearNow },
      ]),
  };
}

interface ColorProps {
  color: string;
  onChange: (color: string) => void;
}

function ColorChoice({ color, onChange }: ColorProps) {
  const { foreground } = useMobileTokens();
  const current = botColorValue(color);
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={t("Color")} style={styles.colors}>
      <SettingsLabel>{t("Color")}</SettingsLabel>
      <View style={styles.swatches}>
        {BOT_COLORS.map((each, at) => (
          <Pressable
            key={each}
            accessibilityRole="radio"
            accessibilityLabel={t("Color {number}", { number: String(at + 1) })}
            accessibilityState={{ checked: each === current }}
            hitSlop={4}
            onPress={() => onChange(each)}
            style={[
              styles.swatch,
              { backgroundColor: each, borderColor: each === current ? foreground : each },
            ]}
          />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { width: "100%", maxWidth: 640, alignSelf: "center", padding: 16, gap: 20 },
  face: { alignItems: "center" },
  colors: { gap: 8 },
  swatches: { flexDirection: "row", flexWrap: "wrap", gap: 12, paddingHorizontal: 4 },
  swatch: { width: 36, height: 36, borderRadius: 18, borderWidth: 3 },
});
