/** Servers are older or newer than the app, and say things that it has never heard of. */
import type { Page } from "@playwright/test";
import { expect, openAccount, test, write } from "./person";

const SCREENS = `/ /account /ai-data-sharing /approvals /artifacts /integrations /kids /messaging
  /models /skills /support /vault /voice`;

/** Members that say which of several things a record is. */
const CHOICE = /^(\w*kind|\w*status|\w*mode|\w*band|type|role|trigger|source|use|effect|subject)$/i;

/** Every third choice in the server's replies becomes one that is new. Tells when all have come. */
async function meetNewerServer(page: Page) {
  let last = 0;
  await page.route(/\/rpc\/(?!threads\/subscribe)/, async (route) => {
    const response = await route.fetch();
    let choices = 0;
    const isNew = (name: string) => CHOICE.test(name) && choices++ % 3 === 0;
    const body = JSON.parse(await response.text(), (name, value) =>
      typeof value === "string" && isNew(name) ? "unheard-of" : value,
    );
    await route.fulfill({ response, json: body });
    last = Date.now();
  });
  return async (screen: string) => {
    last = Number.POSITIVE_INFINITY;
    await page.goto(screen);
    await expect.poll(() => Date.now() - last).toBeGreaterThan(300);
  };
}

test("no screen breaks on what only a newer server knows", async ({ page, person }) => {
  const errors: string[] = [];
  page.on("console", (message) => message.type() === "error" && errors.push(message.text()));
  const open = await meetNewerServer(page);
  const { profiles } = await person.call("kids/summary");
  for (const screen of [
    ...SCREENS.split(/\s+/),
    `/kids-profile?id=${profiles[0]?.id}`,
    await person.chat("Otto"),
    await person.chat("Launch team"),
  ]) {
    await open(screen);
    const gaps = await page.getByText(/undefined|NaN/).allTextContents();
    expect([screen, ...errors, ...gaps]).toEqual([screen]);
  }
  await open("/wallet");
  await expect(page.getByText("Harbor Pay", { exact: true })).toBeVisible();
  await page.unrouteAll({ behavior: "ignoreErrors" });
});

test("a screen that breaks leaves the way back, and can be tried again", async ({ page }) => {
  await page.route("**/rpc/vault/list", (route) => route.fulfill({ json: { json: {} } }));
  await openAccount(page);
  await page.getByRole("button", { name: "Vault", exact: true }).click();
  await expect(page.getByText("Something went wrong. Try again.")).toBeVisible();
  await page.unroute("**/rpc/vault/list");
  await page.getByRole("button", { name: "Try again" }).click();
  await expect(page.getByText("newsletter", { exact: true })).toBeVisible();
  await page.getByLabel("Back").last().click();
  await expect(page.getByRole("button", { name: "Vault", exact: true })).toBeVisible();
});

test("a message that can't be drawn costs the chat nothing else", async ({ page, person }) => {
  await page.route("**/rpc/threads/get", async (route) => {
    const response = await route.fetch();
    const { json } = await response.json();
    const odd = { ...json.messages[0], id: "odd", role: "bot", blocks: [{ kind: "ask" }] };
    await route.fulfill({
      response,
      json: { json: { ...json, messages: [odd, ...json.messages] } },
    });
  });
  await page.goto(await person.chat("Scout"));
  await expect(page.getByText("Find me a quiet hotel near the station.")).toBeVisible();
  await write(page, "Still there?");
  await expect(page.getByText("Still there?")).toBeVisible();
});
