/** A group of bots at work: who fails, who asks, and who was taken out. */
import { expect, test, write } from "./person";

const END = /^12\. /;

test("in a group it can be seen who has failed and who asks, also a minute later", async ({
  page,
  person,
}) => {
  const bots = await person.call("bots/list");
  const idOf = (name: string) => bots.find((bot) => bot.name === name)?.id ?? "";
  const botIds = ["Nora", "Scout", "Milo", "Iris", "Diary"].map(idOf);
  const { id: groupId } = await person.call("groups/create", { name: "Five", botIds });
  const failing = { modelProvider: "local", modelId: "always-fails" };
  await person.call("bots/update", { botId: idOf("Iris"), ...failing });
  const chat = await person.chat("Five");
  await page.goto(chat);
  await write(page, "@Scout approve it");
  const question = page.locator("div", { hasText: /^Scout\s*Send the newsletter/ }).last();
  await expect(question).toBeVisible();
  const mentions = [idOf("Iris"), idOf("Milo")];
  await person.call("threads/send", { groupId, text: "fail: 404 No such model", mentions });
  const failure = page.getByText("Iris could not finish");
  await expect(failure).toBeVisible();
  await expect(page.getByText("Milo could not finish")).toBeVisible();
  await page.getByRole("button", { name: "Change model" }).click();
  await expect(page).toHaveURL(new RegExp(`bot-settings.*${idOf("Milo")}`));

  await page.goBack();
  await expect(page.getByText(/^(Iris|Milo) could not finish$/)).toHaveCount(2);
  await expect(question).toBeVisible();
  await write(page, "@Nora tell me a long story");
  await expect(failure).toHaveCount(0);
  await expect(page.getByText(END)).toBeVisible();
});

test("a bot that is taken out of a group first ends its work, and keeps its name", async ({
  page,
  person,
}) => {
  await page.goto(await person.chat("Launch team"));
  await write(page, "@Milo work forever");
  const working = page.getByLabel("Milo is working");
  await expect(working).toBeVisible();
  const group = (await person.call("groups/list")).find(({ name }) => name === "Launch team");
  const others = group?.members.filter(({ name }) => name !== "Milo") ?? [];
  const botIds = others.map(({ botId }) => botId);
  await person.call("groups/update", { groupId: group?.id ?? "", botIds });
  await page.waitForTimeout(1000);
  await expect(working).toBeVisible();
  const said = page.locator("div", { hasText: /^Milo\s*I do\. Scout sends/ });
  await expect(said.last()).toBeVisible();
  await page.getByRole("button", { name: "Stop" }).click();
  await expect(working).toHaveCount(0);
});

test("of many bots each can be picked for a group, by its name or at the end of the list", async ({
  page,
  person,
}) => {
  const input = { notifyOnFinish: true, computerMode: "team" } as const;
  for (let at = 1; at <= 80; at += 1)
    await person.call("bots/create", { name: `Helper ${at}`, ...input });
  await page.goto("/new-group");
  const last = page.getByRole("button", { name: "Helper 80", exact: true });
  await expect(page.getByRole("button", { name: "Nora", exact: true }).last()).toBeVisible();
  await expect(last).toHaveCount(0);
  await page.getByRole("textbox", { name: "Search bots" }).fill("helper 80");
  await expect(last).toBeInViewport();
  await page.getByRole("textbox", { name: "Search bots" }).fill("");
  await page.getByRole("button", { name: "Nora", exact: true }).last().hover();
  await expect(async () => {
    await page.mouse.wheel(0, 1500);
    await expect(last).toBeInViewport({ timeout: 100 });
  }).toPass();
  await last.click();
  await expect(page.getByRole("button", { name: "Remove Helper 80" })).toBeAttached();
});
