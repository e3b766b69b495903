import { answers, chatOf } from "../questions";
import type { Phone } from "./phone";
import { expect, test } from "./test";

/** The phone itself speaks and listens. */
const kept = { "tuvi.device-voice": "1" };

test("a call goes on while its app is in the background", async ({ phone }) => {
  phone.start({ kept });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  await phone.say("What is new");
  await phone.hears(/^That works/);
  await phone.leave();
  await phone.say("Tell me a long story");
  await phone.hears(/^The plan stays simple/);
  expect(phone.hasCallLine).toBe(true);
  await phone.comeBack();
  await phone.press("Hang up");
  await phone.seesNo("Hang up");
  await phone.until("music goes on", () => !phone.hasCallLine);
});

test("another bot takes the call over in the background", async ({ phone }) => {
  phone.start({ kept, pace: 10 });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  await phone.leave();
  await phone.say("Switch to Milo");
  await phone.hears(/^Milo here/);
  // The service of the first call might wait for another one that long.
  await phone.wait(1_200);
  await phone.say("Tell me a long story");
  await phone.hears(/^The plan stays simple/);
});

test("the card of a call leads to its chat and to the settings, each of them once", async ({
  phone,
}) => {
  phone.start({ kept });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  for (const _ of [1, 2, 3]) {
    await phone.press("Settings");
    await phone.sees("Call sounds");
    await phone.press("On a call with Scout");
    await phone.seesNo("Call sounds");
  }
  expect(phone.screens()).toEqual(["index", "(settings)", "voice", "thread"]);
});

test("a bot that asks two things at once hears one answer after the other", async ({ phone }) => {
  phone.start({ kept });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  await phone.say("Both");
  await phone.hears(/^On which day/);
  await phone.say("Friday");
  await phone.hears(/^And at what time/);
  await phone.say("At nine");
  await phone.hears("We meet: Friday, At nine.");
});

test("a call listens on while the bot waits for its user at the computer", async ({ phone }) => {
  phone.start({ kept });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  await phone.say("Silent");
  await phone.sees("Something waits for you in the chat");
  await phone.say("Tell me a long story");
  await phone.hears(/^The plan stays simple/);
});

test("a call listens on after a tunnel", async ({ phone }) => {
  phone.start({ kept, pace: 10 });
  phone.network.answers.set("voice/status", { ready: false, transcribe: false });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  phone.network.state = "down";
  await phone.sees("Could not reach the server");
  await phone.wait(1_000);
  phone.network.state = "up";
  await phone.say("Tell me a long story");
  await phone.hears(/^The plan stays simple/);
});

test("what is said as the network goes away arrives when it is back", async ({ phone }) => {
  phone.start({ kept, pace: 10 });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  await phone.until("the phone listens", () => phone.isHeard);
  phone.network.state = "down";
  await phone.say("Tell me a long story");
  await phone.until("it is sent in vain", () => !phone.isHeard);
  // Half a minute at this pace.
  await phone.wait(3_000);
  phone.network.state = "up";
  await phone.hears(/^The plan stays simple/);
});

const cutOff = ({ network }: Phone) => {
  network.state = "down";
};
const holdUp = ({ network }: Phone) => network.up.stopFor(6_000);

async function answerInVain(
  phone: Phone,
  wish: string,
  question: RegExp,
  answer: string,
  spoil = cutOff,
) {
  phone.start({ kept, pace: 10 });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  await phone.say(wish);
  await phone.hears(question);
  await phone.wait(500);
  spoil(phone);
  await phone.say(answer);
  await phone.until("it is sent in vain", () => !phone.isHeard);
}

for (const [change, spoil, regrets] of [
  ["hangs up", cutOff, ["Hang up"]],
  ["hangs up while it is on its way", holdUp, ["Hang up"]],
  ["denies in the chat", cutOff, ["Deny", "OK"]],
] as const) {
  test(`a yes without a network counts no more when its user ${change}`, async ({
    phone,
    person,
  }) => {
    await answerInVain(phone, "Approve", /^Send the newsletter/, "Yes", spoil);
    for (const button of regrets) await phone.press(button);
    phone.network.state = "up";
    await phone.wait(1_000);
    expect(await answers(person, chatOf(await person.chat("Scout")))).toEqual(["pending"]);
  });
}

test("an answer that gives no leave arrives also after hanging up", async ({ phone, person }) => {
  await answerInVain(phone, "Question", /called\?/, "Spring");
  await phone.press("Hang up");
  phone.network.state = "up";
  const chat = chatOf(await person.chat("Scout"));
  await expect.poll(() => answers(person, chat)).toEqual(["Spring"]);
});

test("an answer in the voice of a provider goes on after a gap in the network", async ({
  phone,
}) => {
  phone.start();
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.say("Tell me a long story");
  const clips = () => phone.network.requests.filter((path) => path === "/api/voice/speak").length;
  await phone.until("the story has begun", () => clips() > 5);
  phone.network.state = "down";
  await phone.wait(500);
  const before = clips();
  phone.network.state = "up";
  await phone.until("the story goes on", () => clips() > before + 5);
});

test("a call is silent while the phone rings, and goes on afterwards", async ({ phone }) => {
  phone.start({ kept });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  await phone.say("Tell me a long story");
  await phone.hears(/^The plan stays simple/);
  await phone.ring(true);
  expect(phone.isHeard).toBe(false);
  const before = phone.spoken;
  await phone.wait(1_000);
  expect(phone.spoken).toEqual(before);
  await phone.ring(false);
  await phone.until("the story goes on", () => phone.spoken.length > before.length);
  expect(phone.spoken[before.length]).toBe(before.at(-1));
  await phone.until("the phone listens", () => phone.isHeard);
});

test("the server hears that a call has ended when the app is swiped away", async ({ phone }) => {
  phone.start({ kept });
  await phone.press(/^Otto, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  phone.swipeAway();
  const { requests } = phone.network;
  await phone.until("the call is over", () => requests.includes("/rpc/threads/endCall"));
});

test("bots speak the language of the app", async ({ phone }) => {
  phone.start({ kept: { ...kept, "tuvi.uiLocale": "de" } });
  await phone.press(/^Otto, /);
  await phone.press("Anrufen");
  expect(await phone.hears(/^Hallo/)).toMatchObject({ language: "de-DE" });
});
