import { createInterimBargeIn, isCallBargeIn } from "./bargeIn";
import { callClientNonce, callIdFromClientNonce } from "./callNonce";
import { createCallSendTracker } from "./callSends";
import { isEchoOfSpeech, SpokenMemory } from "./echo";
import { isFarewell } from "./farewell";

test.each([
  ["the weather is nice", "I think the weather is really nice today", true],
  ["good morning", "A very good morning to you", true],
  ["good morning", "This morning good things happen", false],
  ["I don't know", "Well, I do not know", true],
  ["yes", "Yes or no", false],
  ["今日の天気は晴れです", "東京の今日の天気は、晴れです。", true],
  ["今天天气怎么样", "明天的计划写好了。", false],
  ["はい", "はいかいいえで答えてください。", false],
  ["book the flight to Rome", "The weather is nice", false],
])("%j after %j is an echo: %s", (heard, spoken, isEcho) => {
  expect(isEchoOfSpeech(heard, spoken)).toBe(isEcho);
});

test("what was said is forgotten after a while, and never while it still sounds", () => {
  const memory = new SpokenMemory();
  const isEcho = (at: number) => memory.isEcho("the train leaves", undefined, at);
  const end = memory.remember("The train leaves at noon");
  expect(isEcho(Date.now() + 60_000)).toBe(true);
  end(60_000);
  expect(isEcho(70_000)).toBe(true);
  expect(isEcho(80_000)).toBe(false);
});

test("whoever hears the bot for longer than that is remembered hears an echo all the same", () => {
  const memory = new SpokenMemory();
  const story = Array.from(
    { length: 10 },
    (_, at) => `Part ${at} tells of town ${at} by sea ${at}`,
  );
  for (const [at, sentence] of story.entries()) memory.remember(sentence)(at * 3_000);
  expect(memory.isEcho(story.join(" "), undefined, 29_000)).toBe(true);
  expect(memory.isEcho("Stop the story there", undefined, 29_000)).toBe(false);
});

test("after the bot has fallen silent, only its last words can echo", () => {
  const memory = new SpokenMemory();
  for (const option of ["A weekend by the sea", "A hut in the hills"]) memory.remember(option)();
  expect(memory.isEcho("a weekend by the sea")).toBe(true);
  expect(memory.isLateEcho("a weekend by the sea")).toBe(false);
  expect(memory.isLateEcho("a hut in the hills")).toBe(true);
});

test.each([
  ["stop", true],
  ["Hold on!", true],
  ["wait a second", true],
  ["okay", false],
  ["the train leaves", false],
  ["Stopp!", true],
  ["待って", true],
  ["能不能说得短一点", true],
  ["そうですね", false],
])("%j cuts the bot off: %s", (heard, isBargeIn) => {
  const memory = new SpokenMemory();
  memory.remember("The train leaves at noon");
  expect(isCallBargeIn(heard, memory)).toBe(isBargeIn);
});

test("only what goes on for a moment cuts in", () => {
  jest.useFakeTimers();
  const cutOff = jest.fn();
  const detector = createInterimBargeIn(new SpokenMemory(), cutOff);
  detector.hear("wait a");
  jest.advanceTimersByTime(200);
  detector.hear("okay");
  jest.advanceTimersByTime(500);
  expect(cutOff).not.toHaveBeenCalled();
  detector.hear("wait a");
  jest.advanceTimersByTime(200);
  detector.hear("wait a second");
  jest.advanceTimersByTime(100);
  expect(cutOff).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});

test.each([
  ["Bye!", true],
  ["ok thanks bye", true],
  ["Thanks, that’s all for now.", true],
  ["Gracias, hasta mañana", true],
  ["Adiós, hasta mañana", false],
  ["bye?", false],
  ["I'm done with this task", false],
  ["thank you", false],
  ["Danke, tschüss!", true],
  ["Спасибо, до свидания", true],
  ["ありがとうございました。さようなら。", true],
  ["好的谢谢再见", true],
  ["Пока нет", false],
])("%j is a farewell: %s", (text, farewell) => {
  expect(isFarewell(text)).toBe(farewell);
});

test("a call is closed once all that was said in it has arrived or failed", async () => {
  const { track, closeAfterSends } = createCallSendTracker();
  const close = jest.fn().mockRejectedValue(new Error("offline"));
  let arrive = () => {};
  track("a", Promise.reject(new Error("lost")));
  track("a", new Promise<void>((resolve) => (arrive = resolve)));
  const closed = closeAfterSends("a", close);
  await closeAfterSends("b", async () => {});
  expect(close).not.toHaveBeenCalled();
  arrive();
  await closed;
  expect(close).toHaveBeenCalledTimes(1);
});

test.each([
  [callClientNonce("a-b", "1"), "a-b"],
  ["call:abc", undefined],
  ["call::x", undefined],
  ["call:a:b:c", "a:b"],
  ["other:a:b", undefined],
  [undefined, undefined],
])("%j belongs to the call %j", (nonce, callId) => {
  expect(callIdFromClientNonce(nonce)).toBe(callId);
});
