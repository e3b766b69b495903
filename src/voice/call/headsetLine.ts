/** Keeps the line to the user's headset open from the beginning of a call to its end. */
import { callLine } from "@/platform/callLine";
import { inTime } from "@/shared/request/abort";

const LONGEST_HANDOVER_MS = 2_000;

/** The call that opened the line last, by its end. */
let holder: AbortSignal | undefined;

export function openHeadsetLine(signal: AbortSignal) {
  holder = signal;
  return callLine.open().catch(() => {});
}

/** Another bot may take the line over before `last` settles. */
export async function leaveHeadsetLine(signal: AbortSignal, last: Promise<unknown>) {
  await inTime(LONGEST_HANDOVER_MS, last);
  if (holder === signal) await callLine.close().catch(() => {});
}
