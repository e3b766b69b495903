import { expect, test } from "./test";

/** What is left when the data of the month are used up: 64 kbit/s. */
const SLOWEST = 8_000;

test("an inbox comes whole, however long its line takes and though it falls silent", async ({
  phone,
}) => {
  const { down } = phone.network;
  down.speed = 1_000;
  phone.start({ pace: 10 });
  await phone.until("half of it is here", () => down.carried > 8_000);
  down.stopFor(5_000);
  await phone.sees(/^Otto, /);
  expect(phone.isShown("Could not reach the server")).toBe(false);
});

test("a photo leaves once, though it takes minutes, and what is written to others doesn't wait for it", async ({
  phone,
}) => {
  phone.start({ pace: 30 });
  await phone.press("Nora");
  await phone.attach({ name: "IMG_1.jpg", type: "image/jpeg", bytes: new Uint8Array(1.5e6) });
  const { up, requests } = phone.network;
  up.speed = SLOWEST;
  await phone.press("Send");
  await phone.type("Message Nora", "Is it sharp?");
  await phone.press("Send");
  await phone.back();
  await phone.press(/^Scout, /);
  for (const text of ["Hello", "Are you there?"]) {
    await phone.type("Message Scout", text);
    await phone.press("Send");
  }
  const sent = () => requests.filter((path) => path === "/rpc/threads/send").length;
  await phone.until("both are sent", () => sent() === 2);
  expect(up.carried).toBeLessThan(60 * SLOWEST);
  await phone.until("all are sent", () => sent() === 4);
  expect(requests.filter((path) => path === "/rpc/artifacts/create")).toHaveLength(1);
});
