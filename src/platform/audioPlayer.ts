/** Plays one sound file. */
export type AudioPlayer = {
  play: () => void;
  pause: () => void;
  seekTo: (seconds: number) => Promise<void>;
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
export type AudioPlayers = { create: (uri: string) => Promise<AudioPlayer> };

export const audioPlayers: AudioPlayers = {
  create: async (uri) => {
    const { createAudioPlayer } = await import("expo-audio");
    const player = createAudioPlayer({ uri });
    return {
      play: () => player.play(),
      pause: () => player.pause(),
      seekTo: (seconds) => player.seekTo(seconds),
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
      release: () => player.remove(),
    };
  },
};
