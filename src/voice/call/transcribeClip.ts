/** Lets the user's voice provider turn a recording into text. */
import { errorText, voiceAccountErrorText } from "@/client/errors/errorText";
import { consentedContext } from "@/client/rpc/rpc";
import { captureApiRequestContext } from "@/client/server/requestContext";
import { fetchServer } from "@/client/server/serverHeaders";
import { t } from "@/i18n/translate";
import { requestDeadline, timeToLeave } from "@/shared/request/abort";
import { readVoiceAnswer, VOICE_RESPONSE_TIMEOUT_MS } from "@/shared/voice/voiceReplies";
import { ExpectedTurnFailure } from "./ExpectedTurnFailure";
import type { Clip } from "./recordClip";

export async function transcribeClip(
  { base64, mimeType }: Clip,
  spaceId: string | null,
  parent: AbortSignal,
): Promise<string> {
  const context = await captureApiRequestContext(spaceId);
  await consentedContext("voice/transcribe", {}, context);
  const { apiBase, headers } = context;
  const body = JSON.stringify({ audioBase64: base64, mimeType });
  const limit = VOICE_RESPONSE_TIMEOUT_MS + timeToLeave(body);
  const deadline = requestDeadline(limit, "Voice request timed out.", parent);
  const request = {
    method: "POST",
    headers: { "content-type": "application/json", origin: "tuvi://", ...headers },
    body,
    signal: deadline.signal,
  };
  try {
    const response = await fetchServer(`${apiBase}/api/voice/transcribe`, request, apiBase);
    const { text, code, error } = await readVoiceAnswer(response, deadline);
    if (response.ok) return typeof text === "string" ? text : "";
    const fallback = t("Could not transcribe that.");
    throw new ExpectedTurnFailure(voiceAccountErrorText({ code }) ?? errorText(error, fallback));
  } finally {
    deadline.dispose();
  }
}
