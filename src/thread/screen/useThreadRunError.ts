/** Why the last run failed, and the way out of it. */
import { router } from "expo-router";
import { useState } from "react";
import { openModelSettings } from "@/client/outbox/unsentSends";
import { useHostedService } from "@/client/server/hostedService";
import type { Run } from "@/contract/thread/snapshots";
import { useI18n } from "@/i18n/useI18n";
import { type RunErrorRecovery, useRunError } from "@/messages/runError";
import { runErrorActionLabel } from "@/messages/runErrorAdvice";

export function useThreadRunError(run: Run | null | undefined, botId: string | undefined) {
  const { t } = useI18n();
  const runError = run?.status === "failed" ? (run.error ?? undefined) : undefined;
  const normalizedRunError = useRunError(runError, false);

  // Open for one failure only: the next one never begins with its details on screen.
  const failedRunId = runError ? run?.id : undefined;
  const [openFor, setOpenFor] = useState<string>();
  const detailsOpen = failedRunId !== undefined && openFor === failedRunId;
  const setDetailsOpen = (open: boolean) => setOpenFor(open ? failedRunId : undefined);

  // The hosted service brings its own models, and there is none to change.
  const isOffered = !useHostedService();
  const label = isOffered && normalizedRunError && runErrorActionLabel(t, normalizedRunError);
  const press = () => {
    const failedBotId = run?.botId ?? botId;
    setDetailsOpen(false);
    if (normalizedRunError?.recovery === "model" && failedBotId) {
      router.push({ pathname: "/bot-settings", params: { botId: failedBotId, focus: "model" } });
    } else {
      openModelSettings();
    }
  };
  const runErrorAction: RunErrorRecovery | undefined = label ? { label, press } : undefined;
  return { runError, normalizedRunError, runErrorAction, detailsOpen, setDetailsOpen };
}
