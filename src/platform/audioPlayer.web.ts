/*
 * Plays sounds through the browser's audio element, behind the interface that the phone's player
 * has. The element's events and a refused start both lead to `tell`, which reads the element's
 * state at that moment and hands it to the listeners. Sounds given as bytes take the same path
 * through a blob address.
 */
import type { AudioPlayer, AudioPlayers, AudioStatus } from "./audioPlayer";

const EVENTS = ["play", "pause", "timeupdate", "loadedmetadata", "seeked", "ended", "error"];

const addressOf = async (source: number) =>
  (await import("expo-asset")).Asset.fromModule(source).uri;

async function create(source: string | number): Promise<AudioPlayer> {
  const audio = new Audio(typeof source === "string" ? source : await addressOf(source));
  // A browser plays nothing before the user has pressed something.
  let isRefused = false;
  const listeners = new Set<(status: AudioStatus) => void>();
  const tell = (didJustFinish: boolean) => {
    const { currentTime, duration, paused, error } = audio;
    // The duration is NaN until the metadata has loaded and infinite for an endless stream; both
    // are told as 0.
    const status = {
      playing: !paused,
      didJustFinish,
      currentTime,
      duration: Number.isFinite(duration) ? duration : 0,
      hasFailed: isRefused || error !== null,
    };
    // Goes through a copy, since a listener may end its own subscription or add another while it
    // is called.
    for (const listener of [...listeners]) listener(status);
  };
  for (const event of EVENTS) {
    audio.addEventListener(event, () => {
      // At its end a sound is paused first, which nobody has done.
      if (!audio.ended || event === "ended") tell(event === "ended");
    });
  }
  return {
    play: () =>
      void audio.play().catch((failure: unknown) => {
        // Being paused while it still loads is no failure.
        if (failure instanceof DOMException && failure.name === "AbortError") return;
        isRefused = true;
        tell(false);
      }),
    pause: () => audio.pause(),
    seekTo: async (seconds) => {
      audio.currentTime = seconds;
    },
    setVolume: (volume) => {
      audio.volume = volume;
    },
    isPlaying: () => !audio.paused,
    onStatus: (listener) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    // Listeners go first, so they hear nothing of the pause. Loading without a source makes the
    // element let go of its sound.
    release: () => {
      listeners.clear();
      audio.pause();
      audio.removeAttribute("src");
      audio.load();
    },
  };
}

export const audioPlayers: AudioPlayers = {
  create,
  createFromBytes: async (bytes) => {
    const address = URL.createObjectURL(new Blob([bytes]));
    const player = await create(address);
    // The address holds the bytes in memory until it is revoked.
    const release = () => {
      player.release();
      URL.revokeObjectURL(address);
    };
    return { ...player, release };
  },
  setMode: async () => {},
};
