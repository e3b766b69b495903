/** What a bot does by itself. Routines are made by asking for them in its chat. */
import { router, useLocalSearchParams } from "expo-router";
import { useRef, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { alertFailure } from "@/client/errors/alertFailure";
import type { Routine } from "@/contract/bots/routines";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { deviceTimeZone } from "@/platform/timeZone";
import { BrandMoment } from "@/ui/brand/BrandMoment";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { LoadingIndicator } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { confirm } from "@/ui/sheets/confirm";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { loadBotRoutines, removeBotRoutine, setRoutineActive, useBotRoutines } from "./botRoutines";
import { RoutineList } from "./RoutineList";

export function Routines() {
  useI18n();
  const { botId = "", name = "" } = useLocalSearchParams<{ botId?: string; name?: string }>();
  const { routines, error } = useBotRoutines(botId);
  const { isDeleting, askToDelete } = useDeletion(botId);
  if (!routines?.length) {
    return (
      <NoRoutines
        isLoaded={routines !== undefined}
        hasFailed={error !== null}
        onRetry={() => void loadBotRoutines(botId)}
      />
    );
  }
  return (
    <SettingsPage>
      <RoutineList
        routines={routines}
        timeZone={deviceTimeZone()}
        canDelete={!isDeleting}
        onOpen={({ id: routineId }) => {
          const params = { botId, botName: name, routineId, origin: "profile" };
          router.push({ pathname: "/routine", params });
        }}
        onToggle={(routine, active) =>
          setRoutineActive(botId, routine, active, (failure) =>
            alertFailure(t("Could not update routine"), failure),
          )
        }
        onDelete={askToDelete}
      />
    </SettingsPage>
  );
}

function useDeletion(botId: string) {
  const isRunning = useRef(false);
  const [isDeleting, setDeleting] = useState(false);
  const remove = async (routineId: string) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setDeleting(true);
    try {
      await removeBotRoutine(botId, routineId);
    } catch (failure) {
      alertFailure(t("Could not delete routine"), failure);
    } finally {
      isRunning.current = false;
      setDeleting(false);
    }
  };
  const askToDelete = ({ id, name }: Routine) => {
    if (isRunning.current) return;
    const question = {
      title: name.trim() ? t('Delete "{name}"?', { name }) : t("Delete this routine?"),
      message: t("This permanently deletes the routine and its run history."),
      action: t("Delete"),
    };
    confirm(question, () => remove(id));
  };
  return { isDeleting, askToDelete };
}

interface EmptyProps {
  isLoaded: boolean;
  hasFailed: boolean;
  onRetry: () => void;
}

function NoRoutines({ isLoaded, hasFailed, onRetry }: EmptyProps) {
  const { mutedForeground } = useMobileTokens();
  const text = [typeScale.body, styles.text, { color: mutedForeground }];
  return (
    <View style={[styles.empty, { backgroundColor: native.groupedPage }]}>
      {isLoaded ? (
        <>
          <BrandMoment kind="empty-routines" size={112} />
          <Text style={text}>{t("Ask this Bot in chat to set up a routine.")}</Text>
        </>
      ) : hasFailed ? (
        <>
          <Text accessibilityRole="alert" accessibilityLiveRegion="assertive" style={text}>
            {t("Could not load routines")}
          </Text>
          <NativeActionButton
            label={t("Try Again")}
            prominence="secondary"
            variant="text"
            style={styles.retry}
            onPress={onRetry}
          />
        </>
      ) : (
        <LoadingIndicator />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24, gap: 16 },
  text: { textAlign: "center", maxWidth: 320 },
  retry: { alignSelf: "center" },
});
