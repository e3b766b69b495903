/** Asks for the open chat again from time to time, in case the live stream missed something. */

import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import type { ThreadPlace } from "@/client/thread/followThread";
import { threadTargetOf } from "@/client/thread/threadTarget";
import type { ThreadIds } from "@/messages/types";
import { isRetryableError } from "@/shared/request/retry";
import { isRunWorking } from "@/shared/runs/runStatus";
import type { HistorySlots } from "../types";
import { isHistoryWidened } from "./historySlots";

/** A read-only chat has no stream, and is read again and again instead. */
export function threadRefreshDelayMs(
  status: string | undefined,
  { liveSubscribed, readOnly }: { liveSubscribed: boolean; readOnly: boolean },
): number {
  const works = isRunWorking(status);
  if (readOnly) return works ? 750 : 5_000;
  if (!works) return 60_000;
  return liveSubscribed ? 30_000 : 10_000;
}

interface PolledChat extends ThreadIds {
  foreground: boolean;
  readOnly: boolean;
  /** The status of the run that the chat shows. */
  status: string | undefined;
  live: ThreadPlace;
  slots: HistorySlots;
  refresh: () => Promise<unknown>;
}

export function useRefreshPoll({
  botId,
  groupId,
  foreground,
  readOnly,
  status,
  live,
  slots,
  refresh,
}: PolledChat) {
  useFocusEffect(
    useCallback(() => {
      if (!foreground || !threadTargetOf({ botId, groupId })) return;
      let timer: ReturnType<typeof setTimeout>;
      let armed = true;
      const schedule = () => {
        const delay = threadRefreshDelayMs(status, { liveSubscribed: live.subscribed, readOnly });
        timer = setTimeout(tick, delay);
      };
      const tick = async () => {
        const failure = await askAgain().catch((error: unknown) => error);
        if (armed && isRetryableError(failure)) schedule();
      };
      const askAgain = async () => {
        if (!isHistoryWidened(slots)) await refresh();
      };
      schedule();
      return () => {
        armed = false;
        clearTimeout(timer);
      };
    }, [botId, groupId, foreground, readOnly, status, live, slots, refresh]),
  );
}
