/*
 * Drives the browser's prefixed speech recognition through the `SpeechRecognizer` type. One
 * listener and one running recognition are kept for the whole module: `subscribe` sets the first,
 * `start` the second. What a recognition reports passes through a check that it is still the
 * running one, and then goes to whoever listens at that moment. Subscribe before `start`, since
 * what is reported without a listener is dropped.
 */
import type { RecognitionEvents, SpeechRecognizer } from "./speechRecognizer";

/** The part of the browsers' recognition that is used here. Types of pages don't know it yet. */
type Recognition = EventTarget & {
  lang: string;
  interimResults: boolean;
  continuous: boolean;
  start: () => void;
  abort: () => void;
};
type ResultEvent = Event & {
  resultIndex: number;
  results: ArrayLike<ArrayLike<{ transcript: string }> & { isFinal: boolean }>;
};

const recognitionOf = () =>
  (globalThis as { webkitSpeechRecognition?: new () => Recognition }).webkitSpeechRecognition;

let listener: RecognitionEvents | undefined;
let running: Recognition | undefined;

/** Finished parts one by one, then all that is still open as one text. */
function deliver({ results, resultIndex }: ResultEvent) {
  // Results before `resultIndex` have not changed since the last event, so finished ones are not
  // told twice. With index 1 and results "a" (final), "b" (final), "c", "d", the listener gets "b"
  // as final and then "c d" as open.
  const news = Array.from(results).slice(resultIndex);
  for (const part of news) if (part.isFinal) listener?.onResult(part[0]?.transcript ?? "", true);
  const open = news.filter(({ isFinal }) => !isFinal).map((part) => part[0]?.transcript ?? "");
  if (open.length > 0) listener?.onResult(open.join(" "), false);
}

export const speechRecognizer: SpeechRecognizer = {
  isAvailable: async () => recognitionOf() !== undefined,
  // The browser asks when the recognition starts.
  hasPermission: async () => true,
  subscribe: async (events) => {
    listener = events;
    return () => {
      // A later subscriber may have taken the place already, and ending the older subscription
      // must not silence it.
      if (listener === events) listener = undefined;
    };
  },
  start: async (language) => {
    const Recognition = recognitionOf();
    if (!Recognition) throw new Error("This browser recognises no speech");
    const own = new Recognition();
    running = own;
    Object.assign(own, { lang: language, interimResults: true, continuous: true });
    // Events of a recognition that was aborted or replaced can still arrive late. They are dropped
    // here, so the present listener doesn't take them for its own.
    const ifRunning = (tell: (event: Event) => void) => (event: Event) => {
      if (running === own) tell(event);
    };
    own.addEventListener(
      "result",
      ifRunning((event) => deliver(event as ResultEvent)),
    );
    own.addEventListener(
      "end",
      ifRunning(() => listener?.onEnd()),
    );
    own.addEventListener(
      "error",
      ifRunning((event) => listener?.onError((event as Event & { error: string }).error)),
    );
    own.start();
  },
  abort: async () => {
    const own = running;
    // Cleared before the abort, so the end that follows it reaches no listener: `onEnd` is not
    // called for an abort.
    running = undefined;
    own?.abort();
  },
};
