/** A conversation with one bot or several, also where the network gives way in the middle of it. */
import type { Locator, Route } from "@playwright/test";
import { picture } from "../server/bots/pictures";
import { botOf, expect, test, write } from "./person";

/** The last words of the long answer, and some from its middle. */
const END = /^12\. /;
const MIDDLE = /^4\. /;

const HEADER = 64;
const COMPOSER = 84;

test("an answer grows while one watches, and goes on after the app was reloaded", async ({
  page,
  person,
}) => {
  await page.goto(await person.chat("Scout"));
  await write(page, "Tell me a long story");
  await expect(page.getByText(MIDDLE)).toBeInViewport();
  await expect(page.getByText(END)).toHaveCount(0);
  await expect(page.getByRole("button", { name: "Stop" })).toBeVisible();

  await page.reload();
  await expect(page.getByText(END)).toBeInViewport();
  await expect(page.getByText(END)).toHaveCount(1);
  await expect(page.getByRole("button", { name: "Stop" })).toHaveCount(0);
  // What is far above may not be drawn yet.
  const question = page.getByText("Tell me a long story");
  await page.getByText(END).hover();
  await expect(async () => {
    await page.mouse.wheel(0, -400);
    await expect(question).toBeInViewport({ timeout: 200 });
  }).toPass();
  await expect(question).toHaveCount(1);
});

test("the bots to mention leave the text in view, also above the keys of a phone on its side", async ({
  page,
  person,
}) => {
  await page.setViewportSize({ width: 800, height: 210 });
  await page.goto(await person.chat("Scout"));
  const text = page.getByRole("textbox", { name: /^Message / });
  await text.pressSequentially("Ask @");
  await expect(page.getByRole("button", { name: "@Nora" })).toBeInViewport();
  await expect(text).toBeInViewport({ ratio: 1 });
});

test("what one writes while a long answer grows stays in sight", async ({ page, person }) => {
  await page.goto(await person.chat("Scout"));
  await write(page, "Tell me a long story");
  await expect(page.getByText(/^1\. /)).toBeVisible();
  await write(page, "And a short one");
  await expect(page.getByText(/^7\. /)).toBeVisible();
  await expect(page.getByText("And a short one", { exact: true })).toBeInViewport();
});

test("a message whose confirmation was lost is sent once", async ({ page, person }) => {
  await page.goto(await person.chat("Scout"));
  const loseConfirmation = async (route: Route) => {
    await route.fetch();
    await route.abort("connectionreset");
  };
  await page.route("**/rpc/threads/send", loseConfirmation, { times: 1 });
  const lost = page.waitForEvent("requestfailed", (request) => /threads.send$/.test(request.url()));
  await write(page, "Book the smaller one");
  await lost;
  await page.reload();
  await expect(page.getByText(/^Not sent|^Sending/)).toHaveCount(0);
  await expect(page.getByText("Book the smaller one")).toHaveCount(1);
});

test("a message stands there once, also while its confirmation is slower than the answer to it", async ({
  page,
  person,
}) => {
  await page.goto(await person.chat("Scout"));
  let confirm = () => {};
  const held = new Promise<void>((resolve) => (confirm = resolve));
  await page.route("**/rpc/threads/send", async (route) => {
    const response = await route.fetch();
    await held;
    await route.fulfill({ response });
  });
  await write(page, "Tell me a long story");
  await expect(page.getByText(MIDDLE)).toBeInViewport();
  await expect(page.getByText("Tell me a long story")).toHaveCount(1);
  confirm();
});

test("the same words stand there twice while the second message is still on its way", async ({
  page,
  person,
}) => {
  await page.goto(await person.chat("Scout"));
  const waiting: Route[] = [];
  await page.route("**/rpc/threads/send", (route) => void waiting.push(route));
  await write(page, "Again, please");
  await write(page, "Again, please");
  await expect.poll(() => waiting.length).toBe(1);
  await waiting[0]?.continue();
  await expect.poll(() => waiting.length).toBe(2);
  await expect(page.getByRole("button", { name: "Stop" })).toHaveCount(0);
  await expect(page.getByRole("button", { name: /Sending…$/ })).toHaveCount(1);
  await expect(page.getByText("Again, please")).toHaveCount(2);
});

