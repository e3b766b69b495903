/** Text read aloud by the device itself, in one of the voices that it has. */
export type DeviceSpeech = {
  /** Those that need no network. */
  voices: () => Promise<DeviceVoice[]>;
  /** Completes when the text has been read or was stopped. The device may choose the voice. */
  speak: (text: string, voice?: string) => Promise<void>;
  stop: () => Promise<void>;
};

export type DeviceVoice = {
  identifier: string;
  name: string;
  /** A tag such as "en-US". */
  language: string;
  /** Better than the plain ones. */
  isEnhanced: boolean;
};

const library = () => import("expo-speech");

/**
 * Once Android has closed the app's screens, its voice takes a text and never begins. The failure
 * says nothing: whoever wanted to hear the text has the words for it.
 */
const BEGIN_LIMIT_MS = 10_000;

/** Older phones know the languages of their voices by names that were given up long ago. */
const RENAMED: Record<string, string> = { iw: "he", in: "id", ji: "yi" };
const currentTag = (tag: string) => tag.replace(/^[a-z]+/, (name) => RENAMED[name] ?? name);

const isLocal = (name: string) => /-local$/i.test(name) && !/network/i.test(name);

export const deviceSpeech: DeviceSpeech = {
  voices: async () => {
    const all = await (await library()).getAvailableVoicesAsync();
    return all
      .filter(({ identifier }) => isLocal(identifier))
      .map(({ identifier, name, language, quality }) => {
        const isEnhanced = quality === "Enhanced";
        return { identifier, name, language: currentTag(language), isEnhanced };
      });
  },
  speak: async (text, voice) => {
    const { speak } = await library();
    await new Promise<void>((resolve, reject) => {
      const fail = () => reject(new Error());
      const limit = setTimeout(fail, BEGIN_LIMIT_MS);
      const onStart = () => clearTimeout(limit);
      const ends = { onStart, onDone: resolve, onStopped: resolve };
      const speakAsUsual = () => speak(text, { ...ends, onError: reject });
      // Android also lists voices that it has yet to download, and those may refuse.
      if (voice) speak(text, { ...ends, voice, onError: speakAsUsual });
      else speakAsUsual();
    });
  },
  stop: async () => (await library()).stop(),
};
