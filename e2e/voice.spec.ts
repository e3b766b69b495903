/** Talking with a bot, by the device's own speech or by the server's, and being read to. */

import { callClientNonce } from "@/shared/voice/callNonce";
import { signUpPerson } from "../server/dev/signUpPerson";
import { botOf, expect, pressAway, test, write } from "./person";
import { callFrom, callMessages, SOON, speechOf } from "./speech";

test("somebody calls, asks, cuts the answer off and says goodbye", async ({ page, person }) => {
  const { spoken, isSpeaking, say } = await speechOf(page);
  const chat = await person.chat("Scout");
  const party = await callFrom(page, chat);
  // Nobody waits for the name.
  await expect.poll(spoken, SOON).toMatch(/^Hello( Ana)?, Scout here\./);

  await say("Tell me a long story");
  await expect.poll(spoken, SOON).toContain("The plan stays simple");
  await say("Stop");
  await expect.poll(isSpeaking, SOON).toBe(false);
  await say("Thank you, goodbye");
  await expect(party).toHaveCount(0);

  await expect(page.getByRole("button", { name: "Show transcript" })).toHaveCount(1);
  // The card on the screen stands there before the server has heard that the call is over.
  const lastKind = async () => (await callMessages(person, chat)).at(-1)?.blocks[0]?.kind;
  await expect.poll(lastKind, SOON).toBe("voice_call");
  const call = await callMessages(person, chat);
  const said = call.filter(({ role }) => role === "user").flatMap(({ blocks }) => blocks);
  expect(said).toEqual([
    { kind: "text", text: "Tell me a long story" },
    { kind: "text", text: "Stop" },
    { kind: "text", text: "Thank you, goodbye" },
  ]);
});

