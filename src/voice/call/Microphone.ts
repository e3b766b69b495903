/**
 * Listens to the user, one turn after the other. The device's own dictation is tried first; where
 * there is none, the turn is recorded and the user's voice provider transcribes it.
 */
import type { SpokenMemory } from "@/shared/voice/echo";
import { type Overheard, OwnWords } from "@/shared/voice/hearing";
import type { CallSteps } from "./callSteps";

/** What a `Microphone` tells its `Call`. */
interface Listener {
  isBotSpeaking: () => boolean;
  /** What was heard so far of this turn. */
  onInterim: (heard: Overheard) => void;
  /** A whole turn, maybe empty. */
  onHeard: (heard: Overheard) => void;
  onFailure: (failure: unknown) => void;
  /** Neither way to listen is open. */
  onDeaf: () => void;
}

/** The last words of the bot may be recorded so late. Whoever begins after that may repeat any of them. */
const LATE_SOUND_MS = 500;

export class Microphone {
  /** Aborts when the turn is over. */
  private turn: AbortController | undefined;
  private hasDictation = true;
  private isForDeviceOnly = false;

  constructor(
    private readonly steps: Pick<CallSteps, "dictate" | "record" | "transcribe" | "reportCapture">,
    private readonly listener: Listener,
    private readonly spoken: SpokenMemory,
    public mayTranscribe: boolean,
  ) {}

  open() {
    if (this.turn) return;
    this.turn = new AbortController();
    void this.listen(this.turn.signal);
  }

  close() {
    this.turn?.abort();
    this.turn = undefined;
  }

  /** What may be a secret is not recorded, because a recording leaves the device. */
  keepOnDevice(isSecret: boolean) {
    this.isForDeviceOnly = isSecret;
    if (isSecret && !this.hasDictation) this.close();
  }

  private async listen(signal: AbortSignal) {
    try {
      if (this.hasDictation) {
        this.hasDictation = await this.dictate(signal);
        if (this.hasDictation || signal.aborted) return;
      }
      if (this.isForDeviceOnly) this.close();
      else if (this.mayTranscribe) await this.record(signal);
      else {
        this.close();
        this.listener.onDeaf();
      }
    } catch (failure) {
      if (signal.aborted) return;
      this.close();
      this.listener.onFailure(failure);
    }
  }

  private async dictate(signal: AbortSignal): Promise<boolean> {
    const own = new OwnWords(this.spoken, this.listener.isBotSpeaking);
    const isListening = await this.steps.dictate(
      {
        onInterim: (text) => this.listener.onInterim(own.hear(text)),
        onFinal: (text) => this.finish(text, own.hear(text)),
        onGiveUp: (reason) => {
          this.steps.reportCapture({ event: reason === "idle" ? "no-speech" : "failed", reason });
          this.close();
          const isWorthwhile = reason !== "unsteady" || !this.mayTranscribe;
          this.hasDictation = reason !== "failed" && isWorthwhile;
          // Recording would begin in the middle of what the bot says.
          if (this.hasDictation || !this.listener.isBotSpeaking()) this.open();
        },
      },
      signal,
    );
    if (isListening && !signal.aborted) this.steps.reportCapture({ event: "listening" });
    return isListening;
  }

  private async record(signal: AbortSignal) {
    this.steps.reportCapture({ event: "listening" });
    const isOverBot = this.listener.isBotSpeaking();
    const clip = await this.steps.record(signal, isOverBot);
    const text = clip ? (await this.steps.transcribe(clip, signal)).trim() : "";
    if (signal.aborted) return;
    const since = clip?.since ?? Date.now();
    const silence = since - this.spoken.endedAt;
    const own = new OwnWords(this.spoken, () => isOverBot && silence < 0);
    const isAlone = silence > LATE_SOUND_MS;
    this.finish(text, isAlone ? { text, isDoubtful: false, since } : own.hear(text, since));
  }

  private finish(text: string, heard: Overheard) {
    const heardChars = text.trim().length;
    this.steps.reportCapture({ event: heardChars > 0 ? "recognized" : "no-speech", heardChars });
    this.close();
    this.listener.onHeard(heard);
  }
}
