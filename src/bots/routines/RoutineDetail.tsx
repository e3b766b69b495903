/** One routine: when it runs, what it asks of its bot, and how its runs went. */
import { router, useLocalSearchParams, useNavigation } from "expo-router";
import { useLayoutEffect } from "react";
import { StyleSheet, Text, View } from "react-native";
import type { Routine } from "@/contract/bots/routines";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { native } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { RoutineRunHistory } from "./RoutineRunHistory";
import { routineStatusLine } from "./routineTexts";
import { useBotRoutines } from "./useBotRoutines";

type Params = Partial<Record<"botId" | "botName" | "routineId" | "origin", string>>;

export function RoutineDetail() {
  useI18n();
  const { botId = "", botName, routineId = "", origin } = useLocalSearchParams<Params>();
  const list = useBotRoutines(botId, t("Could not load routine"));
  const routine = list.routines?.find(({ id }) => id === routineId);
  const title = routine?.name ?? t("Routine");
  const navigation = useNavigation();
  useLayoutEffect(() => navigation.setOptions({ title }), [navigation, title]);
  if (!routine) {
    const isIncomplete = !botId || !routineId;
    const notice = isIncomplete
      ? t("Routine link is incomplete")
      : t("This routine no longer exists");
    const isCertain = isIncomplete || list.isFresh;
    return (
      <SettingsPage>
        {isCertain ? <ErrorText>{notice}</ErrorText> : <LoadState {...list} data={routine} />}
      </SettingsPage>
    );
  }
  const openChat = () =>
    router.push({ pathname: "/thread", params: { botId, name: botName ?? t("Bot") } });
  return (
    <SettingsPage>
      <SettingsGroup>
        <SettingsRow title={routineStatusLine(routine)} />
      </SettingsGroup>
      <Prompt routine={routine} />
      {origin !== "profile" && (
        <NativeActionButton
          label={t("Open conversation")}
          prominence="secondary"
          fill={false}
          style={styles.button}
          onPress={openChat}
        />
      )}
      <RoutineRunHistory routineId={routineId} botName={botName} />
    </SettingsPage>
  );
}

function Prompt({ routine }: { routine: Routine }) {
  return (
    <View style={styles.prompt}>
      <Text
        accessibilityRole="header"
        style={[typeScale.caption, styles.heading, { color: native.secondaryLabel }]}
      >
        {t("Prompt")}
      </Text>
      <Text selectable style={[typeScale.body, { color: native.label }]}>
        {routine.prompt}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  prompt: { gap: 7, paddingHorizontal: 16 },
  heading: { textTransform: "uppercase" },
  button: { alignSelf: "center" },
});
