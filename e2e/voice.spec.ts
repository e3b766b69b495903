/** Talking with a bot, by the device's own speech or by the server's, and being read to. */
import { expect, test } from "./person";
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
