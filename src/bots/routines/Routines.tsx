/** What a bot does by itself. Routines are made by asking for them in its chat. */
import { router, useLocalSearchParams } from "expo-router";
import { StyleSheet, Text, View } from "react-native";
import { alertFailure } from "@/client/errors/alertFailure";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import type { Routine } from "@/contract/bots/routines";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { deviceTimeZone } from "@/platform/timeZone";
import { BrandMoment } from "@/ui/brand/BrandMoment";
import { LoadFailure, LoadingIndicator } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { confirm } from "@/ui/sheets/confirm";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { RoutineList } from "./RoutineList";
import { useBotRoutines } from "./useBotRoutines";

export function Routines() {
  useI18n();
  const { botId = "", name = "" } = useLocalSearchParams<{ botId?: string; name?: string }>();
  const { routines, error, reload, setActive, remove } = useBotRoutines(botId);
  const { busy, run } = useOneAtATime();
  if (!routines?.length) {
    return (
      <NoRoutines
        isLoaded={routines !== undefined}
        hasFailed={error !== undefined}
        onRetry={() => void reload()}
      />
    );
  }
  const askToDelete = (routine: Routine) => {
    const question = {
      title: routine.name.trim()
        ? t('Delete "{name}"?', { name: routine.name })
        : t("Delete this routine?"),
      message: t("This permanently deletes the routine and its run history."),
      action: t("Delete"),
    };
    const deleteIt = () =>
      remove(routine.id).catch((failure) => alertFailure(t("Could not delete routine"), failure));
    confirm(question, () => run(deleteIt));
  };
  return (
    <SettingsPage>
      <RoutineList
        routines={routines}
        timeZone={deviceTimeZone()}
        canDelete={!busy}
        onOpen={({ id: routineId }) => {
          const params = { botId, botName: name, routineId, origin: "profile" };
          router.push({ pathname: "/routine", params });
        }}
        onToggle={(routine, active) => void setActive(routine, active)}
        onDelete={askToDelete}
      />
    </SettingsPage>
  );
}

interface EmptyProps {
  isLoaded: boolean;
  hasFailed: boolean;
  onRetry: () => void;
}

function NoRoutines({ isLoaded, hasFailed, onRetry }: EmptyProps) {
  const { mutedForeground } = useMobileTokens();
  return (
    <View style={[styles.empty, { backgroundColor: native.groupedPage }]}>
      {isLoaded ? (
        <>
          <BrandMoment kind="empty-routines" size={112} />
          <Text style={[typeScale.body, styles.text, { color: mutedForeground }]}>
            {t("Ask this Bot in chat to set up a routine.")}
          </Text>
        </>
      ) : hasFailed ? (
        <LoadFailure
          message={t("Could not load routines")}
          action={t("Try Again")}
          onRetry={onRetry}
        />
      ) : (
        <LoadingIndicator />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24, gap: 16 },
  text: { textAlign: "center", maxWidth: 320 },
});
