import { File } from "expo-file-system";

/** The microphone, with a level to tell speech from silence. */
export type Recorder = {
  /** Asks nobody. */
  isAllowed: () => Promise<boolean>;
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

export const recorder: Recorder = {
  isAllowed: async () => (await (await library()).getRecordingPermissionsAsync()).granted,
  askPermission: async () => (await (await library()).requestRecordingPermissionsAsync()).granted,
  start: async () => {
    const { AudioModule } = await library();
    const recording = new AudioModule.AudioRecorder(OPTIONS);
    await recording.prepareToRecordAsync();
    recording.record();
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
