/**
 * A voice call with one bot. The user's turns are ordinary messages of the bot's chat, and its
 * answers there are spoken. There is at most one call in the whole app.
 */

import { onChatRemoved } from "@/client/chats/inboxSnapshot";
import { newClientId } from "@/client/clientId";
import { errorText } from "@/client/errors/errorText";
import { explainRunError } from "@/client/errors/runErrorText";
import { reportMobileError } from "@/client/monitoring/errorReporter";
import { rememberSession } from "@/client/server/place";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { subscribeSessionGeneration } from "@/client/session/sessionGeneration";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { AiConsentBlocked } from "@/shared/consent/consentGate";
import { isServerUnreachable } from "@/shared/failures/failureKinds";
import { isNotFoundError, isUnauthorizedError } from "@/shared/request/retry";
import { createCallSendTracker } from "@/shared/voice/callSends";
import { SpokenMemory } from "@/shared/voice/echo";
import { isFarewell } from "@/shared/voice/farewell";
import { createInterimBargeIn, isForBot, type Overheard } from "@/shared/voice/hearing";
import { mayBeCode } from "@/shared/voice/spokenCode";
import type { Answer } from "./AnswerWatch";
import { CallVoice } from "./CallVoice";
import { type CallSteps, callSteps } from "./callSteps";
import {
  type CallControls,
  type CallExchange,
  type CallSnapshot,
  currentCall,
  hideCall,
  showCall,
} from "./callStore";
import { ExpectedTurnFailure } from "./ExpectedTurnFailure";
import { Microphone } from "./Microphone";
import type { QuestionMeant } from "./questionMeant";
import type { Waiting } from "./waiting";

export interface CallOptions {
  botId: string;
  botName: string;
  botColor?: string;
  /** What the bot says first. */
  greeting?: string;
  /** Whether what was heard asks for another bot, and how to call it. */
  switchBot?: (heard: string) => SwitchTarget | undefined;
  /** False as long as nobody knows whether the voice provider can transcribe. */
  transcribe?: boolean;
}

interface SwitchTarget {
  name: string;
  ring: () => void;
}

const MOST_FAILURES = 3;
/** A bot that doesn't answer a farewell is not waited for. */
const CALL_FAREWELL_TIMEOUT_MS = 20_000;

/** Whoever looks for a code may talk to themselves meanwhile. */
const POINTING_AGAIN_MS = 10_000;

/** Never settles: the next call takes over what keeps this one in the background. */
const NEXT_CALL = new Promise<never>(() => {});
const HAND_OVER_MS = 10_000;
/** Until this time the next call begins muted: its user was, when another bot handed them over. */
let mutedUntil = 0;

const isSignedOut = (failure: unknown) =>
  isUnauthorizedError(failure instanceof AiConsentBlocked ? failure.cause : failure);

/** The user was asked and said no. Whoever could not be asked has refused nothing. */
const isRefusal = (failure: unknown) =>
  failure instanceof AiConsentBlocked && !isServerUnreachable(failure) && !isSignedOut(failure);

/**
 * How far a call is. While it opens, nobody listens before the first words of the bot have been heard. At
 * its "last answer" somebody has said goodbye, and the call ends after what the bot says to that.
 */
type Stage = "opening" | "open" | "last answer" | "ended by server" | "switching" | "handed over";

/** What the user has said last. */
interface Turn {
  /** The run that answers it, once the server has named it. */
  run?: string;
  /** Runs that ended before that, and what they failed with. */
  ended: Map<string, string | null>;
  answer?: { questionId: string; takenBack: AbortController };
}

export class Call implements CallControls {
  readonly id = newClientId();
  private readonly ending = new AbortController();
  private readonly steps: CallSteps;
  private readonly microphone: Microphone;
  private readonly voice: CallVoice;
  private readonly chat: ReturnType<CallSteps["watch"]>;
  private readonly spoken = new SpokenMemory();
  private readonly bargeIn = createInterimBargeIn(() => this.giveWay());
  private readonly sends = createCallSendTracker();
  private readonly stops: readonly (() => void)[];
  private snapshot: CallSnapshot;

