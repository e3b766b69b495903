/** Sound that the user's voice provider makes of a text, fetched and played piece by piece. */
import { errorText, voiceAccountErrorText } from "@/client/errors/errorText";
import type { ApiRequestContext } from "@/client/server/requestContext";
import { fetchServer } from "@/client/server/serverHeaders";
import { t } from "@/i18n/translate";
import { audioPlayers } from "@/platform/audioPlayer";
import { requestDeadline } from "@/shared/request/abort";
import {
  readVoiceAnswer,
  readVoiceAudio,
  VOICE_RESPONSE_TIMEOUT_MS,
} from "@/shared/voice/voiceReplies";
import type { Speech, SpeechOptions } from "./Speech";

/** Asks the server for one clip. The user has agreed to it before. */
export async function renderUtterance(
  text: string,
  { botId, scope }: Pick<SpeechOptions, "botId" | "scope">,
  { apiBase, headers }: ApiRequestContext,
  parent?: AbortSignal,
): Promise<Uint8Array<ArrayBuffer>> {
  const deadline = requestDeadline(VOICE_RESPONSE_TIMEOUT_MS, "Voice request timed out.", parent);
  const { signal } = deadline;
  const request = {
    method: "POST",
    headers: { "content-type": "application/json", origin: "tuvi://", ...headers },
    body: JSON.stringify({ text, botId, scope }),
    signal,
  };
  try {
    const response = await fetchServer(`${apiBase}/api/voice/speak`, request, apiBase).catch(
      (failure) => {
        if (signal.aborted) throw signal.reason ?? new Error("Voice request aborted.");
        throw new Error(errorText(failure, t("Could not speak that.")), { cause: failure });
      },
    );
    if (response.ok) return await readVoiceAudio(response, deadline);
    const { code, error = "" } = await readVoiceAnswer(response, deadline);
    throw new Error(
      voiceAccountErrorText({ code }) ?? errorText(error, t("Could not speak that.")),
    );
  } finally {
    deadline.dispose();
  }
}

const ascii = (bytes: Uint8Array, from: number) =>
  String.fromCharCode(...bytes.subarray(from, from + 4));

export const speechClipExtension = (bytes: Uint8Array) =>
  ascii(bytes, 0) === "RIFF" && ascii(bytes, 8) === "WAVE" ? "wav" : "mp3";

const BEGINS_WITHIN_MS = 15_000;
const LONGEST_SILENCE_MS = 120_000;
const AFTER_END_MS = 8_000;

let playsInBackground = false;

/** While a call goes on, it is heard in other apps, too: its sounds at once, and each later clip. */
export const setVoiceBackgroundPlayback = (on: boolean) => {
  playsInBackground = on;
  audioPlayers.setMode({ playsInBackground }).catch(() => {});
};

/** Completes when the clip has ended or was stopped. A player that falls silent is a failure. */
export async function playSpeechClip(bytes: Uint8Array<ArrayBuffer>, speech: Speech) {
  if (speech.isOver) return;
  await audioPlayers.setMode({ playsInBackground });
  const player = await audioPlayers.createFromBytes(bytes, speechClipExtension(bytes));
  const failure = () => new Error(t("Could not play that clip."));
  let watchdog: ReturnType<typeof setTimeout> | undefined;
  let isHeard = false;
  try {
    await new Promise<void>((resolve, reject) => {
      const expectNews = (ms: number) => {
        clearTimeout(watchdog);
        watchdog = setTimeout(() => reject(failure()), ms);
      };
      const play = () => {
        expectNews(BEGINS_WITHIN_MS);
        player.play();
      };
      player.onStatus(({ hasFailed, didJustFinish, playing, duration }) => {
        if (hasFailed) reject(failure());
        else if (didJustFinish) resolve();
        else {
          if (playing !== isHeard) speech.follow(playing);
          isHeard = playing;
          if (!playing || duration <= 0 || speech.isPaused) return;
          const length = Math.ceil(duration * 1000) + AFTER_END_MS;
          expectNews(Math.min(LONGEST_SILENCE_MS, length));
        }
      });
      speech.hold({
        pause: () => {
          clearTimeout(watchdog);
          player.pause();
        },
        resume: play,
        stop: resolve,
      });
      if (!speech.isSilent && !speech.isOver) play();
    });
  } finally {
    clearTimeout(watchdog);
    speech.hold(undefined);
    player.release();
  }
}
