/** Months of messages: finding the way back, and forth again. */
import type { Locator } from "@playwright/test";
import { botOf, expect, test } from "./person";

const NEWEST = "Noted as entry 2500.";

const heightOf = async (text: Locator) => (await text.boundingBox())?.y ?? Number.NaN;

test("older messages come in above, and the reader keeps the place", async ({ page, person }) => {
  await page.goto(await person.chat("Diary"));
  await page.getByText(NEWEST).hover();
  const oldest = page.getByText("Entry 2476: slept well, walked a lot.");
  await expect(async () => {
    await page.mouse.wheel(0, -800);
    await expect(oldest).toBeInViewport({ timeout: 100 });
  }).toPass();

  const place = await heightOf(oldest);
  await page.getByRole("button", { name: "Load earlier messages" }).click();
  await expect(page.getByText("Noted as entry 2475.")).toBeAttached();
  // The list may be scrolled to a fraction of a pixel.
  expect(await heightOf(oldest)).toBeCloseTo(place, 0);

  await page.getByRole("button", { name: "Jump to latest" }).click();
  await expect(page.getByText(NEWEST)).toBeInViewport();
});

test("answers leave a reader's oldest messages where they are, and are told of", async ({
  page,
  person,
}) => {
  const chat = await person.chat("Diary");
  const botId = botOf(chat);
  /** The chat is fetched again after each answer. */
  const hear = async (text: string) => {
    const fetched = page.waitForResponse(/threads\/get$/);
    await person.call("threads/send", { botId, text });
    await fetched;
  };
  await page.goto(chat);
  const oldest = page.getByText("Entry 2476: slept well, walked a lot.");
  const scrollTo = (text: typeof oldest) =>
    expect(async () => {
      await page.mouse.wheel(0, -800);
      await expect(text).toBeInViewport({ timeout: 100 });
    }).toPass({ intervals: [100] });
  await page.getByText(NEWEST).hover();
  await scrollTo(oldest);
  const place = await heightOf(oldest);
  for (const which of ["first", "second", "third", "fourth", "last"]) {
    await hear(`Tell me the ${which} long story`);
    expect(await heightOf(oldest)).toBeCloseTo(place, 0);
  }

  const latest = page.getByRole("button", { name: "Jump to latest, new messages" });
  await latest.click();
  await expect(latest).toHaveCount(0);
  const end = page.getByText(/^12\. /).last();
  await end.hover();
  const earlier = page.getByRole("button", { name: "Load earlier messages" });
  await scrollTo(earlier);
  await earlier.click();
  await scrollTo(page.getByText("Entry 2470: slept well, walked a lot."));
  await person.call("threads/send", { botId, text: "Good night" });
  await expect(latest).toBeVisible();
});

test("a search hit opens in its place, and the newest messages are one tap away", async ({
  page,
  person,
}) => {
  const { hits } = await person.call("search/query", { q: "entry 40:" });
  await page.goto(await person.chat("Diary", { messageId: hits[0]?.messageId ?? "" }));
  const hit = page.getByText("Entry 40: slept well, walked a lot.");
  await expect(hit).toBeInViewport();
  expect(await heightOf(hit)).toBeLessThan(200);
  await hit.hover();
  const scrollTo = (text: string, by: number) =>
    expect(async () => {
      await page.mouse.wheel(0, by);
      await expect(page.getByText(text)).toBeInViewport({ timeout: 100 });
    }).toPass();
  await scrollTo("Entry 70: slept well, walked a lot.", 800);
  await scrollTo("Entry 30: slept well, walked a lot.", -800);
  await page.getByRole("button", { name: "Jump to latest" }).click();
  await expect(page.getByText(NEWEST)).toBeInViewport();
});

test("a link to a message that is gone shows the newest ones", async ({ page, person }) => {
  await page.goto(await person.chat("Diary", { messageId: "gone" }));
  await expect(page.getByText(NEWEST)).toBeInViewport();
  await expect(page.getByText("Message not found")).toBeVisible();
});
