/** Asks again and again, and never twice at once. */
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
