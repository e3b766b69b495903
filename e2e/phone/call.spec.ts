import { test } from "./test";

test("a call goes on while its app is in the background", async ({ phone }) => {
  phone.start({ kept: { "tuvi.device-voice": "1" } });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  await phone.say("What is new");
  await phone.hears(/^That works/);
  await phone.leave();
  await phone.say("Tell me a long story");
  await phone.hears(/^The plan stays simple/);
  await phone.comeBack();
  await phone.press("Hang up");
  await phone.seesNo("Hang up");
});
