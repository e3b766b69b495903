/** What a call does with the device and the server: `callSteps` below. Tests put others in their place. */
import { newClientId } from "@/client/clientId";
import { rpc } from "@/client/rpc/rpc";
import { captureApiRequestContext } from "@/client/server/requestContext";
import { getActiveUiLocale } from "@/i18n/activeLocale";
import { deviceLanguage } from "@/i18n/deviceLanguage";
import { t } from "@/i18n/translate";
import { phoneCall } from "@/platform/phoneCall";
import { anySignal } from "@/shared/request/abort";
import { untilReached } from "@/shared/request/retry";
import type { Store } from "@/shared/state/store";
import { callClientNonce } from "@/shared/voice/callNonce";
import { recognitionLocaleTag } from "@/shared/voice/speechLanguages";
import { playCallCue, WaitingSound } from "../sounds/callSounds";
import { hasOtherSounds } from "../sounds/otherSounds";
import type { OnSound, SpeechOptions } from "../speech/Speech";
import { stopSpeaking } from "../speech/Speech";
import { openSpeechStream, type SpeechStream, speakText } from "../speech/speak";
import { type AnswerListener, AnswerWatch } from "./AnswerWatch";
import { keepCallInBackground, leaveCallBackground } from "./callBackground";
import { type CaptureReport, sendCaptureBeacon } from "./captureBeacon";
import { type DictationHandlers, dictate, dictationAvailable } from "./dictation";
import { leaveHeadsetLine, openHeadsetLine } from "./headsetLine";
import type { QuestionMeant } from "./questionMeant";
import { type Clip, recordClip } from "./recordClip";
import { transcribeClip } from "./transcribeClip";

export interface CallSteps {
  /** False where the device can't listen by itself. */
  dictate: (handlers: DictationHandlers, signal: AbortSignal) => Promise<boolean>;
  record: (signal: AbortSignal, whileBotSpeaks: boolean) => Promise<Clip | undefined>;
  transcribe: (clip: Clip, signal: AbortSignal) => Promise<string>;
  reportCapture: (report: CaptureReport) => void;
  /** Gives the run that answers. What answers a question may be taken back on its way. */
  send: (text: string, asked: QuestionMeant | undefined, takenBack: AbortSignal) => Promise<string>;
  /** Tells the server that the call is over. */
  endCall: () => Promise<unknown>;
  speak: (text: string, onSound: OnSound) => Promise<unknown>;
  speakStream: (onSound: OnSound) => SpeechStream;
  stopSpeaking: () => void;
  cue: (kind: "start" | "end") => Promise<void>;
  waitSound: Pick<WaitingSound, "preload" | "start" | "stop" | "release">;
  watch: (listener: AnswerListener) => Pick<AnswerWatch, "questionMeantBy">;
  /** While this is true, whatever is heard is not for the bot. */
  interruption: Pick<Store<boolean>, "get" | "subscribe">;
  /** Lets the call go on while the app is not in front. */
  outliveScreens: (onAppRemoved: () => void) => void;
  /** Lets the app rest in the background again, once `last` has settled. */
  leaveBackground: (last: Promise<unknown>) => void;
}

interface Party {
  callId: string;
  botId: string;
  botName: string;
  botColor: string;
  /** Where the call began. The user may look at other spaces meanwhile. */
  spaceId: string | null;
  isSameSession: () => boolean;
  /** Aborts with the end of the call. */
  signal: AbortSignal;
}

const INTERRUPTIONS = [hasOtherSounds, phoneCall];
const interruption: CallSteps["interruption"] = {
  get: () => INTERRUPTIONS.some(({ get }) => get()),
  subscribe: (listener) => {
    const stops = INTERRUPTIONS.map(({ subscribe }) => subscribe(listener));
    return () => {
      for (const stop of stops) stop();
    };
  },
};

/** What was said, and that somebody has hung up, waits so long for a network that is gone. */
const TUNNEL_MS = 130_000;

export function callSteps(party: Party): CallSteps {
  const { callId, botId, botName, botColor, spaceId, isSameSession, signal } = party;
  const owner = {};
  const speaker = { name: botName, color: botColor };
  const speech: SpeechOptions = { botId, owner, spaceId, ...(botColor && { speaker }) };
  const callContext = async () => {
    const requestContext = await captureApiRequestContext(spaceId);
    if (isSameSession()) return { requestContext };
    throw new Error(t("Something went wrong. Try again."));
  };
  const line = openHeadsetLine(signal);
  return {
    dictate: async (handlers, turn) => {
      if (!(await dictationAvailable())) return false;
      const language = recognitionLocaleTag(getActiveUiLocale(), await deviceLanguage());
      await dictate(language, handlers, turn);
      return true;
    },
    record: recordClip,
    transcribe: (clip, turn) =>
      untilReached(() => transcribeClip(clip, spaceId, turn), TUNNEL_MS, turn),
    reportCapture: (report) => sendCaptureBeacon(callId, report),
    send: async (text, asked, takenBack) => {
      const clientNonce = callClientNonce(callId, newClientId());
      const replyTo = asked && { replyToMessageId: asked.messageId };
      const input = { botId, clientNonce, text, ...replyTo };
      // Who has hung up may have changed their mind. What was asked still stands in the chat.
      const endsWithCall = asked && !asked.outlastsCall;
      const wanted = { signal: endsWithCall ? anySignal([signal, takenBack]) : takenBack };
      const send = async () => rpc("threads/send", input, { ...(await callContext()), ...wanted });
      return (await untilReached(send, TUNNEL_MS, wanted.signal)).runId;
    },
    endCall: () => {
      const end = async () => rpc("threads/endCall", { botId, callId }, await callContext());
      return untilReached(end, TUNNEL_MS);
    },
    speak: async (text, onSound) => {
      if (await speakText(text, { ...speech, onSound })) return;
      throw new Error(t("Add a voice provider in Voice settings."));
    },
    speakStream: (onSound) => openSpeechStream({ ...speech, onSound }),
    stopSpeaking: () => stopSpeaking(owner),
    cue: async (kind) => {
      await line;
      if (!interruption.get()) await playCallCue(kind, signal).catch(() => {});
    },
    waitSound: new WaitingSound(),
    interruption,
    watch: (listener) => new AnswerWatch({ botId, callId, spaceId }, listener, signal),
    outliveScreens: (onAppRemoved) => void keepCallInBackground(botName, onAppRemoved, signal),
    leaveBackground: (last) => {
      void leaveCallBackground(signal, last);
      void leaveHeadsetLine(signal, last);
    },
  };
}
