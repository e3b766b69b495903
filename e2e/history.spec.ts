/** Months of messages: finding the way back, and forth again. */
import { expect, test } from "./person";

const NEWEST = "Noted as entry 2500.";

test("older messages come in above, and the reader keeps the place", async ({ page, person }) => {
  await page.goto(await person.chat("Diary"));
  await page.getByText(NEWEST).hover();
  const oldest = page.getByText("Entry 2476: slept well, walked a lot.");
  await expect(async () => {
    await page.mouse.wheel(0, -800);
    await expect(oldest).toBeInViewport({ timeout: 100 });
  }).toPass();

  const place = await oldest.boundingBox();
  await page.getByRole("button", { name: "Load earlier messages" }).click();
  await expect(page.getByText("Noted as entry 2475.")).toBeAttached();
  expect(await oldest.boundingBox()).toEqual(place);

  await page.getByRole("button", { name: "Jump to latest" }).click();
  await expect(page.getByText(NEWEST)).toBeInViewport();
});

test("a search hit opens in its place, and the newest messages are one tap away", async ({
  page,
  person,
}) => {
  const { hits } = await person.call("search/query", { q: "entry 40:" });
  await page.goto(await person.chat("Diary", { messageId: hits[0]?.messageId ?? "" }));
  await expect(page.getByText("Entry 40: slept well, walked a lot.")).toBeInViewport();
  await page.getByRole("button", { name: "Jump to latest" }).click();
  await expect(page.getByText(NEWEST)).toBeInViewport();
});

test("a link to a message that is gone shows the newest ones", async ({ page, person }) => {
  await page.goto(await person.chat("Diary", { messageId: "gone" }));
  await expect(page.getByText(NEWEST)).toBeInViewport();
});
