import { type AudioStatus, audioPlayers } from "@/platform/audioPlayer";
import { createAttachmentAudioPlayer } from "./attachmentAudioPlayer";

/** A player of the device that notes what it is told. */
function device() {
  const calls: string[] = [];
  let listener = (_: AudioStatus) => {};
  let playing = false;
  const note = (name: string, plays = playing) => {
    calls.push(name);
    playing = plays;
  };
  const create = jest.spyOn(audioPlayers, "create").mockImplementation(async () => ({
    play: () => note("play", true),
    pause: () => note("pause", false),
    seekTo: async (seconds) => note(`seek ${seconds}`),
    setVolume: () => {},
    isPlaying: () => playing,
    onStatus: (given) => {
      listener = given;
      return () => note("unsubscribe");
    },
    release: () => note("release", false),
  }));
  create.mockClear();
  const tell = (status: Partial<AudioStatus>) => {
    playing = status.playing === true;
    const still = { playing: false, didJustFinish: false, currentTime: 0, duration: 75.9 };
    listener({ ...still, hasFailed: false, ...status });
  };
  return { calls, create, tell };
}

test("plays, pauses, and begins again after the end", async () => {
  const { calls, create, tell } = device();
  const onState = jest.fn();
  const { toggle } = createAttachmentAudioPlayer(async () => "file:///a.mp3", onState);
  await Promise.all([toggle(), toggle()]);
  expect(calls).toEqual(["play"]);
  tell({ playing: true, currentTime: 3 });
  expect(onState).toHaveBeenLastCalledWith(
    expect.objectContaining({ playing: true, loading: false, currentTime: 3, duration: 75.9 }),
  );
  await toggle();
  await toggle();
  tell({ didJustFinish: true, currentTime: 75.9 });
  await toggle();
  expect(calls).toEqual(["play", "pause", "play", "seek 0", "play"]);
  expect(create).toHaveBeenCalledTimes(1);
});

test("after a failure the next press starts over", async () => {
  const { create, tell } = device();
  const onState = jest.fn();
  const loadUri = jest.fn().mockRejectedValueOnce(new Error("Offline")).mockResolvedValue("a");
  const { toggle } = createAttachmentAudioPlayer(loadUri, onState);
  const failed = expect.objectContaining({ error: true, playing: false });
  await toggle();
  expect(onState).toHaveBeenLastCalledWith(failed);
  await toggle();
  tell({ hasFailed: true });
  expect(onState).toHaveBeenLastCalledWith(failed);
  await toggle();
  expect(create).toHaveBeenCalledTimes(2);
  expect(onState).toHaveBeenLastCalledWith(
    expect.objectContaining({ error: false, playing: true }),
  );
});

test("what is gone before its file has come stays silent", async () => {
  const { create } = device();
  const onState = jest.fn();
  const player = createAttachmentAudioPlayer(async () => "a", onState);
  const toggled = player.toggle();
  player.dispose();
  onState.mockClear();
  await toggled;
  expect(create).not.toHaveBeenCalled();
  expect(onState).not.toHaveBeenCalled();
});
