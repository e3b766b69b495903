import { File } from "expo-file-system";
import { changeAudioMode } from "./audioMode";
import { files } from "./files";
import { passingFile } from "./place";

/** Plays one sound. */
export type AudioPlayer = {
  play: () => void;
  pause: () => void;
  seekTo: (seconds: number) => Promise<void>;
  /** From 0 to 1. */
  setVolume: (volume: number) => void;
  isPlaying: () => boolean;
  onStatus: (listener: (status: AudioStatus) => void) => () => void;
  /** Nothing else may be called afterwards. */
  release: () => void;
};

export type AudioStatus = {
  playing: boolean;
  /** The sound has just come to its end. */
  didJustFinish: boolean;
  currentTime: number;
  /** In seconds. */
  duration: number;
  hasFailed: boolean;
};

/** The library is loaded with the first sound: most chats have none. */
export type AudioPlayers = {
  /** An address, or a sound that came with the app. */
  create: (source: string | number) => Promise<AudioPlayer>;
  /** For a sound that is in no file. */
  createFromBytes: (bytes: Uint8Array<ArrayBuffer>, extension: string) => Promise<AudioPlayer>;
  /** Sounds mix with those of other apps, and are heard on a silent phone, too. */
  setMode: (mode: { playsInBackground: boolean }) => Promise<void>;
};

async function create(source: string | number): Promise<AudioPlayer> {
  const { createAudioPlayer } = await import("expo-audio");
  const player = createAudioPlayer(typeof source === "string" ? { uri: source } : source);
  return {
    play: () => player.play(),
    pause: () => player.pause(),
    seekTo: (seconds) => player.seekTo(seconds),
    setVolume: (volume) => {
      player.volume = volume;
    },
    isPlaying: () => player.playing,
    onStatus: (listener) => {
      const subscription = player.addListener("playbackStatusUpdate", (status) =>
        listener({
          playing: status.playing,
          didJustFinish: status.didJustFinish,
          currentTime: status.currentTime,
          duration: status.duration,
          hasFailed: Boolean(status.error) || status.playbackState === "failed",
        }),
      );
      return () => subscription.remove();
    },
    release: () => {
      // Only lets the library forget it: the sound would go on to its end.
      player.remove();
      player.release();
    },
  };
}

/** The player reads files only, so the sound is one for as long as it plays. */
async function createFromBytes(bytes: Uint8Array<ArrayBuffer>, extension: string) {
  const file = new File(files.uri(passingFile(`voice.${extension}`)));
  file.create({ intermediates: true });
  file.write(bytes);
  const player = await create(file.uri);
  const release = () => {
    player.release();
    if (file.exists) file.delete();
  };
  return { ...player, release };
}

export const audioPlayers: AudioPlayers = {
  create,
  createFromBytes,
  setMode: ({ playsInBackground }) =>
    changeAudioMode({ shouldPlayInBackground: playsInBackground }),
};
