/** What bots do by themselves, and what people change about them. */
import type { Route } from "@playwright/test";
import { botOf, expect, openSettled, test, write } from "./person";

test("a routine is asked for, read, seen at work, paused and deleted", async ({ page, person }) => {
  const chat = await person.chat("Scout");
  const botId = botOf(chat);
  const routineNow = async () =>
    (await person.call("routines/list", { botId })).find(({ name }) => name === "Tell me the news");
  await page.goto(chat);
  await write(page, "routine 30 7 * * 1-5: Tell me the news");
  // Beside the chat, the inbox soon says the same.
  await expect(page.getByText(/^From now on I do this by myself/).last()).toBeVisible();
  await page.getByRole("button", { name: "Profile", exact: true }).click();
  await page.getByRole("button", { name: /Routines/ }).click();
  const row = page.getByRole("button", { name: "Tell me the news, On", exact: true });
  await expect(row).toContainText("Weekdays at 7:30 AM");

  await row.click();
  await expect(page.getByText("No runs yet")).toBeVisible();
  const routineId = (await routineNow())?.id ?? "";
  await person.call("routines/update", { routineId, runAt: new Date().toISOString() });
  await page.getByRole("button", { name: /^[A-Z][a-z]+ \d+, \d+:\d\d/ }).click({ timeout: 60_000 });
  await expect(page).toHaveURL(/messageId=/);
  await expect(page.getByText(/^(Good question|Done|That works)\. /).last()).toBeInViewport();

  await page.goBack();
  await page.goBack();
  await page.getByRole("switch", { name: "Active: Tell me the news", exact: true }).click();
  await expect.poll(async () => (await routineNow())?.active).toBe(false);
  const paused = page.getByRole("button", { name: "Tell me the news, Off", exact: true });
  await paused.click({ delay: 700, position: { x: 40, y: 20 } });
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await expect(paused).toHaveCount(0);
  expect(await routineNow()).toBeUndefined();
});

test("what two bots wrote to each other is there from its end to its beginning", async ({
  page,
  person,
}) => {
  await page.goto(await person.chat("Milo"));
  await page.getByTestId("peer-receipt-line").last().click();
  await expect(page.getByText(/edition 60\.$/)).toBeInViewport();
  await expect(page.getByText(/^Edition 60\./)).toBeInViewport();
  const first = page.getByText(/edition 1\.$/);
  await page.getByText(/edition 60\.$/).hover();
  await expect(async () => {
    await page.mouse.wheel(0, -3000);
    await expect(first).toBeInViewport({ timeout: 500 });
  }).toPass();
  await page.getByRole("button", { name: "Close", exact: true }).click();
  await expect(page.getByTestId("peer-receipt-line").last()).toBeVisible();
});

test("what is edited waits for a model to be picked, and is saved with it", async ({
  page,
  person,
}) => {
  await page.goto(await person.chat("Ines"));
  await page.getByRole("button", { name: "Profile", exact: true }).click();
  await page.getByRole("button", { name: "Edit", exact: true }).click();
  await page.getByRole("radio", { name: "Color 3" }).click();
  await page.getByRole("button", { name: "Advanced", exact: true }).click();
  await page.getByRole("radio", { name: "Private", exact: true }).click();
  await page.getByRole("switch", { name: "Read replies aloud" }).click();
  await page.getByRole("textbox", { name: "Instructions" }).fill("Draw with few lines.");
  await page.getByRole("button", { name: "Model", exact: true }).click();
  await page.getByRole("radio", { name: /Hokusai/ }).click();
  await expect(page.getByRole("textbox", { name: "Instructions" })).toHaveValue(/few lines/);
  const stored = page.waitForResponse("**/rpc/bots/update");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await expect(page.getByRole("button", { name: "Edit", exact: true })).toBeVisible();
  expect((await (await stored).json()).json).toMatchObject({
    color: "#6A6BF5",
    computerMode: "dedicated",
    autoSpeak: true,
    instructions: "Draw with few lines.",
    modelId: expect.stringMatching(/hokusai/i),
  });
});

test("open work is added and done, and memories can be read", async ({ page, person }) => {
  const botId = botOf(await person.chat("Milo"));
  const titles = async () =>
    (await person.call("scratchpad/list", { botId })).map(({ title }) => title);
  await page.goto(`/bot-settings?botId=${botId}`);
  await page.getByRole("checkbox", { name: "Complete Find a title", exact: true }).click();
  await expect(page.getByText("Find a title")).toHaveCount(0);
  await page.getByRole("button", { name: "Add open work" }).click();
  await page.getByRole("textbox", { name: "Add open work" }).fill("Call the printer");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await expect(page.getByText("Call the printer")).toBeVisible();
  await expect.poll(async () => (await titles())[0]).toBe("Call the printer");
  expect(await titles()).not.toContain("Find a title");
  await page.route("**/rpc/scratchpad/*", (route) => route.abort());
  await page.getByRole("button", { name: "Add open work" }).click();
  await page.getByRole("textbox", { name: "Add open work" }).fill("Choose the paper");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await expect(page.getByText("Could not reach the server").first()).toBeVisible();
  await expect(page.getByText("Choose the paper")).toHaveCount(0);
  await page.unroute("**/rpc/scratchpad/*");
  await page.getByRole("button", { name: "style/words.md" }).click();
  await expect(page.getByText("Say “people”, not “users”.")).toBeVisible();
});

