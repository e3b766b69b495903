/**
 * Reads texts aloud: in a voice of the device, or in one that the server gets from the user's voice
 * provider. What speaks always replaces what spoke before.
 */
import { rpc } from "@/client/rpc/rpc";
import { type ApiRequestContext, captureApiRequestContext } from "@/client/server/requestContext";
import { t } from "@/i18n/translate";
import { deviceSpeech } from "@/platform/deviceSpeech";
import { phoneCall } from "@/platform/phoneCall";
import { withAbort } from "@/shared/request/abort";
import { NETWORK_GAP_MS, untilReached } from "@/shared/request/retry";
import { until } from "@/shared/state/store";
import { speechParts, toUtterances } from "@/shared/voice/utterances";
import { playSpeechClip, renderUtterance } from "./clips";
import { prefersDeviceVoice } from "./deviceVoicePreference";
import { Speech, type SpeechOptions } from "./Speech";
import { voiceForBot } from "./voiceForBot";

export interface SpokenText extends SpeechOptions {
  text: string;
}

/** False when nothing could speak the text. Being cut off counts as spoken. */
export const speakText = (text: string, options: SpeechOptions): Promise<boolean> =>
  speakQueue([{ ...options, text }]);

/** False when nothing could speak the first text. What follows one that can't be spoken is left. */
export async function speakQueue(items: readonly SpokenText[]): Promise<boolean> {
  const [first] = items;
  if (!first) return false;
  const speech = new Speech(first);
  const isSpoken = await whileWanted(speech, async () => {
    for (const item of items) {
      speech.about(item);
      const usesDevice = await prefersDeviceVoice();
      if (speech.isOver) return true;
      const speak = usesDevice ? speakOnDevice : speakHosted;
      if (!(await speak(speech, item.text, item))) return item !== first;
    }
    return true;
  });
  return isSpoken ?? true;
}

/** Whatever the user has chosen, this is a voice of the device. */
export async function speakWithDeviceVoice(text: string, options: SpeechOptions): Promise<void> {
  const speech = new Speech(options);
  await whileWanted(speech, () => speakOnDevice(speech, text, options));
}

/** What fails after somebody else has begun to speak is nobody's business any more. */
async function whileWanted<T>(speech: Speech, speak: () => Promise<T>): Promise<T | undefined> {
  try {
    return await speak();
  } catch (failure) {
    if (speech.isOver) return undefined;
    throw failure;
  } finally {
    speech.finish();
  }
}

async function speakOnDevice(speech: Speech, text: string, options: SpeechOptions) {
  const utterances = toUtterances(text);
  if (utterances.length === 0) return false;
  const { botId, onSound } = options;
  const voice = botId && (await voiceForBot(botId).catch(() => undefined));
  if (speech.isOver) return true;
  await deviceSpeech.stop();
  speech.about(options);
  let isCutOff = false;
  const stop = () => void deviceSpeech.stop().catch(() => {});
  const pause = () => {
    isCutOff = true;
    stop();
  };
  speech.hold({ pause, resume() {}, stop });
  for (const utterance of utterances) {
    // The device can't pause, so what the phone has cut off is said again.
    do {
      await until(phoneCall, (isOnPhone) => !isOnPhone, speech.signal);
      if (speech.isOver) return true;
      isCutOff = false;
      const spoken = deviceSpeech.speak(utterance, voice || undefined);
      // Some engines never tell that they were stopped.
      await withAbort(spoken, speech.signal).finally(onSound?.(utterance));
    } while (isCutOff);
  }
  speech.hold(undefined);
  return true;
}

async function speakHosted(speech: Speech, text: string, options: SpeechOptions) {
  const context = await captureApiRequestContext(options.spaceId);
  const { signal } = speech;
  for (const part of speechParts(text)) {
    const { ready, utterances } = await prepare(part, options, context, signal);
    if (speech.isOver) return true;
    if (!ready) return false;
    speech.about(options, true);
    const render = (at: number) => {
      const utterance = utterances[at];
      const clip = utterance && clipOf(utterance, options, context, signal);
      // The clip may fail before its turn has come.
      if (clip) clip.catch(() => {});
      return clip;
    };
    let next = render(0);
    for (const [at, utterance] of utterances.entries()) {
      const clip = next;
      // One clip ahead, so that it is there when this one ends.
      next = render(at + 1);
      if (clip) await playClip(speech, utterance, await clip, options);
      if (speech.isOver) return true;
    }
  }
  return true;
}

/** A call goes on after a gap in the network. Whoever wants to be read to hears of it at once. */
const fetched = <Reply>(
  request: () => Promise<Reply>,
  { owner }: SpeechOptions,
  signal: AbortSignal,
) => (owner ? untilReached(request, NETWORK_GAP_MS, signal) : request());

function prepare(
  text: string,
  options: SpeechOptions,
  requestContext: ApiRequestContext,
  signal: AbortSignal,
) {
  const { botId, scope } = options;
  const input = { text, ...(botId && { botId }), ...(scope && { scope }) };
  return fetched(() => rpc("voice/prepare", input, { requestContext, signal }), options, signal);
}

const clipOf = (
  text: string,
  options: SpeechOptions,
  context: ApiRequestContext,
  signal: AbortSignal,
) => fetched(() => renderUtterance(text, options, context, signal), options, signal);

const playClip = (
  speech: Speech,
  text: string,
  clip: Uint8Array<ArrayBuffer>,
  { onSound }: SpeechOptions,
) => playSpeechClip(clip, speech).finally(onSound?.(text));

/** A text that is spoken while it is still being written. */
export interface SpeechStream {
  push(text: string): void;
  /** Nothing more will come. */
  end(): void;
  cancel(): void;
  /** Completes when all of it was heard, or somebody else speaks; fails when it can't be spoken. */
  done: Promise<void>;
}

export function openSpeechStream(options: SpeechOptions): SpeechStream {
  const speech = new Speech(options);
  let render: Promise<Renderer> | undefined;
  let spoken: Promise<unknown> = Promise.resolve();
  let isEnded = false;
  let finish = () => {};
  const ended = new Promise<void>((resolve) => {
    finish = resolve;
  });
  let fail = (_: unknown) => {};
  const failed = new Promise<never>((_, reject) => {
    fail = reject;
  });
  speech.signal.addEventListener("abort", finish, { once: true });
  return {
    push(text) {
      if (isEnded || speech.isOver) return;
      render ??= streamRenderer(speech, text, options);
      // Asked for at once, and played in turn.
      const clip = render.then((make) => make(text));
      spoken = spoken.then(async () => {
        const bytes = await clip;
        if (speech.isOver) return;
        if (!bytes) return speakOnDevice(speech, text, options);
        speech.about(options, true);
        return playClip(speech, text, bytes, options);
      });
      clip.catch(() => {});
      spoken.catch(fail);
    },
    end() {
      isEnded = true;
      spoken.then(finish, () => {});
    },
    cancel: () => speech.stop(),
    done: whileWanted(speech, () => Promise.race([ended, failed])).then(() => {}),
  };
}

/** Makes the clip of a text, or nothing where the device speaks. */
type Renderer = (text: string) => Promise<Uint8Array<ArrayBuffer> | undefined>;

async function streamRenderer(
  { signal }: Speech,
  text: string,
  options: SpeechOptions,
): Promise<Renderer> {
  if (await prefersDeviceVoice()) return async () => undefined;
  const requestContext = await captureApiRequestContext(options.spaceId);
  const { ready } = await prepare(text, options, requestContext, signal);
  if (!ready) throw new Error(t("Add a voice provider in Voice settings."));
  return (each) => clipOf(each, options, requestContext, signal);
}
