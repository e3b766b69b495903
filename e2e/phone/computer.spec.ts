import { expect, test } from "./test";

test("a bot's computer stays open on a phone whose clock is an hour fast @browser", async ({
  phone,
}) => {
  phone.clock.ahead = 3_600_000;
  phone.start();
  await phone.sees(/^Scout, /);
  await phone.open((await phone.account.chat("Scout")).replace("/thread", "computer"));
  await phone.press("Open computer");
  await phone.sees("Close computer");
  await phone.wait(1000);
  const asked = () =>
    phone.network.requests.filter((path) => path === "/rpc/computer/screenUrl").length;
  const before = asked();
  await phone.wait(5000);
  expect(asked()).toBe(before);
});
