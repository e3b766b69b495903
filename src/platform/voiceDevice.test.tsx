import { audioPlayers } from "./audioPlayer";
import { locale } from "./locale";
import { recorder } from "./recorder";
import { speechRecognizer } from "./speechRecognizer";

/**
 * Jest lifts `jest.mock` above the imports and lets its factories use outer variables only if
 * their names begin with "mock".
 */
const mockDone: string[] = [];
const mockMode = { allowsBackgroundRecording: true };
const mockPermission = { granted: true };
const mockAsk = jest.fn(async () => mockPermission);

jest.mock("expo-file-system", () => ({}));
jest.mock("expo-audio", () => ({
  createAudioPlayer: () => ({
    remove: () => mockDone.push("forgotten"),
    release: () => mockDone.push("silent"),
  }),
  setAudioModeAsync: async (mode: object) => void Object.assign(mockMode, mode),
  getRecordingPermissionsAsync: async () => mockPermission,
  requestRecordingPermissionsAsync: () => mockAsk(),
  AudioModule: {
    AudioRecorder: class {
      /**
       * Read once, at construction: a recorder made while background recording is allowed fails in
       * `prepareToRecordAsync`, even if the mode changes in between.
       */
      private readonly bringsNotification = mockMode.allowsBackgroundRecording;
      async prepareToRecordAsync() {
        if (this.bringsNotification) throw new Error("Notifications are forbidden");
      }
      record() {}
    },
  },
}));

jest.mock("expo-localization", () => ({ getLocales: () => [{ languageTag: "he-IL-u-fw-mon" }] }));

const mockListeners = new Set<() => void>();
jest.mock("expo-speech-recognition", () => ({
  ExpoSpeechRecognitionModule: {
    addListener: (name: string, listener: () => void) => {
      if (name === "end") mockListeners.add(listener);
      return { remove: () => mockListeners.delete(listener) };
    },
    // The end comes 5 ms after the abort and not within the call, which leaves time for somebody
    // else to subscribe.
    abort: () =>
      setTimeout(() => {
        for (const tell of [...mockListeners]) tell();
      }, 5),
  },
}));

test("a released player falls silent", async () => {
  const player = await audioPlayers.create("file:///voice.mp3");
  player.release();
  // The order counts too: `remove` comes before `release`.
  expect(mockDone).toEqual(["forgotten", "silent"]);
});

test("a call records on in the background, without a notification of the library", async () => {
  await recorder.start();
  expect(mockMode).toMatchObject({ allowsBackgroundRecording: true, playsInSilentMode: true });
  // The first start left background recording allowed. The second passes only if the mode is
  // turned off again before the new recorder is made.
  await recorder.start();
});

test("nobody is asked for what they have allowed, nor twice for what they refuse", async () => {
  expect(await recorder.askPermission()).toBe(true);
  expect(mockAsk).not.toHaveBeenCalled();
  mockPermission.granted = false;
  expect(await speechRecognizer.hasPermission()).toBe(false);
  expect(await recorder.askPermission()).toBe(false);
  // Two calls met the refusal, one through the recognizer and one through the recorder, yet the
  // user was asked once: both share one memory of it.
  expect(mockAsk).toHaveBeenCalledTimes(1);
  mockPermission.granted = true;
  // A refusal is not final. The permission is read anew, so one granted meanwhile counts.
  expect(await recorder.askPermission()).toBe(true);
});

test("who listens next hears nothing of the end of the one before", async () => {
  const onEnd = jest.fn();
  // Not awaited, so that `subscribe` is called while the abort is still under way. It has to wait
  // for the end before it adds its own listeners.
  void speechRecognizer.abort();
  await speechRecognizer.subscribe({ onResult: () => {}, onError: () => {}, onEnd });
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(onEnd).not.toHaveBeenCalled();
});

test("what else was chosen for a region is no part of the language", () => {
  // The part from "-u-" on holds settings such as the first day of the week.
  expect(locale.languageTags()).toEqual(["he-IL"]);
});
