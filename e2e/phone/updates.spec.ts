/** How an installed app learns that there is a newer one, and what becomes of what was written. */
import { appCode } from "./build";
import type { Phone } from "./phone";
import { expect, test } from "./test";

const NEW_BUILD = "20260201000000";

/** The same app, which says one thing in other words. */
const publish = ({ network }: Phone, runtimeVersion: string) =>
  network.updates.publish({
    runtimeVersion,
    createdAt: "2026-02-01T00:00:00Z",
    script: appCode().replaceAll("Message {name}", "Write to {name}"),
  });

const start = (phone: Phone) => phone.start({ updatesFrom: phone.network.updates.address });

test("new code that fits is there at the next start", async ({ phone }) => {
  publish(phone, "old");
  start(phone);
  await phone.press("Nora");
  await phone.leave();
  await phone.passMinutes(16);
  await phone.comeBack();
  await phone.until("the code is fetched", () => phone.hasNewCode);
  expect(phone.isShown("Message Nora")).toBe(true);
  phone.kill();
  start(phone);
  await phone.press("Nora");
  await phone.sees("Write to Nora");
});

test("what the server refuses from an old app leaves with the new code", async ({ phone }) => {
  publish(phone, "old");
  start(phone);
  await phone.press("Nora");
  await phone.type("Message Nora", "choose");
  phone.network.minimumBuild = NEW_BUILD;
  await phone.press("Send");
  await phone.sees("Update required");
  await phone.press("Update");
  await phone.sees("Write to Nora");
  await phone.sees("Which of these sounds best?");
});

test("an old package is offered the new one, and never its code", async ({ phone }) => {
  publish(phone, "new");
  phone.network.minimumBuild = NEW_BUILD;
  start(phone);
  await phone.press("Update");
  expect(await phone.browses()).toMatch(/\/android\/tuvi\.apk$/);
  expect(phone.hasNewCode).toBe(false);
});
