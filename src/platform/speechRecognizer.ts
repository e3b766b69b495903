/** The device's own recognition of speech. It listens until it ends by itself or is aborted. */
export type SpeechRecognizer = {
  isAvailable: () => Promise<boolean>;
  /** May ask the user. */
  hasPermission: () => Promise<boolean>;
  /** Gives the function that ends it. */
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

export const speechRecognizer: SpeechRecognizer = {
  isAvailable: async () => (await library()).isRecognitionAvailable(),
  hasPermission: async () => (await (await library()).requestPermissionsAsync()).granted,
  subscribe: async ({ onResult, onEnd, onError }) => {
    const recognizer = await library();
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
  abort: async () => (await library()).abort(),
};
