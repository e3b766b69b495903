/** Asks again and again while somebody is looking, and never twice at once. */
import { useEffect, useRef } from "react";
import { useAppForeground } from "@/ui/layout/loading";
import type { PollResult } from "./Inbox";

/**
 * Gives the function that starts the polling, which in turn gives the one that ends it. A start
 * asks at once, or joins the question that is still open from before.
 */
export function createPoll(ask: () => Promise<PollResult>) {
  let open: Promise<PollResult> | undefined;
  const askOnce = () => {
    open ??= ask().finally(() => {
      open = undefined;
    });
    return open;
  };
  return (intervalMs: number) => {
    let isEnded = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const tick = async () => {
      const goesOn = await askOnce().catch(() => true);
      if (!isEnded && goesOn !== false) timer = setTimeout(tick, intervalMs);
    };
    void tick();
    return () => {
      isEnded = true;
      clearTimeout(timer);
    };
  };
}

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
  useEffect(() => (isRunning ? start(intervalMs) : undefined), [isRunning, intervalMs, start]);
}
