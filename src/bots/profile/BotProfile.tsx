/** A bot's face, and what belongs to it. */
import { router, useLocalSearchParams, useNavigation } from "expo-router";
import { useLayoutEffect } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { displayName } from "@/shared/identity/displayName";
import { BotAvatar } from "@/ui/bots/BotAvatar";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight } from "@/ui/tokens/tokens";
import { BotPlaces } from "./BotPlaces";
import { useProfileBot } from "./useProfileBot";

export function BotProfile() {
  const { t } = useI18n();
  const { botId = "", name } = useLocalSearchParams<{ botId?: string; name?: string }>();
  const { foreground } = useMobileTokens();
  const navigation = useNavigation();
  const { loaded, setNotifies } = useProfileBot(botId);
  const { data: bot } = loaded;
  const title = displayName(bot?.name ?? name, t("Bot"));
  useLayoutEffect(() => navigation.setOptions({ title }), [navigation, title]);
  return (
    <SettingsPage>
      <View style={styles.identity}>
        <View style={styles.face}>
          {bot && (
            <BotAvatar color={bot.color} avatarSet={bot.avatarSet} identity={bot.id} size={96} />
          )}
        </View>
        <Text accessibilityRole="header" style={[styles.name, { color: foreground }]}>
          {title}
        </Text>
        <NativeActionButton
          label={t("Edit")}
          prominence="secondary"
          style={styles.edit}
          onPress={() => router.push({ pathname: "/bot-settings", params: { botId } })}
        />
      </View>
      <BotPlaces botId={botId} name={title} />
      {botId !== "" && <LoadState inline {...loaded} />}
      {bot && (
        <SettingsGroup footer={t("Get notified when this Bot finishes or needs input")}>
          <SettingsSwitch
            label={t("Notifications")}
            value={bot.notifyOnFinish}
            onChange={(isOn) => void setNotifies(isOn)}
          />
        </SettingsGroup>
      )}
    </SettingsPage>
  );
}

const styles = StyleSheet.create({
  identity: { alignItems: "center", gap: 12 },
  face: { width: 96, height: 96 },
  edit: { alignSelf: "center" },
  name: {
    alignSelf: "stretch",
    fontSize: 22,
    lineHeight: 28,
    fontWeight: fontWeight.semibold,
    textAlign: "center",
  },
});
