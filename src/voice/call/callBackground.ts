/** Keeps the call going while the app is not in front. Starts and stops keep their order. */
import { callService } from "@/platform/callService";
import { recorder } from "@/platform/recorder";
import { abortableDelay } from "@/shared/request/abort";
import { createTaskQueue } from "@/shared/state/taskQueue";

const START_LIMIT_MS = 5_000;
const RETRY_MS = 3_000;

const enqueue = createTaskQueue();

const startCallBackground = (botName: string) =>
  enqueue(async () => {
    const given = new AbortController();
    const late = abortableDelay(START_LIMIT_MS, given.signal).then(() => false);
    const started = callService?.startCall(botName).catch(() => false) ?? false;
    const isRunning = await Promise.race([started, late]);
    given.abort();
    return isRunning;
  });

export const stopCallBackground = () =>
  enqueue(async () => callService?.stopCall()).catch(() => {});

/**
 * Tries until the service runs. The system lets it start only once the user has allowed the
 * microphone, and is not asked for that here.
 */
export async function keepCallInBackground(botName: string, signal: AbortSignal): Promise<boolean> {
  while (callService && !signal.aborted) {
    const isAllowed = await recorder.isAllowed().catch(() => false);
    if (isAllowed && !signal.aborted && (await startCallBackground(botName))) return true;
    await abortableDelay(RETRY_MS, signal);
  }
  return false;
}
