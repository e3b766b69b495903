/**
 * Turns speech into text on the device. The device ends its recognition whenever it likes, so it is
 * started again until the user has said something and fallen silent.
 */
import { reportMobileError } from "@/client/monitoring/errorReporter";
import { speechRecognizer } from "@/platform/speechRecognizer";

const ENDPOINT_SILENCE_MS = 1200;
const FIRST_RESTART_MS = 250;
const LAST_RESTART_MS = 2000;
const MOST_RESTARTS = 5;

/** After these errors the recognition may work again. */
const TRANSIENT = new Set(["client", "busy", "unknown", "too-many-requests"]);
const FATAL = new Set([
  ...["not-allowed", "service-not-allowed", "audio-capture"],
  ...["language-not-supported", "bad-grammar"],
]);

/** Why nothing was heard. */
type Silence =
  /** Nobody spoke. */
  | "idle"
  /** The network is gone, and comes back. */
  | "offline"
  /** The recognition keeps breaking off, and may go on doing so. */
  | "unsteady"
  /** The device can't listen, or may not. */
  | "failed";

export interface DictationHandlers {
  /** All that was heard so far. */
  onInterim: (text: string) => void;
  /** The finished text, once. */
  onFinal: (text: string) => void;
  onGiveUp: (reason: Silence) => void;
}

/** Whether the device can listen now. The user may be asked. */
export async function dictationAvailable(): Promise<boolean> {
  try {
    return (await speechRecognizer.isAvailable()) && (await speechRecognizer.hasPermission());
  } catch {
    return false;
  }
}

let current: Dictation | undefined;

/** Completes when the device listens. There is one microphone, so an older dictation ends. */
export async function dictate(language: string, handlers: DictationHandlers, signal: AbortSignal) {
  if (signal.aborted) return;
  current?.stop();
  const own = new Dictation(language || "en-US", handlers);
  current = own;
  signal.addEventListener("abort", () => own.stop(), { once: true });
  await own.begin();
}

const joined = (...texts: string[]) => texts.join(" ").replace(/\s+/g, " ").trim();

class Dictation {
  /** The words that will not change any more, and those that still may. */
  private carried = "";
  private heard = "";
  private backoff = FIRST_RESTART_MS;
  private deadRestarts = 0;
  private trouble: "offline" | "unsteady" | undefined;
  private isStopped = false;
  private unsubscribe = () => {};
  private silence: ReturnType<typeof setTimeout> | undefined;
  private restart: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly language: string,
    private readonly handlers: DictationHandlers,
  ) {}

  async begin() {
    const unsubscribe = await speechRecognizer.subscribe({
      onResult: (text, isFinal) => this.isStopped || this.hear(text, isFinal),
      onEnd: () => this.isStopped || this.goOn(),
      onError: (code) => this.isStopped || this.fail(code),
    });
    if (this.isStopped) return unsubscribe();
    this.unsubscribe = unsubscribe;
    await this.start();
  }

  stop() {
    if (this.isStopped) return;
    this.isStopped = true;
    if (current === this) current = undefined;
    clearTimeout(this.silence);
    clearTimeout(this.restart);
    this.unsubscribe();
    speechRecognizer.abort().catch(() => {});
  }

  private async start() {
    this.trouble = undefined;
    try {
      await speechRecognizer.start(this.language);
    } catch {
      if (!this.isStopped) this.giveUp("failed", "start-failed");
    }
  }

  private hear(text: string, isFinal: boolean) {
    this.backoff = FIRST_RESTART_MS;
    this.deadRestarts = 0;
    if (isFinal) this.carried = joined(this.carried, text);
    this.heard = isFinal ? "" : text;
    const all = joined(this.carried, this.heard);
    if (!all) return;
    this.handlers.onInterim(all);
    clearTimeout(this.silence);
    this.silence = setTimeout(() => this.giveUp("idle"), ENDPOINT_SILENCE_MS);
  }

  /** The device has ended its recognition. What it heard last counts, final or not. */
  private goOn() {
    this.carried = joined(this.carried, this.heard);
    this.heard = "";
    this.deadRestarts += 1;
    if (this.deadRestarts > MOST_RESTARTS) {
      const detail = this.trouble === "unsteady" ? "transient-restarts" : undefined;
      return this.giveUp(this.trouble ?? "idle", detail);
    }
    clearTimeout(this.restart);
    this.restart = setTimeout(() => void this.start(), this.backoff);
    this.backoff = Math.min(LAST_RESTART_MS, this.backoff * 2);
  }

  private fail(code: string) {
    if (code === "network") this.trouble = "offline";
    else if (TRANSIENT.has(code)) this.trouble = "unsteady";
    else if (FATAL.has(code)) this.giveUp("failed", code);
  }

  /** Ends with the words that were heard, or with the reason why there are none. */
  private giveUp(reason: Silence, detail?: string) {
    if (detail) {
      const error = new Error(`Speech recognition stopped: ${detail}`);
      reportMobileError(error, "voice.microphone", { source: "dictation" });
    }
    const text = joined(this.carried, this.heard);
    this.stop();
    if (text) this.handlers.onFinal(text);
    else this.handlers.onGiveUp(reason);
  }
}
