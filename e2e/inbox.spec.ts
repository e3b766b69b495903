/** The inbox: finding what is new, keeping order, and going from one space to another. */
import { expect, test } from "./person";

test("a chat that was opened is no longer new, on any device", async ({ page, person }) => {
  await page.goto("/");
  const told = page.waitForResponse("**/rpc/threads/markRead");
  await page.getByRole("button", { name: /^Milo, unread/ }).click();
  await told;
  await page.goto("/");
  await expect(page.getByRole("button", { name: /^Milo, (?!unread)/ })).toBeVisible();
  const milo = (await person.call("bots/list")).find(({ name }) => name === "Milo");
  expect(milo?.unread).toBe(false);
});

test("a section is made around a chat, folded away, and stays so", async ({ page }) => {
  await page.goto("/");
  const scout = page.getByRole("button", { name: /^Scout/ });
  await scout.click({ delay: 700 });
  await page.getByText("New section").click();
  await page.getByPlaceholder("Section name").fill("Research");
  await page.getByRole("button", { name: "Create section" }).click();
  await page.getByRole("button", { name: "Collapse Research" }).click();
  await expect(scout).toHaveCount(0);
  await page.reload();
  await expect(page.getByRole("button", { name: "Expand Research" })).toBeVisible();
  await expect(scout).toHaveCount(0);
});

test("the chats of last time are there without a network", async ({ page }) => {
  await page.goto("/");
  const milo = page.getByRole("button", { name: /^Milo/ });
  await expect(milo).toBeVisible();
  await page.route("**/rpc/**", (route) => route.abort());
  await page.reload();
  await expect(page.getByText("Could not reach the server")).toBeVisible();
  await expect(milo).toBeVisible();
});

test("a pill leads to what is new beyond the edge", async ({ page, person }) => {
  const input = { notifyOnFinish: true, computerMode: "team" } as const;
  for (let at = 1; at <= 15; at += 1)
    await person.call("bots/create", { name: `Bot ${at}`, ...input });
  await page.goto("/");
  const ines = page.getByRole("button", { name: /^Ines, unread/ });
  await page.getByRole("button", { name: /unread, below$/ }).click();
  await expect(page.getByRole("button", { name: /^Launch team/ })).toBeInViewport();
  await expect(page.getByRole("button", { name: "Needs attention, above" })).toBeVisible();
  await expect(ines).toBeInViewport();
});

test("a phone that is turned stays in its place, with the sheet and the name being typed", async ({
  page,
  person,
}) => {
  const input = { notifyOnFinish: true, computerMode: "team" } as const;
  for (let at = 1; at <= 20; at += 1)
    await person.call("bots/create", { name: `Bot ${at}`, ...input });
  await page.setViewportSize({ width: 412, height: 915 });
  await page.goto("/");
  const bot = page.getByRole("button", { name: /^Bot 5, / });
  await bot.evaluate((row) => row.scrollIntoView({ block: "start" }));
  const place = async () => (await bot.boundingBox())?.y;
  const before = await place();
  await page.waitForTimeout(200);
  const turn = async () => {
    const { width = 0, height = 0 } = page.viewportSize() ?? {};
    await page.setViewportSize({ width: height, height: width });
  };
  for (let turns = 0; turns < 4; turns += 1) {
    await turn();
    await page.waitForTimeout(200);
    await expect.poll(place).toBe(before);
  }
  await bot.click({ delay: 700 });
  await page.getByText("New section").click();
  const name = page.getByPlaceholder("Section name");
  await name.fill("Weather");
  await turn();
  await expect(name).toHaveValue("Weather");
  await page.getByRole("button", { name: "Create section" }).click();
  await expect(page.getByRole("button", { name: "Collapse Weather" })).toBeAttached();
  await turn();
  await expect(name).toHaveCount(0);
});

test("a deleted space leaves, and the user is back in their first one", async ({ page }) => {
  await page.goto("/");
  await page.getByRole("button", { name: "Studio", exact: true }).click();
  await page.getByRole("button", { name: "Space actions for Studio" }).click();
  // Not while the inbox still goes to the space.
  await page.getByRole("menuitem", { name: "Delete space", disabled: false }).click();
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await expect(page.getByRole("button", { name: /^Ines/ })).toHaveCount(0);
  await expect(page.getByRole("button", { name: /^Scout/ })).toBeVisible();
});

test("one bot and one group that can't be read are left out, and everything else is there", async ({
  page,
}) => {
  await page.route("**/rpc/spaces/list", async (route) => {
    const response = await route.fetch();
    const { json } = await response.json();
    for (const { bots, groups } of [json.current, ...json.spaces]) {
      for (const bot of bots) if (bot.name === "Scout") Object.assign(bot, { preview: null });
      for (const group of groups) group.members = null;
    }
    await route.fulfill({ response, json: { json } });
  });
  await page.goto("/");
  await expect(page.getByRole("button", { name: /^Milo/ })).toBeVisible();
  await expect(page.getByRole("button", { name: /^(Scout|Launch team)/ })).toHaveCount(0);
  await page.route("**/rpc/**", (route) => route.abort());
  await page.reload();
  await expect(page.getByRole("button", { name: /^Milo/ })).toBeVisible();
  await expect(page.getByRole("button", { name: "Account", exact: true })).toBeVisible();
});

test("a search that could not ask says so, and nothing of there being no results", async ({
  page,
}) => {
  await page.goto("/search");
  const field = page.getByRole("textbox", { name: "Search" });
  await page.route("**/rpc/search/query", (route) => route.abort());
  await field.fill("zebra");
  await expect(page.getByText("Could not reach the server")).toBeVisible();
  await expect(page.getByText("No results")).toHaveCount(0);
  await page.unroute("**/rpc/search/query");
  await expect(page.getByText("No results")).toBeVisible();
});

test("what is put away, brought back or deleted shows everywhere as soon as the server has it", async ({
  page,
}) => {
  // Long before the inbox would look again by itself.
  const soon = { timeout: 6_000 };
  const archived = (count: number) => page.getByRole("button", { name: `Archived, ${count}` });
  const row = (name: string) => page.getByRole("button", { name, exact: true });
  const back = row("Back").last();
  await page.goto("/");
  await expect(archived(1)).toBeVisible();
  await page.route(/bots\/(archive|restore|remove)$/, async (route) => {
    await page.waitForTimeout(2_000);
    await route.continue();
  });
  await page.getByRole("button", { name: /^Gale, / }).click();
  await row("Bot actions").click();
  await page.getByText("Archive", { exact: true }).click();
  await archived(2).click(soon);
  await expect(page.getByRole("button", { name: /^Gale, / })).toHaveCount(0);
  await row("Gale").click({ delay: 700 });
  await page.getByText("Restore", { exact: true }).click();
  await expect(row("Gale")).toHaveCount(0);
  await back.click();
  await expect(page.getByRole("button", { name: /^Gale, / })).toBeVisible(soon);

  await archived(1).click(soon);
  await row("Atlas").click({ delay: 700 });
  await page.getByText("Delete", { exact: true }).click();
  await row("Keep memories").click();
  await expect(page.getByText("No archived chats")).toBeVisible(soon);
  await back.click();
  await expect(page.getByRole("button", { name: /^Archived/ })).toHaveCount(0, soon);

  // A bot can make its chat one that nobody can open.
  await page.getByRole("button", { name: /^Gale, / }).click({ delay: 700 });
  await page.getByText("Archive", { exact: true }).click();
  await expect(archived(1)).toBeVisible(soon);
});
