/** Asks while somebody is looking: the app is in front, and so is the screen. */
import { useFocusEffect } from "expo-router";
import { useCallback, useRef } from "react";
import { useAppForeground } from "@/ui/layout/loading";
import type { PollResult } from "./Inbox";
import { createPoll } from "./poll";

/** `ask` ends the polling with false, until the screen or the app comes back into view. */
export function useForegroundPoll(
  ask: () => Promise<PollResult>,
  intervalMs: number,
  enabled: boolean,
) {
  const latest = useRef(ask);
  latest.current = ask;
  const start = useRef(createPoll(() => latest.current())).current;
  const isRunning = useAppForeground() && enabled;
  useFocusEffect(
    useCallback(() => (isRunning ? start(intervalMs) : undefined), [isRunning, intervalMs, start]),
  );
}
