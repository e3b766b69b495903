import { FAMILY_PIN } from "../../server/demo/family";
import { expect, test } from "./test";

/** What isn't seen has to be heard. */
test("a screen reader says once that a message was not sent, and what a choice offers", async ({
  phone,
}) => {
  phone.start();
  await phone.press("Nora");
  phone.network.state = "down";
  await phone.type("Message Nora", "choose");
  await phone.press("Send");
  await phone.until("that is said", () => phone.announced.some((text) => /^Not sent/.test(text)));
  phone.network.state = "up";
  await phone.until("the choice is said", () => phone.announced.some((text) => text.includes("?")));
  expect(phone.announced).toEqual([
    "Not sent. Tap to retry",
    expect.stringMatching(/\? A weekend by the sea, A hut in the hills, /),
  ]);
});

test("who sees nothing signs in, answers a choice, pins the chat and calls", async ({ phone }) => {
  const says = (words: RegExp) =>
    phone.until(`${words} is said`, () => phone.announced.some((text) => words.test(text)));
  phone.start({ isSignedIn: false, kept: { "tuvi.device-voice": "1" } });
  await phone.press("Sign in");
  await phone.type("Email", phone.account.email);
  await phone.type("Password", phone.account.password);
  await phone.press("Sign in");
  await phone.press(/^Scout, unread/);
  await phone.type("Message Scout", "choose");
  await phone.press("Send");
  await says(/\? A weekend by the sea, A hut in the hills, /);
  await phone.press(/A hut in the hills/);
  await says(/hut in the hills|That works|Good/);
  await phone.back();
  await phone.act(/^Scout, /, "longpress");
  await phone.press("Pin");
  await phone.press(/^Scout/);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  await phone.press("Hang up");
  await phone.seesNo("Hang up");
});

test("a child hears what its tutor answers", async ({ phone }) => {
  phone.start();
  await phone.sees(/^Otto, /);
  await phone.open("kids");
  await phone.press(/^Lia/);
  await phone.press("Entrar como Lia");
  await phone.type("Digite o PIN da família", FAMILY_PIN);
  await phone.type("Pergunte ao Tuvi", "Por que o céu é azul?");
  await phone.submit("Pergunte ao Tuvi");
  await phone.until("the answer is said", () => phone.announced.length > 0);
});
