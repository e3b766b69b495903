import { expect, test } from "./test";

const LINK = "https://example.com/recipe";

test("what is shared without a network appears at once, in the chosen chat alone", async ({
  phone,
}) => {
  phone.start();
  await phone.press("Nora");
  await phone.sees("Message Nora");
  await phone.wait(1000);
  phone.kill();
  phone.network.state = "down";
  phone.start();
  await phone.sees(/^Otto, /);
  await phone.shareInto(LINK);
  await phone.press(/^Nora/);
  await phone.sees("Message Nora");
  await phone.sees(LINK);
  await phone.back();
  await phone.press(/^Scout, /);
  await phone.sees("Message Scout");
  await phone.wait(500);
  expect(phone.texts()).not.toContain(LINK);
});

test("what is shared before anybody has signed in waits for that, and so does what was typed there", async ({
  phone,
}) => {
  phone.start({ isSignedIn: false });
  await phone.press("Sign in");
  await phone.type("Email", phone.account.email);
  await phone.shareInto(LINK);
  await phone.type("Password", phone.account.password);
  await phone.press("Sign in");
  await phone.press(/^Nora/);
  await phone.sees(LINK);
  expect(phone.screens()).toEqual(["index", "thread"]);
});

test("a shared photo is made smaller, as a chosen one is", async ({ phone }) => {
  phone.start();
  await phone.sees(/^Otto, /);
  await phone.shareInto({ name: "IMG_1.heic", type: "image/heic", bytes: new Uint8Array(12e6) });
  await phone.press(/^Nora/);
  await phone.sees(/^Remove .*\.jpg/);
});

test("an attached photo can still be seen on another display", async ({ phone }) => {
  const pictures = () => phone.files().filter((file) => file.includes("/Image"));
  phone.start();
  await phone.press("Nora");
  await phone.press("Attach file");
  await phone.press("Photo library");
  await phone.choose({ name: "IMG_1.jpg", type: "image/jpeg", bytes: new Uint8Array(3e6) });
  await phone.sees(/^Remove /);
  const before = pictures();
  phone.moveToOtherDisplay();
  await phone.sees(/^Otto, /);
  await phone.press("Nora");
  await phone.sees(/^Remove /);
  expect(pictures()).toEqual(before);
});

test("a photo that was taken while Android had ended the app waits in its chat", async ({
  phone,
}) => {
  phone.start();
  await phone.press("Nora");
  await phone.press("Attach file");
  await phone.press("Camera");
  await phone.wait(300);
  phone.kill();
  phone.start({ photo: { name: "IMG_7.jpg", type: "image/jpeg", bytes: new Uint8Array(3e6) } });
  await phone.press(/^Scout, /);
  await phone.sees("Message Scout");
  await phone.wait(500);
  expect(phone.isShown(/^Remove /)).toBe(false);
  await phone.back();
  await phone.press("Nora");
  await phone.sees(/^Remove .*\.jpg/);
});

test("one file that can't be read is named, and the others are attached", async ({ phone }) => {
  phone.start();
  await phone.press("Nora");
  await phone.press("Attach file");
  await phone.press("File");
  const type = "application/pdf";
  await phone.choose(
    { name: "invoice.pdf", type, bytes: new Uint8Array(3000) },
    { name: "cloud.pdf", type, bytes: new Uint8Array(3000), isUnreadable: true },
  );
  await phone.sees(/cloud\.pdf \(could not read\)/);
  await phone.sees("Remove invoice.pdf");
});

const INVOICE = { name: "invoice.pdf", type: "application/pdf", bytes: new Uint8Array(3000) };

test("attached files wait with the text, also while one looks into another chat", async ({
  phone,
}) => {
  phone.start();
  await phone.press("Nora");
  await phone.attach(INVOICE);
  await phone.type("Message Nora", "Here are the papers");
  await phone.back();
  await phone.press(/^Scout, /);
  await phone.sees("Message Scout");
  expect(phone.texts()).not.toContain("Remove invoice.pdf");
  await phone.back();
  await phone.press("Nora");
  await phone.sees("Here are the papers");
  await phone.sees("Remove invoice.pdf");
  await phone.press("Send");
  await phone.seesNo("Remove invoice.pdf");
});

test("what was written and attached waits, though the app has ended and the phone needed room", async ({
  phone,
}) => {
  const { files } = phone;
  phone.start();
  await phone.press("Nora");
  await phone.attach(INVOICE);
  await phone.type("Message Nora", "Here are the papers");
  await phone.wait(700);
  phone.kill();
  phone.emptyCache();
  phone.start();
  await phone.press("Nora");
  await phone.sees("Here are the papers");
  await phone.sees("Remove invoice.pdf");
  await phone.press("Send");
  await phone.sees("PDF");
  await phone.until("nothing waits any more", () => !files().some((file) => /draft/.test(file)));
});

test("a phone without room says so when a photo is chosen", async ({ phone }) => {
  phone.start();
  await phone.press("Nora");
  await phone.press("Attach file");
  await phone.press("Photo library");
  phone.fillUp();
  await phone.choose({ name: "IMG_1.jpg", type: "image/jpeg", bytes: new Uint8Array(3e6) });
  await phone.sees("No room left on this device");
});

test("on a phone without room, a text waits in its chat, written or sent", async ({ phone }) => {
  phone.start();
  await phone.press("Nora");
  phone.fillUp();
  await phone.type("Message Nora", "A long letter");
  await phone.wait(600);
  await phone.back();
  await phone.press("Nora");
  await phone.sees("A long letter");
  phone.network.state = "down";
  await phone.press("Send");
  await phone.sees("Not sent. Tap to retry");
});
