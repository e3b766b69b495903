/** Records what the user says, until they fall silent. */
import { t } from "@/i18n/translate";
import { recorder } from "@/platform/recorder";
import { abortableDelay } from "@/shared/request/abort";
import { ExpectedTurnFailure } from "./ExpectedTurnFailure";

export interface Clip {
  base64: string;
  mimeType: "audio/m4a";
  /** When the first sound was heard. */
  since: number;
}

const METER_MS = 200;
const VOICE_LEVEL = -35;
const PATIENT = { silenceMs: 800, longestMs: 30_000 };
/** While the bot speaks, only a few words are expected, and an answer at once. */
const HASTY = { silenceMs: 400, longestMs: 6_000 };

/** Nothing when nobody spoke or nobody wants to know any more. */
export async function recordClip(signal: AbortSignal, whileBotSpeaks: boolean) {
  if (!(await recorder.askPermission())) {
    throw new ExpectedTurnFailure(t("Allow microphone access to call a bot."));
  }
  if (signal.aborted) return undefined;
  const recording = await recorder.start();
  const since = await untilSilence(recording.level, signal, whileBotSpeaks ? HASTY : PATIENT);
  const base64 = await recording.stop();
  if (signal.aborted || since === undefined || !base64) return undefined;
  return { base64, mimeType: "audio/m4a", since } satisfies Clip;
}

async function untilSilence(
  level: () => number | undefined,
  signal: AbortSignal,
  { silenceMs, longestMs }: typeof PATIENT,
): Promise<number | undefined> {
  let since: number | undefined;
  let silence = 0;
  for (let elapsed = 0; elapsed < longestMs && silence < silenceMs; elapsed += METER_MS) {
    await abortableDelay(METER_MS, signal);
    const loudness = level();
    // The system may take the microphone away.
    if (signal.aborted || loudness === undefined) break;
    if (loudness > VOICE_LEVEL) {
      // Who begins late is heard out, too.
      if (since === undefined) elapsed = 0;
      since ??= Date.now();
      silence = 0;
    } else if (since !== undefined) silence += METER_MS;
  }
  return since;
}
