/** The failures that the chat tells of. In a bot's own chat it is that of the last run. */
import { useCallback, useMemo, useState } from "react";
import type { ProductEvent, ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { Run, ThreadSnapshot } from "@/contract/thread/snapshots";
import type { ThreadIds } from "@/messages/types";
import { afterRunEvent, type LastRuns, openFailures, type RunFailure } from "./groupFailures";

interface Chat extends ThreadIds {
  snap: ThreadSnapshot | null;
  visibleMessages: readonly ThreadMessage[];
}

const NOTHING_HEARD: LastRuns = new Map();

export function useRunFailures({ botId, groupId, snap, visibleMessages }: Chat) {
  const [heard, setHeard] = useState(NOTHING_HEARD);
  const hearOfRun = useCallback(
    (event: ProductEvent) => setHeard((known) => afterRunEvent(known, event)),
    [],
  );
  const failures = useMemo(() => {
    if (!snap) return [];
    return groupId ? openFailures(heard, snap, visibleMessages) : failureOf(snap.run, botId);
  }, [botId, groupId, snap, visibleMessages, heard]);
  return { failures, hearOfRun };
}

const failureOf = (run: Run | null, botId: string | undefined): RunFailure[] =>
  run?.status === "failed" && run.error
    ? [{ runId: run.id, botId: run.botId ?? botId, error: run.error }]
    : [];
