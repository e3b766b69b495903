/*
 * Reads text aloud with the browser's speech synthesis and lists the voices that work without a
 * network. Listing and speaking both wait for the voice list first; speaking then turns the
 * utterance's events into one promise. Stopping empties the browser's queue, and the speech that
 * it ends learns of this through its error event.
 */
import type { DeviceSpeech } from "./deviceSpeech";

/** Browsers load their voices late, and some have none. */
const VOICES_LIMIT_MS = 1500;
/** Without a voice, a browser takes the text and never begins. */
const BEGIN_LIMIT_MS = 8000;

const synthesis = () => {
  if (typeof speechSynthesis === "undefined") throw new Error("This browser can't speak");
  return speechSynthesis;
};

/**
 * Waits for the event or for 1.5 seconds, whichever comes first; the later one finds the promise
 * settled and changes nothing. The list may still be empty afterwards.
 */
async function allVoices(): Promise<SpeechSynthesisVoice[]> {
  if (synthesis().getVoices().length === 0) {
    await new Promise<void>((resolve) => {
      synthesis().addEventListener("voiceschanged", () => resolve(), { once: true });
      setTimeout(resolve, VOICES_LIMIT_MS);
    });
  }
  return synthesis().getVoices();
}

export const deviceSpeech: DeviceSpeech = {
  voices: async () =>
    (await allVoices())
      .filter(({ localService }) => localService)
      .map(({ voiceURI, name, lang }) => {
        return { identifier: voiceURI, name, language: lang, isEnhanced: false };
      }),
  speak: async (text, wanted) => {
    const message = new SpeechSynthesisUtterance(text);
    // An identifier that is omitted or unknown finds nothing, which leaves the choice to the
    // browser.
    const voice = (await allVoices()).find(({ voiceURI }) => voiceURI === wanted);
    if (voice) message.voice = voice;
    await new Promise<void>((resolve, reject) => {
      const giveUp = () => reject(new Error("The browser has no voice"));
      const limit = setTimeout(giveUp, BEGIN_LIMIT_MS);
      message.onstart = () => clearTimeout(limit);
      message.onend = () => {
        clearTimeout(limit);
        resolve();
      };
      message.onerror = ({ error }) => {
        clearTimeout(limit);
        // `stop` ends a speech this way, and being stopped counts as completion.
        if (error === "canceled" || error === "interrupted") resolve();
        else reject(new Error(error));
      };
      synthesis().speak(message);
    });
  },
  stop: async () => synthesis().cancel(),
};
