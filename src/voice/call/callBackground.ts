/** Keeps the call going while the app is not in front. Starts and stops keep their order. */
import { callService } from "@/platform/callService";
import { recorder } from "@/platform/recorder";
import { abortableDelay, inTime } from "@/shared/request/abort";
import { createStore } from "@/shared/state/store";
import { createTaskQueue } from "@/shared/state/taskQueue";
import { setVoiceBackgroundPlayback } from "../speech/clips";

const START_LIMIT_MS = 5_000;
const RETRY_MS = 3_000;
const LONGEST_END_MS = 10_000;

const enqueue = createTaskQueue();

const startCallBackground = (botName: string) =>
  enqueue(async () => {
    const started = callService?.startCall(botName).catch(() => false);
    return Boolean(await inTime(START_LIMIT_MS, started));
  });

const stopCallBackground = () => enqueue(async () => callService?.stopCall()).catch(() => {});

/** Whether the system lets the call that is on go on without the app. */
export const isCallInBackground = createStore(false);

/** Of the call for which the service was started last. */
let latest: AbortSignal | undefined;

/**
 * Lets the service end once `last` has settled: without it, the app is stopped before it could tell
 * the server that the call is over. A call that begins meanwhile takes the service over, since none
 * starts while the app is not in front.
 */
export async function leaveCallBackground(signal: AbortSignal, last: Promise<unknown>) {
  await inTime(LONGEST_END_MS, last);
  if (latest === signal) await stopCallBackground();
}

/**
 * Tries until the service runs. The system lets it start only once the user has allowed the
 * microphone, and is not asked for that here. It does not end with the screens, which the system may
 * close and open anew during a call.
 */
export async function keepCallInBackground(
  botName: string,
  onAppRemoved: () => void,
  signal: AbortSignal,
) {
  latest = signal;
  setVoiceBackgroundPlayback(true);
  const removal = callService?.addListener("onAppRemoved", onAppRemoved);
  const end = () => {
    removal?.remove();
    isCallInBackground.set(false);
    setVoiceBackgroundPlayback(false);
  };
  signal.addEventListener("abort", end, { once: true });
  while (callService && !signal.aborted && !isCallInBackground.get()) {
    const isAllowed = await recorder.isAllowed().catch(() => false);
    const isRunning = isAllowed && !signal.aborted && (await startCallBackground(botName));
    if (signal.aborted) return;
    isCallInBackground.set(isRunning);
    if (!isRunning) await abortableDelay(RETRY_MS, signal);
  }
}
