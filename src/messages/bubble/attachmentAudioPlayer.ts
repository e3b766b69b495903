/**
 * Plays one attached sound. The file is fetched and the player made when it is first played, and the
 * player is given back as soon as it fails.
 */
import { type AudioPlayer, type AudioStatus, audioPlayers } from "@/platform/audioPlayer";
import { noteSound } from "@/voice/sounds/otherSounds";

export interface AttachmentAudioState {
  /** A press on the button is being carried out. */
  loading: boolean;
  playing: boolean;
  currentTime: number;
  duration: number;
  error: boolean;
}

export const INITIAL_ATTACHMENT_AUDIO_STATE: AttachmentAudioState = {
  loading: false,
  playing: false,
  currentTime: 0,
  duration: 0,
  error: false,
};

export function createAttachmentAudioPlayer(
  loadUri: () => Promise<string>,
  onState: (state: AttachmentAudioState) => void,
) {
  let state = INITIAL_ATTACHMENT_AUDIO_STATE;
  let player: AudioPlayer | undefined;
  let stopListening = () => {};
  let isBusy = false;
  let isDisposed = false;
  let isAtEnd = false;

  const report = (change: Partial<AttachmentAudioState>) => {
    if (isDisposed) return;
    state = { ...state, ...change };
    noteSound(onState, state.playing);
    onState(state);
  };
  const release = () => {
    stopListening();
    player?.release();
    player = undefined;
  };
  const fail = () => {
    release();
    report({ error: true, playing: false });
  };
  const follow = ({ playing, didJustFinish, currentTime, duration, hasFailed }: AudioStatus) => {
    if (hasFailed) return fail();
    isAtEnd ||= didJustFinish;
    report({ playing: playing && !didJustFinish, currentTime, duration });
  };

  async function playOrPause() {
    if (player?.isPlaying()) {
      player.pause();
      return report({ playing: false });
    }
    if (!player) {
      const uri = await loadUri();
      if (isDisposed) return;
      const made = await audioPlayers.create(uri);
      if (isDisposed) return made.release();
      player = made;
      isAtEnd = false;
      stopListening = player.onStatus(follow);
    }
    if (isAtEnd) {
      await player.seekTo(0);
      isAtEnd = false;
    }
    if (isDisposed) return;
    player.play();
    report({ playing: true });
  }

  return {
    async toggle(): Promise<void> {
      if (isDisposed || isBusy) return;
      isBusy = true;
      report({ loading: true, error: false });
      await playOrPause().catch(fail);
      isBusy = false;
      report({ loading: false });
    },
    dispose() {
      isDisposed = true;
      noteSound(onState, false);
      release();
    },
  };
}
