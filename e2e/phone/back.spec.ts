import { expect, test } from "./test";

test("Back answers a question with its Cancel, and opens no other screen", async ({ phone }) => {
  phone.start();
  await phone.press("Delete section");
  await phone.sees("Cancel");
  await phone.back();
  await phone.seesNo("Cancel");
  expect(phone.screens()).toEqual(["index"]);
  await phone.press("Delete section");
  await phone.press("Delete");
  await phone.seesNo("Delete section");
});
