import { expect, test } from "./test";

test("a tap on a pushed notification opens its chat over the open one", async ({ phone }) => {
  phone.start();
  await phone.press("Nora");
  await phone.sees("Message Nora");
  await phone.tapNotification("Otto");
  await phone.sees("Message Otto");
  await phone.back();
  await phone.sees("Message Nora");
});

test("a link that leads nowhere opens one inbox", async ({ phone }) => {
  phone.start({ link: "tuvi://sign-in?invite=welcome" });
  await phone.sees(/^Otto, /);
  await phone.wait(1000);
  expect(phone.screens()).toEqual(["index"]);
});