test("a permission that could not be stored is off again, until it can be", async ({
  page,
  person,
}) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await openSettled(page, `/bot-settings?botId=${botOf(await person.chat("Milo"))}&fontScale=1.5`);
  await page.getByRole("button", { name: "Advanced", exact: true }).click();
  const permission = page.getByRole("switch", { name: "Manage the bots it creates" });
  await page.route("**/rpc/bots/update", (route) => route.abort(), { times: 1 });
  await permission.click();
  await expect(page.getByText("Could not reach the server")).toBeInViewport({ ratio: 1 });
  await expect(permission).not.toBeChecked();
  await permission.click();
  await expect(permission).toBeChecked();
  await expect(page.getByText("Could not reach the server")).toHaveCount(0);
});

test("going back asks before a new colour is lost, and takes a saved one along", async ({
  page,
  person,
}) => {
  const botId = botOf(await person.chat("Milo"));
  const colour = async () => (await person.call("bots/get", { botId })).color;
  const before = await colour();
  await page.goto(`/bot-profile?botId=${botId}`);
  const edit = page.getByRole("button", { name: "Edit", exact: true });
  const back = page.getByRole("link", { name: /back$/ }).last();
  await edit.click();
  await page.getByRole("radio", { name: "Color 3" }).click();
  await back.click();
  await page.getByRole("button", { name: "Cancel", exact: true }).click();
  await expect(page.getByRole("radio", { name: "Color 3" })).toBeChecked();
  await back.click();
  await page.getByRole("button", { name: "Discard", exact: true }).click();
  await edit.click();
  expect(await colour()).toBe(before);

  await page.getByRole("radio", { name: "Color 3" }).click();
  const save = page.getByRole("button", { name: "Save", exact: true });
  await expect(save).toBeInViewport({ ratio: 1 });
  await save.click();
  await expect(edit).toBeVisible();
  expect(await colour()).toBe("#6A6BF5");
});

test("members that another device has changed meanwhile are picked anew", async ({
  page,
  person,
}) => {
  const ids = new Map((await person.call("bots/list")).map(({ name, id }) => [name, id]));
  const botIds = ["Nora", "Scout", "Iris"].map((name) => ids.get(name) ?? "");
  const { id: groupId } = await person.call("groups/create", { name: "Trio", botIds });
  await page.goto(`/group-settings?groupId=${groupId}`, { waitUntil: "networkidle" });
  await expect(page.getByText("Members (3)")).toBeVisible();
  const others = [ids.get("Nora") ?? "", ids.get("Scout") ?? "", ids.get("Gale") ?? ""];
  const changeElsewhere = async (route: Route) => {
    await person.call("groups/update", { groupId, botIds: others });
    await route.continue();
  };
  await page.route("**/rpc/groups/update", changeElsewhere, { times: 1 });
  const nora = page.getByRole("switch", { name: "Nora", exact: true });
  const save = page.getByRole("button", { name: "Save", exact: true });
  await nora.click();
  await save.click();
  await expect(page.getByText("The members changed meanwhile")).toBeVisible();
  await expect(nora).toBeChecked();
  await nora.click();
  await save.click();
  const members = async () => {
    const groups = await person.call("groups/list");
    return groups.find(({ id }) => id === groupId)?.members.map(({ name }) => name);
  };
  await expect.poll(members).toEqual(["Scout", "Gale"]);
});

test("a group is called by its new name as soon as it has one", async ({ page, person }) => {
  await page.goto(await person.chat("Launch team"));
  // Whoever types at once is not overwritten by what is loaded then.
  let answer = () => {};
  const hasTyped = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route("**/rpc/groups/list", (route) => hasTyped.then(() => route.continue()));
  await page.getByRole("button", { name: "Group settings", exact: true }).last().click();
  await page.getByRole("textbox", { name: "Name" }).fill(" Launch crew ");
  answer();
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await expect(page.getByRole("textbox", { name: "Message Launch crew" })).toBeVisible();
});

test.describe("in German", () => {
  test.use({ language: "de" });

  test("a schedule reads as one says it, also where it is mentioned", async ({ page, person }) => {
    const chat = await person.chat("Gale");
    await page.goto(`/routines?botId=${botOf(chat)}`);
    const row = page.getByRole("button", { name: "Morning weather, an", exact: true });
    await expect(row).toContainText(/^Morning weatherJeden Tag um 0?7:00 Uhr/);
    await page.goto(chat);
    await page.getByRole("textbox").last().pressSequentially("@Morning");
    await expect(page.getByText(/Jeden Tag um 0?7:00 Uhr/)).toBeVisible();
  });
});

test("what a page is opened with can be shared into a chat", async ({ page }) => {
  await page.goto("/share?text=Look");
  await expect(page.getByText("Look", { exact: true })).toBeVisible();
  await page
    .getByRole("button", { name: /^Scout/ })
    .last()
    .click();
  await expect(page.getByRole("textbox", { name: "Message Scout" })).toHaveValue("Look");
});
