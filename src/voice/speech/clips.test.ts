import { type AudioStatus, audioPlayers } from "@/platform/audioPlayer";
import { playSpeechClip } from "./clips";
import { Speech, type SpeechOptions } from "./Speech";

const PLAYING = {
  playing: true,
  didJustFinish: false,
  currentTime: 0,
  duration: 5,
  hasFailed: false,
};

/** Plays a clip of five seconds, whose headset then pauses it. */
async function pauseByHeadset(options: SpeechOptions) {
  const speech = new Speech(options);
  let tell = (_: AudioStatus) => {};
  const play = jest.fn();
  const onStatus = (listener: typeof tell) => {
    tell = listener;
    return () => {};
  };
  jest.spyOn(audioPlayers, "setMode").mockResolvedValue();
  jest.spyOn(audioPlayers, "createFromBytes").mockResolvedValue({
    play,
    onStatus,
    pause() {},
    release() {},
    setVolume() {},
    isPlaying: () => true,
    seekTo: async () => {},
  });
  speech.about(options, true);
  const end = playSpeechClip(new Uint8Array(), speech);
  await jest.advanceTimersByTimeAsync(0);
  tell(PLAYING);
  tell({ ...PLAYING, playing: false });
  return { speech, play, tell, end };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("reading aloud pauses and goes on with the buttons of a headset", async () => {
  const { speech, tell, end } = await pauseByHeadset({});
  expect(speech.isPaused).toBe(true);
  await jest.advanceTimersByTimeAsync(600_000);
  tell(PLAYING);
  expect(speech.isPaused).toBe(false);
  tell({ ...PLAYING, playing: false, didJustFinish: true });
  await end;
});

test("a call reads on when an earbud is taken out", async () => {
  const { play, tell, end } = await pauseByHeadset({ owner: {} });
  expect(play).toHaveBeenCalledTimes(2);
  tell({ ...PLAYING, playing: false, didJustFinish: true });
  await end;
});
