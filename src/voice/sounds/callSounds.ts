/** What is heard of a call besides the voices. One object for each call, which releases its players. */
import { type AudioPlayer, audioPlayers } from "@/platform/audioPlayer";
import { abortableDelay } from "@/shared/request/abort";
import { nextWaitUnit, WAIT_PATTERNS, type WaitUnit } from "./nextWaitUnit";
import { soundFiles } from "./soundFiles";
import { callSounds, waitSound } from "./soundPreferences";

const LONGEST_CUE_MS = 1600;
const FADE_STEPS = 6;
const FADE_STEP_MS = 25;

/** Whether the sound came to its end: a player may also fail. */
const finished = (player: AudioPlayer) =>
  new Promise<boolean>((resolve) => {
    const stop = player.onStatus(({ didJustFinish, hasFailed }) => {
      if (!didJustFinish && !hasFailed) return;
      stop();
      resolve(didJustFinish);
    });
  });

/** Completes when the cue is over. */
export async function playCallCue(kind: "start" | "end", signal?: AbortSignal): Promise<void> {
  if (!(await callSounds.isOn()) || signal?.aborted) return;
  const player = await audioPlayers.create(soundFiles[`warm-${kind}`] ?? 0);
  const end = finished(player);
  if (!signal?.aborted) player.play();
  await Promise.race([end, abortableDelay(LONGEST_CUE_MS, signal)]);
  player.release();
}

const nameOf = ({ tone, pattern }: WaitUnit) => `wait-${tone}-${String(pattern).padStart(2, "0")}`;

/** Small figures of wooden sounds, one after the other, until the bot answers. */
export class WaitingSound {
  private readonly players = new Map<string, Promise<AudioPlayer>>();
  private playing: AudioPlayer | undefined;
  private endUnit = () => {};
  private endFade = () => {};
  private lastPattern = 0;
  /** Moves with each start and stop: only the newest start goes on. */
  private turn = 0;
  private isReleased = false;

  /** Makes all players, so that the first sound comes at once. */
  async preload() {
    if (!(await waitSound.isOn())) return;
    for (const tone of ["wood", "hollow"] as const) {
      for (let pattern = 1; pattern <= WAIT_PATTERNS && !this.isReleased; pattern += 1) {
        await this.playerOf({ tone, pattern });
      }
    }
  }

  async start() {
    this.turn += 1;
    const own = this.turn;
    if (!(await waitSound.isOn())) return;
    while (own === this.turn) {
      const unit = nextWaitUnit(this.lastPattern);
      const player = await this.playerOf(unit);
      if (own !== this.turn) return;
      this.lastPattern = unit.pattern;
      if (!(await this.play(player, own))) return;
    }
  }

  stop() {
    this.turn += 1;
    this.endUnit();
    const { playing } = this;
    this.playing = undefined;
    if (playing) this.fadeOut(playing);
  }

  release() {
    this.isReleased = true;
    this.turn += 1;
    this.endUnit();
    this.endFade();
    for (const player of this.players.values())
      player.then(({ release }) => release()).catch(() => {});
    this.players.clear();
  }

  private playerOf(unit: WaitUnit): Promise<AudioPlayer> {
    const name = nameOf(unit);
    const player = this.players.get(name) ?? audioPlayers.create(soundFiles[name] ?? 0);
    this.players.set(name, player);
    return player;
  }

  private async play(player: AudioPlayer, own: number) {
    this.endFade();
    // On a phone, a sound that has ended once goes on by itself as soon as it is wound back.
    this.playing = player;
    await player.seekTo(0);
    if (own !== this.turn) return false;
    const stopped = new Promise<boolean>((resolve) => {
      this.endUnit = () => resolve(false);
    });
    const end = finished(player);
    player.play();
    return Promise.race([end, stopped]);
  }

  private fadeOut(player: AudioPlayer) {
    this.endFade();
    let step = 0;
    const end = () => {
      clearInterval(timer);
      this.endFade = () => {};
      player.pause();
      player.setVolume(1);
    };
    const timer = setInterval(() => {
      step += 1;
      if (step >= FADE_STEPS) end();
      else player.setVolume(1 - step / FADE_STEPS);
    }, FADE_STEP_MS);
    this.endFade = end;
  }
}
