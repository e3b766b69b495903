/** Says why a run has failed, and leads to the way out of it. */
import { router } from "expo-router";
import { useState } from "react";
import { openModelSettings } from "@/client/outbox/unsentSends";
import { useHostedService } from "@/client/server/hostedService";
import { useI18n } from "@/i18n/useI18n";
import { RunErrorSheet, useRunError } from "@/messages/runError";
import { runErrorActionLabel } from "@/messages/runErrorAdvice";
import { ThreadErrorNotice } from "./errorNotices";
import type { RunFailure } from "./groupFailures";

interface Props {
  failure: RunFailure;
  /** In a group it has to be said who failed. */
  name: string | undefined;
}

export function RunFailureNotice({ failure: { botId, error }, name }: Props) {
  const { t } = useI18n();
  const reason = useRunError(error, false);
  const [isOpen, setIsOpen] = useState(false);
  // The hosted service brings its own models, and there is none to change.
  const isOffered = !useHostedService();
  const label = isOffered && reason && runErrorActionLabel(t, reason);
  const press = () => {
    setIsOpen(false);
    if (reason?.recovery === "model" && botId) {
      router.push({ pathname: "/bot-settings", params: { botId, focus: "model" } });
    } else {
      openModelSettings();
    }
  };
  const action = label ? { label, press } : undefined;
  const title = name && t("{name} could not finish", { name });
  return (
    <>
      <ThreadErrorNotice
        summary={title ?? reason?.summary}
        error={title && reason?.summary}
        resetAt={reason?.resetAt}
        onDetails={reason && (() => setIsOpen(true))}
        action={action}
      />
      <RunErrorSheet
        details={isOpen ? error : null}
        close={() => setIsOpen(false)}
        {...(action && { action })}
      />
    </>
  );
}
