import { callClientNonce, callIdFromClientNonce } from "./callNonce";
import { createCallSendTracker } from "./callSends";
import { isEchoOfSpeech, SpokenMemory } from "./echo";
import { isFarewell } from "./farewell";
import { createInterimBargeIn, isForBot, OwnWords } from "./hearing";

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

const SPEAKING = undefined;
const ANNOUNCEMENT = "The train leaves at noon from platform nine. 中午十二点火车离开。";

test.each([
  // While the bot speaks, only what is meant to cut in.
  ["stop", SPEAKING, "stop"],
  ["Hold on!", SPEAKING, "Hold on!"],
  ["wait a second", SPEAKING, "wait a second"],
  ["okay", SPEAKING, null],
  ["goodbye", SPEAKING, "goodbye"],
  ["the train leaves", SPEAKING, null],
  ["Stopp!", SPEAKING, "Stopp!"],
  ["待って", SPEAKING, "待って"],
  ["能不能说得短一点", SPEAKING, "能不能说得短一点"],
  ["そうですね", SPEAKING, null],
  // Over a loudspeaker the microphone hears the bot first.
  ["the train leaves at noon stop", SPEAKING, "stop"],
  ["the train leaves at noon, no, wait", SPEAKING, "no, wait"],
  ["the train leaves at noon yes do it", SPEAKING, "yes do it"],
  ["the train leaves at noon no the train leaves at ten", SPEAKING, "no the train leaves at ten"],
  ["the drain leaves at noon when is the next one", SPEAKING, "when is the next one"],
  ["中午十二点火车离开等一下", SPEAKING, "等一下"],
  ["the train leaves at noon okay", SPEAKING, null],
  ["the train leaves at new from platform", SPEAKING, null],
  // Soon after it, whoever answers at the question mark.
  ["from platform nine yes", 100, "yes"],
  ["from platform nine mine", 100, null],
  ["from platform nine mine", 700, "mine"],
  ["from platform nine", 700, null],
  ["开", 100, null],
  ["the train leaves at noon", -100, null],
  ["the train leaves at noon", 100, null],
  ["the train leaves at noon", 2_000, "the train leaves at noon"],
  ["Does the train leave at noon too", 100, "Does the train leave at noon too"],
])("of %j, %j ms after the bot, it is told %j", (text, silence, told) => {
  const memory = new SpokenMemory();
  const end = memory.remember(ANNOUNCEMENT);
  let isSpeaking = silence === SPEAKING || silence < 1_000;
  const turn = new OwnWords(memory, () => isSpeaking);
  turn.hear("");
  isSpeaking = silence === SPEAKING;
  if (silence !== SPEAKING) end(Date.now() - Math.max(1, silence));
  const heard = turn.hear(text);
  expect(isForBot(heard.text, isSpeaking) ? heard.text : null).toBe(told);
});

const STORY = `The plan stays simple. We begin with a short walk through the old town and have breakfast by
  the river. Then the train leaves at noon from platform nine, and it takes two hours to the coast. There
  is a small hotel near the harbour where the owner speaks English and cooks fish every evening. On the
  second day you could rent a bicycle and follow the road along the cliffs until you reach the lighthouse.`;

/** The microphone hears the loudspeaker, some words wrong, and after so many words the user. */
function listenToStory(words: number, interruption = "") {
  const memory = new SpokenMemory();
  const cutOff = jest.fn();
  const turn = new OwnWords(memory, () => cutOff.mock.calls.length === 0);
  const bargeIn = createInterimBargeIn(cutOff);
  let heard = "";
  const hear = (word: string) => {
    heard += ` ${word}`;
    bargeIn.hear(turn.hear(heard));
    jest.advanceTimersByTime(330);
  };
  const story = STORY.split(/(?<=\.)\s+/).flatMap((sentence) =>
    sentence.split(/\s+/).map((word, at) => ({ word, sentence: at === 0 ? sentence : "" })),
  );
  for (const [at, { word, sentence }] of story.slice(0, words).entries()) {
    memory.remember(sentence);
    hear(at % 15 === 3 ? "den" : word.toLowerCase());
  }
  const isCutOffBefore = cutOff.mock.calls.length > 0;
  for (const word of interruption.split(" ").filter(Boolean)) hear(word);
  jest.advanceTimersByTime(1_000);
  return { isCutOffBefore, isCutOff: cutOff.mock.calls.length > 0, told: turn.hear(heard).text };
}

