/** What another device does to the chat that is open here, or on a call. */
import { expect, test } from "./test";

const LONG = "Tell me a long story";

test("whoever stops the bot elsewhere silences it on the call, and who deletes it ends the call", async ({
  phone,
}) => {
  phone.start({ kept: { "tuvi.device-voice": "1" } });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  await phone.say(LONG);
  await phone.hears(/^The plan stays simple/);
  const bots = await phone.account.call("bots/list");
  const botId = bots.find(({ name }) => name === "Scout")?.id ?? "";
  await phone.account.call("threads/stop", { botId });
  await phone.until("the phone listens", () => phone.isHeard);
  const { length } = phone.spoken;
  await phone.wait(1_000);
  expect(phone.spoken).toHaveLength(length);
  await phone.account.call("bots/remove", { botId });
  await phone.sees("This bot was deleted");
  await phone.seesNo("Hang up");
});
