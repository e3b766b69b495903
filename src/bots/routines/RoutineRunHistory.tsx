/** What a routine has done so far. Each run leads to the message that it wrote, or to its error. */
import { type Href, router } from "expo-router";
import { useState } from "react";
import { StyleSheet } from "react-native";
import type { RoutineRun } from "@/contract/thread/runLists";
import { activityStatusLabel } from "@/home/activity/activityTexts";
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { useI18n } from "@/i18n/useI18n";
import { RunErrorSheet, useRunError } from "@/messages/runError";
import { formatRoutineRunAt } from "@/shared/runs/routineRuns";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { GlidingRow } from "@/ui/layout/GlidingRow";
import { LoadingIndicator } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { routineRunDestination } from "./routineRunDestination";
import { useRoutineRuns } from "./useRoutineRuns";

interface Props {
  routineId: string;
  botName: string | undefined;
}

export function RoutineRunHistory({ routineId, botName }: Props) {
  const { t } = useI18n();
  const { runs, failed, hasOlder, loadingOlder, loadOlder, retry } = useRoutineRuns(routineId);
  const [shownError, setShownError] = useState<string>();
  if (!runs && !failed) return <LoadingIndicator />;
  const pressOf = (run: RoutineRun, error: string | undefined) => {
    const destination = routineRunDestination(run, botName);
    if (destination) return () => router.push(destination as Href);
    return error ? () => setShownError(error) : undefined;
  };
  return (
    <>
      <SettingsGroup label={t("Run history")}>
        {runs?.length === 0 && <SettingsRow dimmed title={t("No runs yet")} />}
        {runs?.map((run, at) => {
          const error = (run.status === "failed" && run.error) || undefined;
          return (
            <GlidingRow key={run.id} index={at}>
              <RunRow run={run} error={error} onPress={pressOf(run, error)} />
            </GlidingRow>
          );
        })}
      </SettingsGroup>
      <PageError onRetry={retry}>{failed ? t("Could not load run history") : undefined}</PageError>
      {runs && hasOlder && (
        <NativeActionButton
          label={t("Load older runs")}
          prominence="secondary"
          variant="text"
          style={styles.button}
          busy={loadingOlder}
          onPress={loadOlder}
        />
      )}
      <RunErrorSheet details={shownError} close={() => setShownError(undefined)} />
    </>
  );
}

interface RowProps {
  run: RoutineRun;
  error: string | undefined;
  onPress: (() => void) | undefined;
}

function RunRow({ run, error, onPress }: RowProps) {
  const { locale } = useI18n();
  const summary = useRunError(error)?.summary;
  return (
    <SettingsRow
      title={formatRoutineRunAt(run, dateLocaleForUi(locale))}
      detail={summary}
      value={run.status === "completed" ? undefined : activityStatusLabel(run.status)}
      chevron={onPress && "right"}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({ button: { alignSelf: "center", minHeight: 44 } });