test("what a call asks and shows stands in its chat, to be answered and opened there", async ({
  page,
  person,
}) => {
  const chat = await person.chat("Scout");
  const botId = botOf(chat);
  const words = ["choose", "file", "picture", "connect", "computer", "login", "secret", "approve"];
  for (const text of words) {
    await person.call("threads/send", { botId, text, clientNonce: callClientNonce("c1", text) });
  }
  await page.goto(chat);
  await expect(page.getByRole("button", { name: "Show transcript" })).toHaveCount(1);
  const seen = ["A weekend by the sea", "plan.md", "Authorize Notion", "Open computer", "Continue"];
  for (const name of [...seen, "Save", "Allow once"]) {
    await expect(page.getByRole("button", { name })).toBeVisible();
  }
  await expect(page.getByText("This is how it looks.")).toBeVisible();

  await write(page, "Not now");
  await write(page, "What is the weather?");
  // What the bot says while nothing stands after the call belongs to the call.
  await page
    .getByText(/^(Good question|Done\. I've|That works)/)
    .last()
    .waitFor();
  await pressAway(page.getByRole("button", { name: "Deny" }));
  await expect(page.getByText("All right, nothing was sent.").last()).toBeVisible();
});

test("a call says that something waits in the chat, and leads there", async ({ page, person }) => {
  const { say } = await speechOf(page);
  await callFrom(page, await person.chat("Scout"));
  await page.getByRole("button", { name: "Settings", exact: true }).last().click();
  await say("Please approve it");
  const hint = page.getByRole("button", { name: "Something waits for you in the chat" });
  await hint.click();
  await pressAway(page.getByRole("button", { name: "Allow once" }));
  await expect(hint).toHaveCount(0);
});

test("a call reads choices out, takes a plain yes to what was heard, and sends no code", async ({
  page,
  person,
}) => {
  const { spoken, isSpeaking, say } = await speechOf(page);
  const chat = await person.chat("Scout");
  await callFrom(page, chat);
  const waiting = page.getByRole("button", { name: "Something waits for you in the chat" });
  await say("Let me choose");
  await expect.poll(spoken, SOON).toContain("B: A hut in the hills");
  await expect(waiting).toBeVisible();
  await expect.poll(isSpeaking, SOON).toBe(false);
  await say("A hut in the hills");
  await expect(waiting).toHaveCount(0);

  const timesAsked = async () => (await spoken()).split("to 214 people?").length - 1;
  await say("Approve the newsletter");
  await expect.poll(timesAsked, SOON).toBe(1);
  await say("Okay, turn left here");
  await expect.poll(spoken, SOON).toContain("That works.");
  await say("Yes, do it");
  await expect.poll(timesAsked, SOON).toBe(2);
  await expect(waiting).toBeVisible();
  await expect.poll(isSpeaking, SOON).toBe(false);
  await say("Yes, do it");
  await expect.poll(spoken, SOON).toContain("Sent to 214 people.");

  await say("Here comes a secret");
  await expect.poll(spoken, SOON).toContain("I need the code");
  await say("One two three four");
  await expect.poll(spoken, SOON).toContain("Something waits for you in the chat");
  await say("What is the plan");
  await expect.poll(spoken, SOON).toContain("Done.");
  await page.getByRole("textbox", { name: "Code" }).fill("1234");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await expect(waiting).toHaveCount(0);
  const said = (await callMessages(person, chat)).filter(({ role }) => role === "user");
  expect(said.flatMap(({ blocks }) => blocks)).toEqual(
    [
      ...["Let me choose", "A hut in the hills"],
      ...["Approve the newsletter", "Okay, turn left here", "Yes, do it"],
      ...["Here comes a secret", "What is the plan"],
    ].map((text) => ({ kind: "text", text })),
  );
});

test("a call outlives a network that goes away, and is hung up without one", async ({
  page,
  person,
  network,
}) => {
  await page.addInitScript((url) => localStorage.setItem("tuvi.api_base", url), network.address);
  const { isSpeaking, say } = await speechOf(page);
  const chat = await person.chat("Scout");
  const party = await callFrom(page, chat);
  await page.getByRole("button", { name: "Mute", exact: true }).click();
  await page.getByRole("button", { name: "Unmute", exact: true }).click();
  network.cut();
  await say("What is the plan for today");
  await expect(page.getByText("Could not reach the server").last()).toBeVisible();
  network.mend();
  await say("Tell me a long story");
  await expect.poll(isSpeaking, SOON).toBe(true);

  network.cut();
  await page.getByRole("button", { name: "Hang up" }).click();
  await expect(party).toHaveCount(0);
  expect(await isSpeaking()).toBe(false);
  network.mend();
  const last = async () => (await callMessages(person, chat)).at(-1)?.blocks[0]?.kind;
  await expect.poll(last).toBe("voice_call");
});

test("somebody in the settings is put through to another bot", async ({ page, person }) => {
  const { spoken, isSpeaking, isListening, say } = await speechOf(page);
  const party = await callFrom(page, await person.chat("Scout"));
  await page.getByRole("button", { name: "Settings", exact: true }).last().click();
  // The card covers nothing.
  await page.getByRole("checkbox", { name: /^This device/ }).click({ trial: true });
  await expect.poll(isListening).toBe(true);
  await page.getByRole("button", { name: "Hear a sample" }).click();
  await expect.poll(isSpeaking, SOON).toBe(true);
  expect(await isListening()).toBe(false);
  await say("Switch to Nora");
  await expect(party).toHaveText("Nora");
  await expect.poll(spoken, SOON).toContain("Nora here. Hi Ana.");
  await say("Tell me a long story");
  await expect.poll(spoken, SOON).toContain("The plan stays simple");
});

test("somebody new talks to their first bot, if anything can speak", async ({ page, baseURL }) => {
  const { token, call } = await signUpPerson(baseURL ?? "", "new+");
  await call("voice/disconnect", { provider: "parrot" });
  await page.addInitScript((own) => localStorage.setItem("tuvi.session_token", own), token);
  await page.goto("/");
  await page.getByRole("button", { name: "Talk to it" }).click();
  await expect(page.getByRole("radio", { name: /^Fish Audio/ })).toBeVisible();
  await expect(page.getByRole("button", { name: "Hang up" })).toHaveCount(0);
});

test("who gives no microphone is asked once, and led to the system's settings", async ({
  page,
  person,
}) => {
  await page.goto(await person.chat("Scout"));
  await page.getByRole("button", { name: "Call", exact: true }).click();
  const dialog = page.getByRole("alertdialog", { name: "Could not start the call" });
  await expect(dialog).toContainText("Allow microphone access to call a bot.");
  await expect(dialog.getByRole("button", { name: "Settings" })).toBeVisible();
});

test("who shares no data is muted, and heard once they do", async ({ page, person }) => {
  await person.call("aiConsent/revoke", { key: null });
  const { spoken, say } = await speechOf(page);
  await callFrom(page, await person.chat("Scout"));
  await say("Tell me a long story");
  await page.getByRole("button", { name: "Not now" }).click();
  await expect(page.getByText(/^Review AI data sharing/)).toBeVisible();
  await page.getByRole("button", { name: "Unmute", exact: true }).click();
  await say("Tell me a long story");
  await page.getByRole("button", { name: "Allow" }).click();
  await expect(page.getByText(/^Share data with Elephant/)).toBeVisible();
  await page.getByRole("button", { name: "Allow" }).click();
  await expect.poll(spoken, SOON).toContain("The plan stays simple");
});

test("a message is read aloud, paused and stopped", async ({ page, person }) => {
  await page.goto(await person.chat("Scout"));
  await write(page, "Tell me a long story");
  const story = page.getByText(/^12\. /);
  await expect(story).toBeVisible();
  await expect(page.getByRole("button", { name: "Stop", exact: true })).toHaveCount(0);
  await story.click({ delay: 700 });
  await page.getByRole("menuitem", { name: "Speak message" }).click();
  await page.getByRole("button", { name: "Pause", exact: true }).click();
  await page.getByRole("button", { name: "Play", exact: true }).click();
  await expect(page.getByRole("button", { name: "Pause", exact: true })).toBeVisible();
  const stop = page.getByRole("button", { name: "Stop", exact: true });
  await stop.click();
  await expect(stop).toHaveCount(0);
});

test("a voice provider that refuses the key is not connected", async ({ page, person }) => {
  await page.goto("/voice");
  await page.getByRole("radio", { name: /^Fish Audio/ }).click();
  const key = page.getByRole("textbox", { name: "API key" });
  const connect = page.getByRole("button", { name: "Connect", exact: true });
  await key.fill("rejected-key");
  await connect.click();
  await expect(page.getByText("Your voice provider key was rejected.")).toBeVisible();
  expect(await person.call("voice/status", {})).toMatchObject({ provider: "parrot" });

  await key.fill("a-better-key");
  await connect.click();
  await page.getByRole("radio", { name: "Henry" }).click();
  const status = () => person.call("voice/status", {});
  await expect.poll(status).toMatchObject({ provider: "fish-audio", voiceId: "rms" });
  await expect(page.getByText("Your voice provider key was rejected.")).toHaveCount(0);

  await page.getByRole("button", { name: "Disconnect", exact: true }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Disconnect" }).click();
  await expect(connect).toBeVisible();
  await expect(key).toHaveValue("");
  expect(await status()).not.toMatchObject({ provider: "fish-audio" });
});
