import { File } from "expo-file-system";
import { changeAudioMode } from "./audioMode";

/** The microphone, with a level to tell speech from silence. */
export type Recorder = {
  /** Asks nobody. */
  isAllowed: () => Promise<boolean>;
  /** Asks the user, unless they have allowed it before. */
  askPermission: () => Promise<boolean>;
  start: () => Promise<Recording>;
};

export type Recording = {
  /** In decibels, 0 being the loudest. Undefined once the system has interrupted the recording. */
  level: () => number | undefined;
  /** Gives what was recorded as base64, if there is anything. */
  stop: () => Promise<string | undefined>;
};

const library = () => import("expo-audio");

/** Enough for speech, and quickly sent. */
const OPTIONS = {
  extension: ".m4a",
  sampleRate: 16_000,
  numberOfChannels: 1,
  bitRate: 64_000,
  isMeteringEnabled: true,
  outputFormat: "mpeg4",
  audioEncoder: "aac",
};

async function takeFile(uri: string): Promise<string> {
  const file = new File(uri);
  try {
    return await file.base64();
  } finally {
    if (file.exists) file.delete();
  }
}

const isAllowed = async () => (await (await library()).getRecordingPermissionsAsync()).granted;

/**
 * The library pauses a recording when the app leaves the screen, unless this mode is on. One that
 * begins with the mode on brings a notification of its own, and fails where the user wants none. The
 * service of the call holds the microphone already, so the mode only comes on afterwards.
 */
async function begin() {
  const { AudioModule } = await library();
  await changeAudioMode({ allowsBackgroundRecording: false });
  const recording = new AudioModule.AudioRecorder(OPTIONS);
  try {
    await recording.prepareToRecordAsync();
    recording.record();
    await changeAudioMode({ allowsBackgroundRecording: true });
    return recording;
  } catch (failure) {
    recording.release();
    throw failure;
  }
}

export const recorder: Recorder = {
  isAllowed,
  // Android answers the question only to an app in front, even when the answer is known.
  askPermission: async () =>
    (await isAllowed()) || (await (await library()).requestRecordingPermissionsAsync()).granted,
  start: async () => {
    const recording = await begin();
    return {
      level: () => {
        const { isRecording, metering } = recording.getStatus();
        return isRecording ? metering : undefined;
      },
      stop: async () => {
        try {
          await recording.stop();
          return recording.uri ? await takeFile(recording.uri) : undefined;
        } finally {
          recording.release();
        }
      },
    };
  },
};