test("over a loudspeaker the bot doesn't cut itself off, and each interruption is heard alone", () => {
  jest.useFakeTimers();
  expect(listenToStory(80)).toEqual({ isCutOffBefore: false, isCutOff: false, told: "" });
  const interruptions = [
    ...["stop", "no wait", "yes do it", "hold on", "when is the next train", "wait a second"],
    ...["sorry could you repeat that", "what does the hotel cost", "no the train leaves at ten"],
    "is there a room for three people",
  ];
  for (const [at, told] of interruptions.entries()) {
    const heard = listenToStory(10 + at * 7, told);
    expect(heard).toEqual({ isCutOffBefore: false, isCutOff: true, told });
  }
  jest.useRealTimers();
});

test.each([
  ["Pay 900 €?", "pay nine hundred euros", "yes please"],
  ["Write to ana@example.com?", "write to ana at example dot com", "yes"],
  ["Shall I delete the 3 files?", "shall i delete the three files", "no"],
  ["Which colour?", "which colour", "blue"],
  ["Shall I send it~", "shall i send it", "yes"],
  [
    "Open example.com/orders?status=open&sort=date?",
    "open example dot com slash orders question mark status equals open and sort equals date",
    "yes",
  ],
])("whoever answers “%s” over a loudspeaker is heard alone, and after it", (said, echo, answer) => {
  jest.useFakeTimers();
  const memory = new SpokenMemory();
  const end = memory.remember(said);
  let isSpeaking = true;
  const turn = new OwnWords(memory, () => isSpeaking);
  const cutOff = jest.fn();
  const bargeIn = createInterimBargeIn(cutOff);
  for (const [at] of echo.split(" ").entries()) {
    bargeIn.hear(turn.hear(echo.split(" ", at + 1).join(" ")));
    jest.advanceTimersByTime(330);
  }
  expect(cutOff).not.toHaveBeenCalled();
  isSpeaking = false;
  end();
  jest.advanceTimersByTime(600);
  const heard = turn.hear(`${echo} ${answer}`);
  expect(heard).toMatchObject({ text: answer, since: Date.now() });
  jest.useRealTimers();
});

test("a sign that the voice leaves out hides no answer", () => {
  const memory = new SpokenMemory();
  const end = memory.remember("Shall I write to Ana/Pedro now?");
  let isSpeaking = true;
  const turn = new OwnWords(memory, () => isSpeaking);
  turn.hear("shall i write to ana");
  isSpeaking = false;
  end();
  expect(turn.hear("shall i write to ana pedro now yes").text).toBe("yes");
});

test.each(["Done.", "No.", "Goodbye!", "Monday or Tuesday?"])(
  "a bot that says only %j is not the user, before it ends and after",
  (said) => {
    const memory = new SpokenMemory();
    const end = memory.remember(said);
    let isSpeaking = true;
    const heard = () => new OwnWords(memory, () => isSpeaking).hear(said.replace("or", "four"));
    expect(heard().text).toBe("");
    isSpeaking = false;
    end(Date.now() - 900);
    expect(heard().text).toBe("");
  },
);

const PRICES = "The red one costs €349.90, the blue one $120.50 and the green one 89.99 €.";

test.each([
  [PRICES, "", "wait a second"],
  [PRICES, "", "which one is cheaper"],
  [PRICES, "", "can you send me that"],
  ["You could rent a bicycle on the second day.", "you could rent a bicycle on", "stop"],
])("who cuts in on %j, heard after “%s”, is told to the bot: %j", (said, before, told) => {
  const memory = new SpokenMemory();
  memory.remember(said);
  const turn = new OwnWords(memory, () => true);
  turn.hear(before);
  expect(turn.hear(`${before} ${told}`).text).toBe(told);
});

test("only what goes on for a moment cuts in", () => {
  jest.useFakeTimers();
  const cutOff = jest.fn();
  const memory = new SpokenMemory();
  const detector = createInterimBargeIn(cutOff);
  const hear = (text: string) => detector.hear(new OwnWords(memory, () => true).hear(text));
  hear("wait a");
  jest.advanceTimersByTime(200);
  hear("okay");
  jest.advanceTimersByTime(500);
  expect(cutOff).not.toHaveBeenCalled();
  hear("wait a");
  jest.advanceTimersByTime(200);
  hear("wait a second");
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
