/** Tells the server how listening goes: that something was heard, and never what. */

import { currentApiBase } from "@/client/server/apiBase";
import { authHeaders } from "@/client/server/requestContext";
import { fetchServer } from "@/client/server/serverHeaders";
import { requestDeadline } from "@/shared/request/abort";

export interface CaptureReport {
  event: "listening" | "recognized" | "no-speech" | "failed";
  heardChars?: number;
  reason?: string;
}

const LIMIT_MS = 5_000;

/** Returns at once and never fails. */
export function sendCaptureBeacon(callId: string, { event, heardChars, reason }: CaptureReport) {
  const body = JSON.stringify({
    callId: callId.slice(0, 64),
    event,
    ...(heardChars !== undefined && { heardChars: Math.min(500, Math.floor(heardChars)) }),
    ...(reason && { reason: reason.slice(0, 32) }),
  });
  post(body).catch(() => {});
}

async function post(body: string) {
  const apiBase = currentApiBase();
  const { signal, dispose } = requestDeadline(LIMIT_MS, "Nobody waits for this.");
  const headers = { ...(await authHeaders()), "content-type": "application/json" };
  const url = `${apiBase}/api/voice/capture-beacon`;
  await fetchServer(url, { method: "POST", headers, body, signal }, apiBase).finally(dispose);
}
