import { recorder } from "@/platform/recorder";
import { recordClip } from "./recordClip";

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** How long is recorded of somebody who speaks for so many seconds after so many of silence. */
async function recorded(silence: number, speech: number, whileBotSpeaks: boolean) {
  const began = Date.now();
  const seconds = () => (Date.now() - began) / 1000;
  const isSpeaking = () => seconds() > silence && seconds() <= silence + speech;
  jest.spyOn(recorder, "askPermission").mockResolvedValue(true);
  jest.spyOn(recorder, "start").mockResolvedValue({
    level: () => (isSpeaking() ? -10 : -60),
    stop: async () => "sound",
  });
  const clip = recordClip(new AbortController().signal, whileBotSpeaks);
  let end: number | undefined;
  void clip.then(() => {
    end = seconds();
  });
  while (end === undefined) await jest.advanceTimersByTimeAsync(200);
  return { isHeard: (await clip) !== undefined, seconds: Math.round(end * 10) / 10 };
}

test.each([
  ["until they fall silent", 1, 2, false, { isHeard: true, seconds: 3.8 }],
  ["for a shorter silence while the bot speaks", 1, 2, true, { isHeard: true, seconds: 3.4 }],
  ["whole, when they begin late", 5, 3, true, { isHeard: true, seconds: 8.4 }],
  ["not at all when nobody speaks", 60, 0, true, { isHeard: false, seconds: 6 }],
])("somebody is recorded %s", async (_, silence, speech, whileBotSpeaks, outcome) => {
  expect(await recorded(silence, speech, whileBotSpeaks)).toEqual(outcome);
});
