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

test("a tap on the app's own notice leaves the open chat as it is", async ({ phone }) => {
  phone.start();
  await phone.press("Nora");
  await phone.attach({ name: "invoice.pdf", type: "application/pdf", bytes: new Uint8Array(3000) });
  await phone.tapNotice("Otto");
  await phone.sees("Message Otto");
  await phone.back();
  await phone.sees("Message Nora");
  await phone.sees("Remove invoice.pdf");
});

test("a notice opens its chat over a letter that is not sent yet", async ({ phone }) => {
  phone.start();
  await phone.press("Account");
  await phone.press("Talk to support");
  await phone.type("Message", "Where are they?");
  await phone.tapNotice("Otto");
  await phone.sees("Message Otto");
  expect(phone.isShown("Discard changes?")).toBe(false);
  await phone.back();
  await phone.sees("Where are they?");
});

test("a notice of another space leaves the bots that were picked for a group", async ({
  phone,
}) => {
  phone.start();
  await phone.sees(/^Otto, /);
  await phone.open("new-group");
  await phone.press("Nora");
  await phone.tapNotice("Ines");
  await phone.sees("Message Ines");
  await phone.back();
  await phone.sees("Remove Nora");
});

for (const isRunning of [true, false]) {
  const state = isRunning ? "runs" : "has ended";
  test(`the notice of a chat named #R&D opens it while the app ${state}`, async ({ phone }) => {
    phone.start();
    await phone.sees("Nora");
    if (!isRunning) phone.kill();
    await phone.tapNotice("Launch team", "#R&D");
    await phone.sees(/^They're in the table/);
  });
}

for (const link of ["sign-in?invite=welcome", "_sitemap"]) {
  test(`a link that leads nowhere opens one inbox: ${link}`, async ({ phone }) => {
    phone.start({ link: `tuvi://${link}` });
    await phone.sees(/^Otto, /);
    await phone.wait(1000);
    expect(phone.screens()).toEqual(["index"]);
  });
}

test("a link into a space that no request can name shuts nobody out", async ({ phone }) => {
  phone.start();
  await phone.sees(/^Otto, /);
  await phone.open("thread?botId=x&spaceId=%E2%82%AC");
  await phone.wait(1000);
  phone.kill();
  // An earlier version has taken such a link.
  for (const start of [{}, { kept: { "tuvi.space_id": "€" } }]) {
    phone.start(start);
    await phone.sees(/^Otto, /);
    phone.kill();
  }
});

for (const isRunning of [true, false]) {
  const state = isRunning ? "runs" : "has ended";
  test(`without a session, a link leads to the sign-in while the app ${state}`, async ({
    phone,
  }) => {
    phone.start({ isSignedIn: false });
    await phone.press("Sign in");
    if (!isRunning) phone.kill();
    for (const link of ["vault", "new-group", await phone.account.chat("Nora")]) {
      await phone.open(link);
      await phone.sees("Email");
      await phone.wait(500);
      expect(phone.screens()).toEqual(["sign-in"]);
    }
  });
}

test("a notice, a link and a share arrive however early they come", async ({ phone }) => {
  for (const delay of [0, 30, 100, 300]) {
    phone.start();
    await phone.wait(delay);
    await phone.tapNotice("Otto");
    await phone.sees("Message Otto");
    phone.kill();

    phone.start();
    await phone.wait(delay);
    await phone.open("language");
    await phone.sees("Deutsch");
    phone.kill();

    phone.start();
    await phone.wait(delay);
    await phone.shareInto("A thought");
    await phone.sees("A thought");
    phone.kill();
  }
});

test("a notice arrives while Android makes the screens of an app anew that still starts", async ({
  phone,
}) => {
  for (const delay of [60, 90, 120, 150, 180, 210]) {
    phone.start();
    await phone.wait(delay);
    phone.moveToOtherDisplay();
    await phone.tapNotice("Otto");
    await phone.sees("Message Otto");
    phone.kill();
  }
});
