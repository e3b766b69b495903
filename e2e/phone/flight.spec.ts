/** In another time zone the app begins anew, or all its times would be those of the old one. */
import type { Phone } from "./phone";
import { expect, test } from "./test";

async function flyToTokyo(phone: Phone) {
  await phone.leave();
  phone.clock.zone = "Asia/Tokyo";
  const { lives } = phone;
  await phone.comeBack();
  await phone.wait(1500);
  return phone.lives > lives;
}

/** Whoever has come by a notice, days ago, is elsewhere by now. */
async function writeToNora(phone: Phone) {
  phone.start();
  await phone.sees(/^Otto, /);
  await phone.tapNotice("Otto");
  await phone.sees("Message Otto");
  await phone.back();
  await phone.press("Nora");
  await phone.type("Message Nora", "I have landed");
}

test("after a flight the same chat is open, with the words that were begun", async ({ phone }) => {
  await writeToNora(phone);
  expect(await flyToTokyo(phone)).toBe(true);
  await phone.sees("Message Nora");
  await phone.sees("I have landed");
});

test("what is written in the moment of the new start is kept", async ({ phone }) => {
  await writeToNora(phone);
  await phone.leave();
  phone.clock.zone = "Asia/Tokyo";
  await phone.comeBack();
  await phone.wait(200);
  await phone.fillIn("Message Nora", "I have landed in Tokyo");
  await phone.until("the app begins anew", () => phone.lives > 1);
  await phone.sees("I have landed in Tokyo");
});

test("the new start waits until attached files are sent", async ({ phone }) => {
  await writeToNora(phone);
  await phone.attach({ name: "invoice.pdf", type: "application/pdf", bytes: new Uint8Array(3000) });
  expect(await flyToTokyo(phone)).toBe(false);
  await phone.sees("Remove invoice.pdf");
  await phone.press("Send");
  await phone.sees("PDF");
  await phone.leave();
  await phone.comeBack();
  await phone.until("the app begins anew", () => phone.lives > 1);
  await phone.sees("PDF");
});

test("on a full phone the app goes on with the old time", async ({ phone }) => {
  await writeToNora(phone);
  phone.fillUp();
  expect(await flyToTokyo(phone)).toBe(false);
  await phone.sees("I have landed");
});
