import type { PollResult } from "./Inbox";
import { createPoll } from "./poll";

/** Each question waits for its answer. */
function slowPoll() {
  const answers: ((result: PollResult | Error) => void)[] = [];
  const ask = jest.fn(
    () =>
      new Promise<PollResult>((resolve, reject) =>
        answers.push((result) => (result instanceof Error ? reject(result) : resolve(result))),
      ),
  );
  const answer = async (result: PollResult | Error) => {
    answers.shift()?.(result);
    await jest.advanceTimersByTimeAsync(0);
  };
  return { ask, answer, start: createPoll(ask) };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each<[string, PollResult | Error, number]>([
  ["an answer", true, 2],
  ["a dropped answer", undefined, 2],
  ["a failure", new Error("offline"), 2],
  ["a refusal that will not change", false, 1],
])("after %s", async (_, result, questions) => {
  const { ask, answer, start } = slowPoll();
  start(1000);
  await answer(result);
  await jest.advanceTimersByTimeAsync(1000);
  expect(ask).toHaveBeenCalledTimes(questions);
});

test("coming back while a question is open waits for its answer", async () => {
  const { ask, answer, start } = slowPoll();
  const leave = start(1000);
  leave();
  start(1000);
  expect(ask).toHaveBeenCalledTimes(1);
  await answer(true);
  await jest.advanceTimersByTimeAsync(999);
  expect(ask).toHaveBeenCalledTimes(1);
  await jest.advanceTimersByTimeAsync(1);
  expect(ask).toHaveBeenCalledTimes(2);
});

test("nothing is asked once it has ended, and a new start asks at once", async () => {
  const { ask, answer, start } = slowPoll();
  const leave = start(1000);
  await answer(false);
  leave();
  await jest.advanceTimersByTimeAsync(5000);
  expect(ask).toHaveBeenCalledTimes(1);
  start(1000);
  expect(ask).toHaveBeenCalledTimes(2);
});
