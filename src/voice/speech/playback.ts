/**
 * What is being read aloud, and the way to pause or stop it from anywhere. It is at hand from the
 * start of the app; what speaks is loaded with the first words.
 */
import { createStore } from "@/shared/state/store";

export interface Speaker {
  name: string;
  color: string;
}

export interface VoicePlaybackState {
  status: "idle" | "playing" | "paused";
  /** Voices of the device can only be stopped. */
  canPause: boolean;
  botId?: string | undefined;
  messageId?: string | undefined;
  speaker?: Speaker | undefined;
}

export interface PlaybackControl {
  pause(): void;
  resume(): void;
  stop(): void;
}

const IDLE: VoicePlaybackState = { status: "idle", canPause: false };
const playback = createStore(IDLE);
let control: PlaybackControl | undefined;

export const getVoicePlaybackState = playback.get;
export const subscribeVoicePlayback = playback.subscribe;

export function showPlayback(state: VoicePlaybackState, by: PlaybackControl) {
  control = by;
  playback.set(state);
}

/** Only whoever is shown may take itself away. */
export function clearPlayback(by: PlaybackControl) {
  if (control !== by) return;
  control = undefined;
  playback.set(IDLE);
}

export const pauseVoicePlayback = () => control?.pause();
export const resumeVoicePlayback = () => control?.resume();
export const stopVoicePlayback = () => control?.stop();
