import type { Phone } from "./phone";
import { expect, test } from "./test";

test("somebody signs in, writes to a bot, and reads its answer", async ({ phone }) => {
  phone.start({ isSignedIn: false });
  await phone.press("Sign in");
  await phone.type("Email", phone.account.email);
  await phone.type("Password", phone.account.password);
  await phone.press("Sign in");
  await phone.press("Nora");
  await phone.type("Message Nora", "Hello");
  await phone.press("Send");
  await phone.sees(/^That works/);
});

test("a bot gets leave by a button, and not by a word", async ({ phone }) => {
  phone.start();
  await phone.press(/^Scout, /);
  await phone.type("Message Scout", "approve");
  await phone.press("Send");
  await phone.sees("Deny");
  await phone.type("Message Scout", "Yes");
  await phone.press("Send");
  await phone.sees(/^(Good question|Done\. I've|That works)/);
  await phone.sees("Deny");
  // The question takes a press once it can have been read.
  await phone.wait(1_500);
  await phone.press("Allow once");
  await phone.sees("Sent to 214 people.");
});

test("a message whose app is ended while it is on its way arrives once", async ({ phone }) => {
  phone.start();
  await phone.press("Nora");
  await phone.type("Message Nora", "Hello");
  phone.network.state = "deaf";
  await phone.press("Send");
  phone.kill();
  phone.network.state = "up";
  phone.start();
  await phone.press("Nora");
  await phone.sees(/^That works/);
  expect(phone.texts().filter((text) => text === "You: Hello")).toHaveLength(1);
});

test("while the server says nothing, chats can be read, and what is written leaves later", async ({
  phone,
}) => {
  phone.start();
  await phone.press("Nora");
  await phone.sees(/^You: Move the dentist/);
  await phone.wait(500);
  phone.kill();
  phone.network.state = "silent";
  phone.start({ pace: 10 });
  await phone.press("Nora");
  await phone.sees(/^You: Move the dentist/);
  await phone.type("Message Nora", "Hello");
  await phone.press("Send");
  await phone.wait(500);
  phone.network.state = "up";
  await phone.sees(/^That works/);
  expect(phone.texts().filter((text) => text === "You: Hello")).toHaveLength(1);
});

for (const isEnded of [false, true]) {
  const then = isEnded ? ", and the app is ended" : "";
  test(`a message that fails as one leaves goes out by itself${then}`, async ({ phone }) => {
    phone.start();
    await phone.press("Nora");
    await phone.type("Message Nora", "Hello");
    phone.network.state = "down";
    await phone.press("Send");
    await phone.leave();
    if (isEnded) phone.kill();
    const { requests } = phone.network;
    const tried = requests.length;
    phone.network.state = "up";
    await phone.runSendJob();
    await phone.until("it is sent", () => requests.includes("/rpc/threads/send", tried));
    await phone.comeBack();
    if (isEnded) await phone.press("Nora");
    await phone.sees(/^That works/);
  });
}

/** Android will start the app's code to send the message, without a window. */
async function writeInTunnel(phone: Phone, field: string, send: string) {
  await phone.press("Nora");
  await phone.type(field, "Hello");
  phone.network.state = "down";
  await phone.press(send);
  await phone.leave();
  phone.kill();
  phone.network.state = "up";
}

test("what was written to a bot that was deleted elsewhere can be copied", async ({ phone }) => {
  phone.start();
  await phone.press("Nora");
  await phone.type("Message Nora", "A long letter");
  phone.network.state = "down";
  await phone.press("Send");
  phone.kill();
  const bot = (await phone.account.call("bots/list")).find(({ name }) => name === "Nora");
  await phone.account.call("bots/remove", { botId: bot?.id ?? "", deleteMemories: true });
  phone.network.state = "up";
  phone.start();
  await phone.sees(/A long letter$/);
  await phone.sees("Copy");
  await phone.press("Delete");
  await phone.until("it is gone", () => !phone.keptTexts().includes("A long letter"));
});

test("what goes wrong while nobody looks is told in the app's own language", async ({ phone }) => {
  phone.start({ kept: { "tuvi.uiLocale": "de" } });
  await writeInTunnel(phone, "Nachricht an Nora", "Senden");
  phone.network.answers.set("threads/send", { ok: true });
  await phone.runSendJob();
  await phone.until("it is tried", () => phone.network.requests.includes("/rpc/threads/send"));
  await phone.comeBack();
  await phone.sees("Nachricht konnte nicht gesendet werden");
});

test("a session that ends while nobody looks leaves no chats on the phone", async ({
  phone,
  request,
}) => {
  const chats = () => phone.files().filter((file) => file.includes("saved-chats"));
  phone.start();
  await writeInTunnel(phone, "Message Nora", "Send");
  expect(chats()).not.toEqual([]);
  const headers = { authorization: `Bearer ${phone.account.token}`, origin: "tuvi://" };
  await request.post("/api/auth/sign-out", { headers, data: {} });
  await phone.runSendJob();
  await phone.until("they are gone", () => chats().length === 0);
});

test("a chat stays open when the phone's text gets larger", async ({ phone }) => {
  phone.start();
  await phone.press("Nora");
  await phone.type("Message Nora", "Hel");
  phone.changeTextSize();
  await phone.wait(500);
  await phone.sees("Hel");
});

test("a chat that was read last is not unread again without a network", async ({ phone }) => {
  phone.start();
  await phone.press(/^Milo, unread/);
  await phone.sees("Message Milo");
  await phone.wait(500);
  phone.kill();
  phone.network.state = "down";
  phone.start();
  await phone.sees(/^Milo, (?!unread)/);
});

test("an answer that is still being written is read aloud as far as it goes", async ({ phone }) => {
  phone.start({ kept: { "tuvi.device-voice": "1", "tuvi.responseStreaming": "on" } });
  await phone.press("Nora");
  await phone.type("Message Nora", "Tell me a long story");
  await phone.press("Send");
  // By then the third paragraph is whole.
  await phone.sees("4.");
  await phone.act("1.", "speak");
  await phone.hears(/3\. The plan/);
});

test("half an answer to a question waits in its chat", async ({ phone }) => {
  phone.start();
  await phone.press("Nora");
  await phone.type("Message Nora", "question");
  await phone.press("Send");
  await phone.type("Answer", "The blue o");
  await phone.back();
  await phone.seesNo("The blue o");
  await phone.press(/^Nora/);
  await phone.sees("The blue o");
});

test("a question that was read without a network has its answer when there is one", async ({
  phone,
}) => {
  phone.start();
  await phone.press("Nora");
  await phone.type("Message Nora", "question");
  await phone.press("Send");
  await phone.sees("Send answer");
  await phone.wait(1_000);
  phone.kill();
  phone.network.state = "down";
  phone.start();
  await phone.press(/^Nora/);
  await phone.type("Message Nora", "Spring");
  await phone.press("Send");
  await phone.sees(/^You: Spring|^Spring/);
  phone.network.state = "up";
  await phone.sees("The report is called “Spring”.");
});
