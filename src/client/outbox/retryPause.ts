/**
 * When the outbox tries again by itself after an attempt that failed for the moment. A server that
 * names a delay is left alone until then, whoever else would send something meanwhile.
 */
import { retryDelayMs } from "@/shared/request/retry";

const FIRST_WAIT_MS = 2_000;
const LONGEST_WAIT_MS = 60_000;

let wait = FIRST_WAIT_MS;
let timer: ReturnType<typeof setTimeout> | undefined;
let restingServer: string | undefined;

export function retryLater(apiBase: string, failure: unknown, retry: () => void) {
  const isAsked = retryDelayMs(failure, 0) > 0;
  // Whatever else fails meanwhile fails for the same reason.
  if (timer && !isAsked) return;
  clearTimeout(timer);
  restingServer = isAsked ? apiBase : undefined;
  timer = setTimeout(
    () => {
      timer = undefined;
      restingServer = undefined;
      retry();
    },
    retryDelayMs(failure, wait),
  );
  wait = Math.min(wait * 2, LONGEST_WAIT_MS);
}

export const isResting = (apiBase: string | undefined) =>
  apiBase !== undefined && apiBase === restingServer;

/** Something went through: the next failure is a new one. */
export function endPause() {
  clearTimeout(timer);
  timer = undefined;
  restingServer = undefined;
  wait = FIRST_WAIT_MS;
}
