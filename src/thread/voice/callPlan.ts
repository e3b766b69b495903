/** How a call can be held on this device, with this server. */
import type { VoiceStatus } from "@/contract/models/voice";
import { displayName } from "@/shared/identity/displayName";
import { inTime } from "@/shared/request/abort";

type CallPlan =
  /** The device speaks and listens. Nobody else has to be asked. */
  | { kind: "device"; transcribe: false }
  | { kind: "provider"; transcribe: boolean }
  /** Nothing can listen. */
  | { kind: "dictation" }
  /** Nothing can speak. */
  | { kind: "settings" };

interface CallMeans {
  prefersDeviceVoice: () => Promise<boolean>;
  dictationAvailable: () => Promise<boolean>;
  loadVoiceStatus: () => Promise<VoiceStatus>;
}

export async function resolveVoiceCallPlan(means: CallMeans): Promise<CallPlan> {
  const usesDevice = await means.prefersDeviceVoice();
  const canDictate = usesDevice && (await means.dictationAvailable());
  if (canDictate) return { kind: "device", transcribe: false };
  const { ready, transcribe } = await means.loadVoiceStatus();
  if (!ready) return { kind: usesDevice ? "dictation" : "settings" };
  if (transcribe || (!usesDevice && (await means.dictationAvailable()))) {
    return { kind: "provider", transcribe };
  }
  return { kind: "dictation" };
}

const NAME_LIMIT_MS = 500;

/** The user's first name, if it comes in time: nobody waits for a greeting. */
export async function loadCallerName(
  loadAccount: () => Promise<{ name?: string | null | undefined }>,
): Promise<string | undefined> {
  const account = await inTime(
    NAME_LIMIT_MS,
    loadAccount().catch(() => undefined),
  );
  const [first] = displayName(account?.name, "").split(/\s+/);
  return first || undefined;
}
