import { File } from "expo-file-system";
import { changeAudioMode } from "./audioMode";
import { links } from "./links";

/** The microphone, with a level to tell speech from silence. */
export type Recorder = {
  /** Asks nobody. */
  isAllowed: () => Promise<boolean>;
  /** Asks the user, unless they have answered before. */
  askPermission: () => Promise<boolean>;
  /** The user has said no. The system asks only once more, so they are led to its settings. */
  isRefused: () => boolean;
  openSettings: () => Promise<void>;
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
  // Without the voice of the bot, which the device says at the same time.
  audioSource: "voice_communication",
};

async function takeFile(uri: string): Promise<string> {
  const file = new File(uri);
  try {
    return await file.base64();
  } finally {
    if (file.exists) file.delete();
  }
}

let isRefused = false;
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
  askPermission: async () => {
    if (await isAllowed()) isRefused = false;
    else if (!isRefused) {
      isRefused = !(await (await library()).requestRecordingPermissionsAsync()).granted;
    }
    return !isRefused;
  },
  isRefused: () => isRefused,
  openSettings: () => {
    // There they may have chosen to be asked.
    isRefused = false;
    return links.openSettings();
  },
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
