/**
 * One thing that is read aloud: a message, several after each other, or a reply that still grows.
 * There is never more than one. A newer one ends it, and whatever it still waits for comes to
 * nothing.
 */
import { headset } from "@/platform/headset";
import { keepAwake } from "@/platform/keepAwake";
import { phoneCall } from "@/platform/phoneCall";
import { noteSound } from "../sounds/otherSounds";
import { clearPlayback, type PlaybackControl, type Speaker, showPlayback } from "./playback";

/** Called when a piece of text begins to sound, and what it gives when the sound has ended. */
export type OnSound = (text: string) => () => void;

export interface SpeechOptions {
  botId?: string | undefined;
  messageId?: string;
  /** Whom the player bar names. */
  speaker?: Speaker;
  /** Whose voice settings count. */
  scope?: "account" | "space";
  /** The space of the bot, where that may not be the selected one. */
  spaceId?: string | null;
  /** Lets a call stop its own speech alone. */
  owner?: object;
  onSound?: OnSound;
}

type Sound = Pick<PlaybackControl, "pause" | "resume" | "stop">;

let current: Speech | undefined;

const AWAKE_TAG = "tuvi-reading";

export class Speech implements PlaybackControl {
  private readonly ending = new AbortController();
  isPaused = false;
  private canPause = false;
  private isReading = false;
  private sound: Sound | undefined;
  private readonly watches = [
    headset.onLost(() => this.spareOthers()),
    phoneCall.subscribe(() => this.giveWayToPhone()),
  ];

  constructor(private options: SpeechOptions) {
    current?.stop();
    current = this;
  }

  /** Aborts when somebody else begins to speak, or the speech is stopped. */
  get signal() {
    return this.ending.signal;
  }

  /** Also while a call of the phone's own lasts. */
  get isSilent() {
    return this.isPaused || phoneCall.get();
  }

  get isOver() {
    return this.signal.aborted;
  }

  /** Shows what is about to be read. */
  about(options: SpeechOptions, canPause = false) {
    this.options = options;
    this.canPause = canPause;
    this.show();
  }

  pause() {
    if (!this.canPause || this.isPaused) return;
    this.isPaused = true;
    this.sound?.pause();
    this.show();
  }

  resume() {
    if (!this.isPaused) return;
    this.isPaused = false;
    if (!this.isSilent) this.sound?.resume();
    this.show();
  }

  /** A headset has buttons, too, and some pause when they are taken out of an ear. A call reads on. */
  follow(isPlaying: boolean) {
    if (isPlaying) this.resume();
    else if (this.isSilent) return;
    else if (this.options.owner) this.sound?.resume();
    else this.pause();
  }

  stop() {
    if (this.isOver) return;
    this.ending.abort();
    this.sound?.stop();
    this.finish();
  }

  /** Nothing more is read. */
  finish() {
    for (const end of this.watches) end();
    this.noteReading(false);
    clearPlayback(this);
    if (current === this) current = undefined;
    if (!this.isOver) this.ending.abort();
  }

  /** Puts a sound into the hands of whoever pauses and stops. It begins paused where they want it. */
  hold(sound: Sound | undefined) {
    this.sound = sound;
    if (sound && this.isSilent) sound.pause();
    if (sound && this.isOver) sound.stop();
  }

  /** What went to a headset is not for everybody around. A call goes on, as any other does. */
  private spareOthers() {
    if (this.options.owner) return;
    if (this.canPause) this.pause();
    else this.stop();
  }

  private giveWayToPhone() {
    if (this.isPaused) return;
    if (this.isSilent) this.sound?.pause();
    else this.sound?.resume();
  }

  /** With the screen, the system would silence the app. A call has a service that keeps it going. */
  private noteReading(isReading: boolean) {
    if (this.options.owner || isReading === this.isReading) return;
    this.isReading = isReading;
    noteSound(this, isReading);
    if (isReading) keepAwake.start(AWAKE_TAG);
    else keepAwake.stop(AWAKE_TAG);
  }

  private show() {
    if (this.isOver) return;
    const { botId, messageId, speaker } = this.options;
    this.noteReading(!this.isPaused);
    const status = this.isPaused ? "paused" : "playing";
    showPlayback({ status, canPause: this.canPause, botId, messageId, speaker }, this);
  }

  isOwnedBy(owner: object) {
    return this.options.owner === owner;
  }
}

/** Leaves alone what somebody else has begun to read since. */
export function stopSpeaking(owner: object) {
  if (current?.isOwnedBy(owner)) current.stop();
}