test("what waits when the session ends goes out once its writer has signed in again", async ({
  page,
  person,
  request,
}) => {
  const chat = await person.chat("Scout");
  await page.goto(chat);
  await page.route("**/rpc/threads/send", (route) => route.abort());
  await write(page, "Keep the table by the window");
  await expect(page.getByText(/^Not sent/)).toBeVisible();

  const headers = { authorization: `Bearer ${person.token}`, origin: "tuvi://" };
  const signedOut = await request.post("/api/auth/sign-out", { headers, data: {} });
  expect(signedOut.ok()).toBe(true);
  await page.unroute("**/rpc/threads/send");
  // The app may try again by itself, and be at the sign-in before the press.
  const unsent = page.getByRole("button", { name: /Not sent/ });
  await unsent.click({ timeout: 5_000 }).catch(() => {});

  const password = page.getByRole("textbox", { name: "Password" });
  // The screen may be drawn anew while the last requests of the old session end.
  await expect(async () => {
    if (await password.isVisible()) {
      const soon = { timeout: 2_000 };
      await page.getByRole("textbox", { name: "Email" }).fill(person.email, soon);
      await password.fill(person.password, soon);
      await password.press("Enter", soon);
    }
    const inbox = page.getByRole("button", { name: /^Scout/ });
    await expect(inbox).toBeVisible({ timeout: 5_000 });
  }).toPass();
  await page.goto(chat);
  // The inbox, hidden behind the chat, may repeat it.
  const sent = page.getByText("Keep the table by the window").filter({ visible: true });
  await expect(sent).toHaveCount(1);
  await expect(page.getByText(/^Not sent/)).toHaveCount(0);
});

test("an answer that the network cut is whole when it is back", async ({
  page,
  person,
  network,
}) => {
  const chat = await person.chat("Scout");
  const botId = botOf(chat);
  await page.addInitScript((url) => localStorage.setItem("tuvi.api_base", url), network.address);
  await page.goto(chat);
  await write(page, "Tell me a long story");
  await expect(page.getByText(MIDDLE)).toBeVisible();
  network.cut();
  await expect.poll(async () => (await person.call("threads/get", { botId })).run).toBeNull();
  await expect(page.getByText(END)).toHaveCount(0);
  network.mend();
  await expect(page.getByText(END)).toBeInViewport();
  await expect(page.getByText(MIDDLE)).toHaveCount(1);
});

test("a chat that is new to this device says that it loads", async ({ page, person }) => {
  let answer = () => {};
  const asked = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route("**/rpc/threads/get", async (route) => {
    await asked;
    await route.continue();
  });
  await page.goto(await person.chat("Scout"));
  const message = page.getByRole("textbox", { name: "Message Scout" });
  await expect(message).toBeVisible();
  const wheel = page.getByRole("progressbar", { name: "Loading…" });
  await expect(wheel).toBeInViewport();
  answer();
  await expect(page.getByText("Find me a quiet hotel near the station.")).toBeVisible();
  await expect(wheel).toHaveCount(0);
});

