/** What the app asks the server for while nobody needs to know it: each request wakes the phone's radio. */
import type { Phone } from "./phone";
import { expect, test } from "./test";

async function askedDuring({ network }: Phone, what: Promise<unknown>): Promise<string[]> {
  const before = network.requests.length;
  await what;
  return network.requests.slice(before).map((path) => path.replace("/rpc/", ""));
}

test("nobody watches a computer that a call covers, or that is in the background @browser", async ({
  phone,
}) => {
  phone.start({ kept: { "tuvi.device-voice": "1" } });
  await phone.press(/^Scout, /);
  await phone.press("Call");
  await phone.hears(/^Hello/);
  const bot = (await phone.account.chat("Scout")).replace("/thread", "");
  await phone.open(`routines${bot}`);
  await phone.open(`computer${bot}`);
  await phone.press("Open computer");
  await phone.press("Close computer");
  const watching = ["computer/status", "computer/heartbeat"];
  expect(await askedDuring(phone, phone.passMinutes(2))).toEqual(expect.arrayContaining(watching));

  await phone.press("On a call with Scout");
  await phone.sees("Message Scout");
  const behindCall = await askedDuring(phone, phone.passMinutes(10));
  expect(behindCall).toContain("computer/updates");
  await phone.leave();
  const inBackground = await askedDuring(phone, phone.passMinutes(10));
  for (const procedure of [...watching, "routines/list"]) {
    expect(behindCall).not.toContain(procedure);
    expect(inBackground).not.toContain(procedure);
  }
  expect(inBackground).not.toContain("computer/updates");
  expect(phone.isShown("Hang up")).toBe(true);
});

test("whoever returns to the inbox asks for it once", async ({ phone }) => {
  phone.start();
  await phone.press("Nora");
  await phone.sees("Message Nora");
  await phone.until("the chat is read", () => phone.network.waiting === 0);
  const asked = await askedDuring(
    phone,
    phone.back().then(() => phone.wait(1000)),
  );
  expect(asked.filter((procedure) => procedure === "spaces/list")).toHaveLength(1);
});
