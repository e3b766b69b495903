import { callService } from "@/platform/callService";
import { keepCallInBackground, leaveCallBackground } from "./callBackground";

jest.mock("@/platform/callService", () => ({
  callService: {
    startCall: jest.fn(async () => true),
    stopCall: jest.fn(async () => {}),
    addListener: () => ({ remove() {} }),
  },
}));
jest.mock("@/platform/recorder", () => ({ recorder: { isAllowed: async () => true } }));
jest.mock("../speech/clips", () => ({ setVoiceBackgroundPlayback() {} }));

const { startCall, stopCall } = callService ?? {};

beforeEach(() => {
  jest.clearAllMocks();
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

const never = new Promise<never>(() => {});

function call(botName: string) {
  const ending = new AbortController();
  void keepCallInBackground(botName, () => {}, ending.signal);
  return {
    end(last: Promise<unknown>) {
      ending.abort();
      void leaveCallBackground(ending.signal, last);
    },
  };
}

test("the service ends once the server has heard of the end, or after ten seconds", async () => {
  let tell = () => {};
  call("Ada").end(new Promise<void>((resolve) => (tell = resolve)));
  await jest.advanceTimersByTimeAsync(5_000);
  expect(stopCall).not.toHaveBeenCalled();
  tell();
  await jest.advanceTimersByTimeAsync(0);
  expect(stopCall).toHaveBeenCalledTimes(1);
  call("Ada").end(never);
  await jest.advanceTimersByTimeAsync(9_000);
  expect(stopCall).toHaveBeenCalledTimes(1);
  await jest.advanceTimersByTimeAsync(1_000);
  expect(stopCall).toHaveBeenCalledTimes(2);
});

test("the next call takes the running service over", async () => {
  call("Ada").end(never);
  await jest.advanceTimersByTimeAsync(5_000);
  call("Milo");
  await jest.advanceTimersByTimeAsync(60_000);
  expect(startCall).toHaveBeenLastCalledWith("Milo");
  expect(stopCall).not.toHaveBeenCalled();
});
