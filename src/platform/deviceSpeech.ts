import { requireNativeModule } from "expo";

/** Text read aloud by the device itself, in one of the voices that it has. */
export type DeviceSpeech = {
  /** The voices that need no network. */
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

/** The app's own module. Everything fails in a build without it. */
const module = () => requireNativeModule<DeviceSpeech>("TuviSpeech");

export const deviceSpeech: DeviceSpeech = {
  voices: async () => module().voices(),
  speak: async (text, voice) => module().speak(text, voice),
  stop: async () => module().stop(),
};
