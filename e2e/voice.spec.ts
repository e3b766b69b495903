/** Talking with a bot, by the device's own speech or by the server's, and being read to. */
import { expect, test, write } from "./person";
import { speechOf } from "./speech";

test("somebody calls, asks, cuts the answer off and says goodbye", async ({ page, person }) => {
  const { spoken, isSpeaking, say } = await speechOf(page);
  const chat = await person.chat("Scout");
  await page.goto(chat);
  await page.getByRole("button", { name: "Call", exact: true }).click();
  const party = page.getByRole("button", { name: "On a call with Scout" });
  await expect(party).toBeVisible();
  await expect.poll(spoken).toContain("Hello Ana, Scout here.");

  await say("Tell me a long story");
  await expect.poll(spoken).toContain("The plan stays simple");
  await say("Stop");
  await expect.poll(isSpeaking).toBe(false);
  await say("Thank you, goodbye");
  await expect(party).toHaveCount(0);

  await expect(page.getByText("Voice chat", { exact: true })).toHaveCount(1);
  const botId = new URLSearchParams(chat.split("?")[1]).get("botId") ?? "";
  const { messages } = await person.call("threads/get", { botId });
  const call = messages.filter(({ callId }) => callId);
  const said = call.filter(({ role }) => role === "user").flatMap(({ blocks }) => blocks);
  expect(said).toEqual([
    { kind: "text", text: "Tell me a long story" },
    { kind: "text", text: "Stop" },
    { kind: "text", text: "Thank you, goodbye" },
  ]);
  expect(call.at(-1)?.blocks[0]?.kind).toBe("voice_call");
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
  await page.getByRole("button", { name: /^Fish Audio/ }).click();
  const key = page.getByRole("textbox", { name: "API key" });
  const connect = page.getByRole("button", { name: "Connect", exact: true });
  await key.fill("rejected-key");
  await connect.click();
  await expect(page.getByText("Your voice provider key was rejected.")).toBeVisible();
  expect(await person.call("voice/status", {})).toMatchObject({ provider: "parrot" });

  await key.fill("a-better-key");
  await connect.click();
  await page.getByRole("button", { name: "Henry", exact: true }).click();
  const status = () => person.call("voice/status", {});
  await expect.poll(status).toMatchObject({ provider: "fish-audio", voiceId: "rms" });
  await expect(page.getByText("Your voice provider key was rejected.")).toHaveCount(0);
});