test("without a network a chat shows what it showed last", async ({ page, person }) => {
  const chat = await person.chat("Scout");
  await page.goto(chat);
  const text = page.getByText("Find me a quiet hotel near the station.");
  await expect(text).toBeVisible();
  await page.getByRole("link", { name: /back/ }).click();
  await expect(page.getByRole("button", { name: /^Scout/ })).toBeVisible();
  await page.route(/\/(rpc|api)\//, (route) => route.abort());
  await page.goto(chat);
  await expect(text).toBeVisible();
});

test("what is written on one device appears on the other", async ({ page, person, browser }) => {
  const chat = await person.chat("Scout");
  const other = await (await browser.newContext()).newPage();
  await Promise.all([page.goto(chat), other.goto(chat)]);
  await write(page, "Is there breakfast?");
  await expect(other.getByText("Is there breakfast?")).toBeInViewport();
  await write(other, "And a garden?");
  await expect(page.getByText("And a garden?")).toBeInViewport();
  for (const device of [page, other]) {
    await expect(device.getByRole("button", { name: "Stop" })).toHaveCount(0);
    await expect(device.getByText("Is there breakfast?")).toHaveCount(1);
    await expect(device.getByText("And a garden?")).toHaveCount(1);
  }
});

test("three bots answer in a group, each under its name", async ({ page, person }) => {
  await page.goto(await person.chat("Launch team"));
  await write(page, "@everyone tell me a long story");
  await page.getByText(END).last().hover();
  await expect(page.getByRole("button", { name: "Stop" })).toHaveCount(0);
  // Of such long answers, only what is near is drawn.
  const unseen = new Set(["Nora", "Scout", "Milo"]);
  await expect(async () => {
    await page.mouse.wheel(0, -800);
    for (const name of unseen) {
      const answer = page.locator("div", { hasText: new RegExp(`^${name}\\s*1\\. `) });
      if ((await answer.count()) > 0) unseen.delete(name);
    }
    expect([...unseen]).toEqual([]);
  }).toPass({ intervals: [100] });
});

test("who reads further up sees nothing move while three bots write", async ({ page, person }) => {
  await page.goto(await person.chat("Launch team"));
  await write(page, "@everyone tell me a long story");
  await expect(page.getByText(/^2\. /)).toHaveCount(3);
  const read = page.getByText("Who writes the announcement?");
  const { width = 0, height = 0 } = page.viewportSize() ?? {};
  await page.mouse.move(width * 0.7, height / 2);
  await expect(async () => {
    await page.mouse.wheel(0, -400);
    await expect(read).toBeInViewport({ timeout: 200 });
  }).toPass();
  await expect(page.getByRole("button", { name: /^Jump to latest/ })).toBeVisible();

  const top = async () => Math.round((await read.boundingBox())?.y ?? Number.NaN);
  let before = await top();
  await expect
    .poll(async () => {
      const last = before;
      before = await top();
      return before - last;
    })
    .toBe(0);
  await expect(page.getByText(/^5\. /)).not.toHaveCount(0);
  await expect.poll(async () => Math.abs((await top()) - before)).toBeLessThan(3);
});

test("a phone that is turned still shows the paragraph that is being read", async ({
  page,
  person,
}) => {
  await page.goto(await person.chat("Scout"));
  const stop = page.getByRole("button", { name: "Stop" });
  for (let answers = 0; answers < 5; answers += 1) {
    await write(page, "Tell me a long story");
    await expect(stop).toBeVisible();
    await expect(stop).toHaveCount(0);
  }
  const inEachAnswer = page.getByText(/^6\. /);
  const read = inEachAnswer.nth(2);
  const { width = 0, height = 0 } = page.viewportSize() ?? {};
  const offCentre = async () => {
    const { y, height } = (await read.boundingBox()) ?? { y: 0, height: 0 };
    const middle = ((page.viewportSize()?.height ?? 0) + HEADER - COMPOSER) / 2;
    const points = y + height / 2 - middle;
    return { points, isRead: Math.abs(points) < height / 2 };
  };
  await page.getByText(END).last().hover();
  await page.mouse.wheel(0, -800);
  await expect(inEachAnswer).toHaveCount(5);
  await page.mouse.wheel(0, (await offCentre()).points);
  for (const isOnSide of [true, false, true, false, true, false]) {
    await page.waitForTimeout(300);
    await page.setViewportSize(isOnSide ? { width: height, height: width } : { width, height });
    await expect.poll(async () => (await offCentre()).isRead).toBe(true);
  }
});

test("a picture that was sent stays as it stands when the server has it", async ({
  page,
  person,
}) => {
  await page.goto(await person.chat("Scout"));
  const chosen = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "Attach file" }).click();
  await page.getByText("Photo library").click();
  const buffer = Buffer.from(picture("morning"), "base64");
  await (await chosen).setFiles({ name: "view.png", mimeType: "image/png", buffer });
  await expect(page.getByRole("button", { name: /^Remove/ })).toBeVisible();

  let deliver = () => {};
  const held = new Promise<void>((resolve) => (deliver = resolve));
  await page.route("**/rpc/threads/send", async (route) => {
    await held;
    await route.continue();
  });
  await write(page, "Look at this");
  const text = page.getByText("Look at this", { exact: true });
  // In one look, because the answer may push both up at any moment.
  const shapeOf = async (image: Locator) =>
    image.evaluate(
      (element, above) => {
        const { y, width, height } = element.getBoundingClientRect();
        return { below: y - (above?.getBoundingClientRect().y ?? 0), width, height };
      },
      await text.elementHandle(),
    );
  const unsent = page.getByRole("button", { name: /Sending…$/ }).locator("img");
  await expect(unsent).toBeInViewport();
  const before = await shapeOf(unsent);
  deliver();
  const sent = page.getByLabel(/^Open image/);
  await expect(sent).toBeInViewport();
  expect(await shapeOf(sent)).toEqual(before);
});

test("a new picture takes its own shape", async ({ page, person }) => {
  await page.goto(await person.chat("Scout"));
  await write(page, "picture");
  const image = page.getByLabel(/^Open image/);
  await expect(image.locator("img")).toBeVisible();
  const offBy = (element: HTMLElement) => {
    const { naturalWidth = 0, naturalHeight = 0 } = element.querySelector("img") ?? {};
    return Math.abs(element.clientHeight - (element.clientWidth * naturalHeight) / naturalWidth);
  };
  await expect.poll(() => image.evaluate(offBy)).toBeLessThan(2);
});

test("a bot gets the login to a website", async ({ page, person }) => {
  await page.goto(await person.chat("Scout"));
  await write(page, "Here is my login");
  await page.getByText("Please sign in to the shop for me.").first().waitFor();
  await page.getByRole("button", { name: "Continue", exact: true }).click();
  await page.getByLabel("Customer number", { exact: true }).fill("4711");
  await page.getByLabel("Password", { exact: true }).fill("spring-rain-9");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await expect(page.getByText("Thank you. The shop let me in.")).toBeVisible();
});

test("a login stays on the screen while it is typed, however long other answers get", async ({
  page,
  person,
}) => {
  const chat = await person.chat("Scout");
  await page.goto(chat);
  await write(page, "I need your login");
  await page.getByRole("button", { name: "Continue" }).click();
  const field = page.getByLabel("Customer number");
  await field.fill("4711");
  for (const text of ["A long answer", "Another long answer"]) {
    await person.call("threads/send", { botId: botOf(chat), text });
  }
  await expect(page.getByText(/^12\. /)).toHaveCount(2);
  await expect(field).toHaveValue("4711");
});