  private stage: Stage = "opening";
  private turn: Turn = { ended: new Map() };
  private failures = 0;
  private isRefused = false;
  /** When the user was told last that something waits in the chat. */
  private pointedToChatAt = Number.NEGATIVE_INFINITY;
  /** Neither the device nor the provider listens. */
  private isDeaf = false;
  private farewellTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly options: CallOptions,
    makeSteps: typeof callSteps = callSteps,
  ) {
    currentCall()?.controls.end();
    const { botId, botName, botColor = "", transcribe = true } = options;
    const isSameSession = rememberSession();
    const party = { callId: this.id, botId, botName, botColor, spaceId: selectedSpaceId() };
    this.steps = makeSteps({ ...party, isSameSession, signal: this.ending.signal });
    this.snapshot = {
      ...party,
      phase: "listening",
      muted: Date.now() < mutedUntil,
      transcriptOpen: false,
      waiting: null,
      caption: "",
      heard: "",
      exchanges: [],
    };
    mutedUntil = 0;
    this.microphone = new Microphone(
      this.steps,
      {
        isBotSpeaking: () => this.snapshot.phase === "speaking",
        onInterim: (heard) => this.overhear(heard),
        onHeard: (heard) => this.handleTranscript(heard),
        onFailure: (failure) => this.failTurn(failure),
        onDeaf: () => {
          this.isDeaf = true;
          const way = "Allow speech recognition in Settings, or connect a voice provider.";
          this.update({ caption: t(way) });
        },
      },
      this.spoken,
      transcribe,
    );
    this.voice = new CallVoice(this.steps, this.spoken, {
      onBegin: () => this.beginSpeaking(),
      onEnd: (failure) => this.endSpeaking(failure),
      onText: (text) => this.note({ role: "bot", text }),
    });
    this.chat = this.steps.watch({
      onAnswer: (answer) => this.answer(answer),
      onRunEnded: (runId, error) => this.endRun(runId, error),
      onRunStopped: (runId) => this.stopReading(runId),
      onWaiting: (waiting) => this.showWaiting(waiting),
      onCallEnded: (farewell) => this.endByServer(farewell),
      onLost: (failure) => this.loseAnswers(failure),
    });
    this.stops = [
      subscribeSessionGeneration(() => {
        if (!isSameSession()) this.end();
      }),
      onChatRemoved((chatId) => {
        if (chatId === botId) this.end();
      }),
      this.steps.interruption.subscribe(() => this.listenOrRest()),
    ];
    showCall(this.snapshot, this);
    this.steps.outliveScreens(() => this.end());
    void this.begin();
  }

  end() {
    if (this.hasEnded) return;
    this.ending.abort();
    for (const stop of this.stops) stop();
    this.microphone.close();
    this.voice.cutOff();
    this.bargeIn.clear();
    this.steps.waitSound.release();
    clearTimeout(this.farewellTimer);
    hideCall(this.id);
    const closing =
      this.stage === "ended by server"
        ? Promise.resolve()
        : this.sends.closeAfterSends(this.id, this.steps.endCall);
    this.steps.leaveBackground(this.stage === "handed over" ? NEXT_CALL : closing);
  }

  toggleMute() {
    const { muted, caption } = this.snapshot;
    this.update({ muted: !muted, heard: "", caption: this.isRefused ? "" : caption });
    this.isRefused = false;
  }

  toggleTranscript() {
    this.update({ transcriptOpen: !this.snapshot.transcriptOpen });
  }

  allowTranscription() {
    this.microphone.mayTranscribe = true;
    if (!this.isDeaf) return;
    this.isDeaf = false;
    this.update({ caption: "" });
  }

  takeBack(questionId: string) {
    const { run, answer } = this.turn;
    if (run !== undefined || answer?.questionId !== questionId) return;
    answer.takenBack.abort();
    this.turn = { ended: new Map() };
    if (this.snapshot.phase === "thinking") this.listen();
  }

  private loseAnswers(failure: unknown) {
    // Somebody has deleted the bot, or put it away, on another device.
    if (isNotFoundError(failure)) return this.endFor(errorText(failure));
    const text = t("Answers no longer arrive. Hang up and call again.");
    this.update({ caption: errorText(failure, text) });
  }

  private listenOrRest() {
    const isThinking = this.snapshot.phase === "thinking";
    this.update(isThinking ? {} : { heard: "" });
    if (this.steps.interruption.get()) this.steps.waitSound.stop();
    else if (isThinking) this.startWaitSound();
  }

  private startWaitSound() {
    if (!this.steps.interruption.get()) this.steps.waitSound.start().catch(() => {});
  }

  /** What the chat tells now is no longer for this call. */
  private get isOutOfTouch() {
    return this.stage === "ended by server" || this.stage === "switching";
  }

  private get isLast() {
    return this.stage === "last answer" || this.stage === "ended by server";
  }

  private get hasEnded() {
    return this.ending.signal.aborted;
  }

  private update(change: Partial<CallSnapshot>) {
    if (this.hasEnded) return;
    const { phase } = this.snapshot;
    if (phase === "thinking" && change.phase && change.phase !== phase) this.steps.waitSound.stop();
    this.snapshot = { ...this.snapshot, ...change };
    showCall(this.snapshot, this);
    if (this.isUserHeard) return this.microphone.open();
    this.microphone.close();
    this.bargeIn.clear();
  }

  /** The one rule for the microphone. One may talk over the bot, unless a turn has just failed. */
  private get isUserHeard() {
    const { muted, phase } = this.snapshot;
    if (muted || this.isDeaf || this.steps.interruption.get()) return false;
    if (this.stage === "opening" || this.stage === "switching") return false;
    return phase === "listening" || (phase === "speaking" && this.failures === 0);
  }

  private note(exchange: CallExchange) {
    this.update({ exchanges: [...this.snapshot.exchanges, exchange] });
  }

  private async begin() {
    this.steps.waitSound.preload().catch(() => {});
    await this.steps.cue("start");
    if (this.hasEnded) return;
    if (this.options.greeting) return this.voice.say(this.options.greeting);
    this.stage = "open";
    this.listen();
  }

  /** The user's turn. What went wrong before stays readable until somebody is heard. */
  private listen() {
    if (this.isLast) return this.end();
    this.update({ phase: "listening", heard: "" });
  }

  private overhear(heard: Overheard) {
    if (this.snapshot.phase === "speaking") return this.bargeIn.hear(heard);
    this.bargeIn.clear();
    if (heard.text) this.update({ heard: heard.text, caption: "" });
  }

  /** The user has begun to talk over the bot, and is still talking. */
  private giveWay() {
    if (this.snapshot.phase !== "speaking") return;
    this.voice.cutOff();
    this.update({ phase: "listening", caption: "" });
  }

  private handleTranscript({ text, since }: Overheard) {
    this.failures = 0;
    const isSpeaking = this.snapshot.phase === "speaking";
    if (!isForBot(text, isSpeaking)) return this.goOnListening();
    if (isSpeaking) this.voice.cutOff();
    const target = this.options.switchBot?.(text);
    if (target) void this.switchCall(target, text);
    else if (this.snapshot.waiting === "secret" && mayBeCode(text)) this.keepSecret();
    else this.respond(text, since);
  }

  private respond(text: string, since: number) {
    const asked = this.chat.questionMeantBy(text, this.voice.heardAt(since));
    if (asked?.again === undefined) void this.say(text, asked);
    else void this.voice.say(asked.again, asked.messageId);
  }

  private showWaiting(waiting: Waiting) {
    this.pointedToChatAt = Number.NEGATIVE_INFINITY;
    this.microphone.keepOnDevice(waiting === "secret");
    this.update({ waiting });
  }

  /** What may be the code that the bot waits for is not sent: it would stay in the chat. */
  private keepSecret() {
    if (Date.now() < this.pointedToChatAt + POINTING_AGAIN_MS) return this.listen();
    this.pointedToChatAt = Date.now();
    void this.voice.say(t("Something waits for you in the chat"));
  }

  private goOnListening() {
    if (this.snapshot.phase === "speaking") this.update({ heard: "" });
    else this.listen();
  }

  /** Sends what the user has said. */
  private async say(heard: string, asked?: QuestionMeant) {
    const takenBack = new AbortController();
    const own: Turn = {
      ended: new Map(),
      ...(asked && { answer: { questionId: asked.messageId, takenBack } }),
    };
    this.turn = own;
    this.update({ phase: "thinking", heard, caption: "" });
    this.note({ role: "user", text: heard });
    void this.soundThinking(own);
    if (isFarewell(heard)) this.expectEnd();
    else this.expectMore();
    // After an answer, the next words may go on with it.
    if (!asked) this.voice.forgetHeard();
    const send = this.steps.send(heard, asked, takenBack.signal);
    const settle = this.sends.track(this.id, send);
    try {
      own.run = await send;
      const error = own.ended.get(own.run);
      if (!this.hasEnded && error !== undefined) this.endRun(own.run, error);
    } catch (failure) {
      if (!this.hasEnded && own === this.turn) this.failToSend(failure);
    } finally {
      settle();
    }
  }

  private async soundThinking(turn: Turn) {
    await this.steps.cue("end");
    if (!this.hasEnded && turn === this.turn && this.snapshot.phase === "thinking") {
      this.startWaitSound();
    }
  }

  private failToSend(failure: unknown) {
    if (isSignedOut(failure) || isNotFoundError(failure)) return this.endFor(errorText(failure));
    if (!isRefusal(failure)) return this.failTurn(failure);
    this.expectMore();
    this.blockForConsent(failure);
  }

  private failTurn(failure: unknown) {
    if (isRefusal(failure)) return this.blockForConsent(failure);
    if (!(failure instanceof ExpectedTurnFailure) && !isServerUnreachable(failure)) {
      reportMobileError(failure, "voice.turn");
    }
    const caption = errorText(failure, t("Could not hear that."));
    this.failures += 1;
    if (this.failures >= MOST_FAILURES) return this.endFor(caption);
    this.update({ caption });
    // The bot finishes first.
    if (this.snapshot.phase !== "speaking") this.listen();
  }

  private endFor(reason: string) {
    this.end();
    dialogs.alert(t("The call has ended"), reason);
  }

  /** Without the user's leave nothing can be sent. The call waits until they unmute it. */
  private blockForConsent(failure: unknown) {
    if (this.stage === "ended by server") return this.end();
    this.isRefused = true;
    const caption = errorText(failure, t("Could not hear that."));
    this.update({ phase: "listening", muted: true, heard: "", caption });
  }

  private answer(answer: Answer) {
    if (this.isOutOfTouch) return;
    const { runId, text, isFinal } = answer;
    const { run } = this.turn;
    if (run && runId && runId !== run) return;
    if (!this.isRefused) this.voice.answer(answer, run);
    else if (isFinal) this.note({ role: "bot", text });
  }

  /** A run may end without a word, or in the middle of one. Then it is the user's turn again. */
  private endRun(runId: string, error: string | null) {
    const { run, ended } = this.turn;
    const isThinking = this.snapshot.phase === "thinking";
    if (isThinking && !run) ended.set(runId, error);
    const isBrokenOff = this.voice.breakOff(runId);
    if (!isBrokenOff && runId !== run) return;
    if (error !== null) this.update({ caption: explainRunError(error).summary });
    if (isThinking) this.listen();
  }

  private stopReading(runId: string) {
    if (!this.voice.isReading(runId)) return;
    this.voice.cutOff();
    this.listen();
  }

  private beginSpeaking() {
    clearTimeout(this.farewellTimer);
    this.bargeIn.clear();
    this.update({ phase: "speaking", heard: "", caption: "" });
  }

  private endSpeaking(failure: unknown) {
    if (this.stage === "opening") this.stage = "open";
    if (isRefusal(failure)) return this.isLast ? this.end() : this.blockForConsent(failure);
    if (failure) this.update({ caption: errorText(failure, t("Could not speak that.")) });
    this.listen();
  }

  private expectEnd() {
    if (!this.isLast) this.stage = "last answer";
    clearTimeout(this.farewellTimer);
    this.farewellTimer = setTimeout(() => this.end(), CALL_FAREWELL_TIMEOUT_MS);
  }

  private expectMore() {
    if (this.stage === "last answer") this.stage = "open";
    clearTimeout(this.farewellTimer);
  }

  private endByServer(farewell: string) {
    if (this.isOutOfTouch) return;
    this.stage = "ended by server";
    if (farewell.trim()) void this.voice.say(farewell);
    else this.end();
  }

  /** Announces the other bot, and hands the user over. */
  private async switchCall({ name, ring }: SwitchTarget, heard: string) {
    const announcement = t("OK, switching to {name}.", { name });
    this.stage = "switching";
    this.update({ phase: "speaking", heard: "", caption: "" });
    this.note({ role: "user", text: heard });
    this.note({ role: "bot", text: announcement });
    await this.steps.cue("end");
    if (this.hasEnded) return;
    try {
      await this.steps.speak(announcement, () => () => {});
    } catch (failure) {
      this.stage = "open";
      if (!this.hasEnded && isRefusal(failure)) return this.blockForConsent(failure);
    }
    if (this.hasEnded) return;
    this.stage = "handed over";
    if (this.snapshot.muted) mutedUntil = Date.now() + HAND_OVER_MS;
    this.end();
    ring();
  }
}
