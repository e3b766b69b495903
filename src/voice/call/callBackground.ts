/** Keeps the call going while the app is not in front. Starts and stops keep their order. */
import { callService } from "@/platform/callService";
import { recorder } from "@/platform/recorder";
import { abortableDelay } from "@/shared/request/abort";
import { createStore } from "@/shared/state/store";
import { createTaskQueue } from "@/shared/state/taskQueue";
import { setVoiceBackgroundPlayback } from "../speech/clips";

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

const stopCallBackground = () => enqueue(async () => callService?.stopCall()).catch(() => {});

/** Whether the system lets the call that is on go on without the app. */
export const isCallInBackground = createStore(false);

/**
 * Tries until the service runs. The system lets it start only once the user has allowed the
 * microphone, and is not asked for that here. It ends with the signal, and not with the screens,
 * which the system may close and open anew during a call.
 */
export async function keepCallInBackground(
  botName: string,
  onAppRemoved: () => void,
  signal: AbortSignal,
) {
  setVoiceBackgroundPlayback(true);
  const removal = callService?.addListener("onAppRemoved", onAppRemoved);
  const end = () => {
    removal?.remove();
    isCallInBackground.set(false);
    setVoiceBackgroundPlayback(false);
    void stopCallBackground();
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
