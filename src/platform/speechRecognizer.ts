import { recorder } from "./recorder";

/** The device's own recognition of speech. It listens until it ends by itself or is aborted. */
export type SpeechRecognizer = {
  isAvailable: () => Promise<boolean>;
  /** May ask the user. */
  hasPermission: () => Promise<boolean>;
  /** Gives the function that ends the subscription. */
  subscribe: (events: RecognitionEvents) => Promise<() => void>;
  start: (language: string) => Promise<void>;
  abort: () => Promise<void>;
};

export type RecognitionEvents = {
  /** A final text stays as it is; any other is replaced by the next. */
  onResult: (text: string, isFinal: boolean) => void;
  onEnd: () => void;
  /** The names of browsers, such as "not-allowed". */
  onError: (code: string) => void;
};

const library = async () => (await import("expo-speech-recognition")).ExpoSpeechRecognitionModule;

/** An abort is followed by the event of an end, which whoever listens next must not take for theirs. */
let aborted = Promise.resolve();

async function abort() {
  const recognizer = await library();
  const ended = new Promise<void>((resolve) => {
    const subscription = recognizer.addListener("end", () => {
      subscription.remove();
      resolve();
    });
  });
  recognizer.abort();
  await ended;
}

export const speechRecognizer: SpeechRecognizer = {
  isAvailable: async () => (await library()).isRecognitionAvailable(),
  hasPermission: recorder.askPermission,
  subscribe: async ({ onResult, onEnd, onError }) => {
    const recognizer = await library();
    await aborted;
    const subscriptions = [
      recognizer.addListener("result", ({ results, isFinal }) =>
        onResult(results[0]?.transcript ?? "", isFinal),
      ),
      recognizer.addListener("end", onEnd),
      recognizer.addListener("error", ({ error }) => onError(error)),
    ];
    return () => {
      for (const subscription of subscriptions) subscription.remove();
    };
  },
  start: async (lang) => (await library()).start({ lang, interimResults: true, continuous: true }),
  abort: () => {
    aborted = abort();
    return aborted;
  },
};
