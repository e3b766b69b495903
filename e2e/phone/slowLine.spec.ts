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

test("a photo leaves once, though it takes minutes", async ({ phone }) => {
  phone.start({ pace: 50 });
  await phone.press("Nora");
  await phone.attach({ name: "IMG_1.jpg", type: "image/jpeg", bytes: new Uint8Array(1.5e6) });
  const { up, requests } = phone.network;
  up.speed = SLOWEST;
  await phone.press("Send");
  await phone.until("it is sent", () => requests.includes("/rpc/threads/send"));
  expect(requests.filter((path) => path === "/rpc/artifacts/create")).toHaveLength(1);
});
