import { deviceSpeech } from "@/platform/deviceSpeech";
import { phoneCall } from "@/platform/phoneCall";
import { speakWithDeviceVoice } from "./speak";

test("the app is silent while the phone rings, and then says again what was cut off", async () => {
  let tell = () => {};
  let finish = () => {};
  jest.spyOn(deviceSpeech, "voices").mockResolvedValue([]);
  jest.spyOn(deviceSpeech, "stop").mockImplementation(async () => finish());
  const speak = jest
    .spyOn(deviceSpeech, "speak")
    .mockImplementation(() => new Promise((resolve) => (finish = resolve)));
  const isRinging = jest.spyOn(phoneCall, "get").mockReturnValue(false);
  jest.spyOn(phoneCall, "subscribe").mockImplementation((listener) => {
    tell = listener;
    return () => {};
  });
  const change = async (rings: boolean) => {
    isRinging.mockReturnValue(rings);
    tell();
    await jest.advanceTimersByTimeAsync(1_000);
  };
  jest.useFakeTimers();
  const spoken = speakWithDeviceVoice("The train leaves at noon.", {});
  await jest.advanceTimersByTimeAsync(0);
  await change(true);
  expect(speak).toHaveBeenCalledTimes(1);
  await change(false);
  expect(speak.mock.calls.map(([text]) => text)).toEqual(
    Array(2).fill("The train leaves at noon."),
  );
  finish();
  await spoken;
  jest.useRealTimers();
});
