/** What the server answers to a request for speech, within limits. */
import type { Patience } from "../request/abort";
import { readJsonObjectWithin, readResponseWithin } from "../request/boundedRead";

export const VOICE_RESPONSE_TIMEOUT_MS = 70_000;
export const MAX_VOICE_AUDIO_BYTES = 16_777_216;
const MAX_ERROR_BYTES = 65_536;

const tooLargeMessage = "Voice response is too large.";

export const readVoiceAudio = (response: Response, patience: Patience) =>
  readResponseWithin(response, { ...patience, maxBytes: MAX_VOICE_AUDIO_BYTES, tooLargeMessage });

/** Transcripts and errors. A body that holds no object counts as an empty one. */
export const readVoiceAnswer = (response: Response, patience: Patience) =>
  readJsonObjectWithin(response, { ...patience, maxBytes: MAX_ERROR_BYTES, tooLargeMessage });
