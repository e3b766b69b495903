/** What happens on one device while the same chat is open on another. */
import { botOf, expect, test, write } from "./person";

const DRAFT = "Half a thought";

test("a chat that is archived or deleted elsewhere follows, and keeps what was written", async ({
  page,
  person,
}) => {
  const chat = await person.chat("Milo");
  const botId = botOf(chat);
  await page.goto(chat);
  const field = page.getByRole("textbox", { name: /^Message / });
  await field.fill(DRAFT);
  await person.call("bots/archive", { botId });
  await expect(field).toHaveCount(0);
  await page.getByRole("button", { name: "Restore" }).click();
  await expect(field).toHaveValue(DRAFT);
  await field.fill(`${DRAFT}, and more`);
  await person.call("bots/remove", { botId });
  await page.getByRole("button", { name: "Send", exact: true }).click();
  const refusal = page.getByRole("alertdialog");
  await expect(refusal).toContainText(`${DRAFT}, and more`);
  await expect(refusal.getByRole("button", { name: "Copy" })).toBeVisible();
});

test("so does a group, and an archived one that a link opens can only be read", async ({
  page,
  person,
}) => {
  const chat = await person.chat("Launch team");
  const groupId = new URLSearchParams(chat.split("?")[1]).get("groupId") ?? "";
  await person.call("groups/archive", { groupId });
  await page.goto(chat);
  const field = page.getByRole("textbox", { name: /^Message / });
  await page.getByRole("button", { name: "Restore" }).click();
  await field.fill(DRAFT);
  await person.call("groups/archive", { groupId });
  await expect(field).toHaveCount(0);
  await person.call("groups/restore", { groupId });
  await expect(field).toHaveValue(DRAFT);
});

test("half an answer can be copied when the other device was quicker", async ({ page, person }) => {
  const chat = await person.chat("Scout");
  const botId = botOf(chat);
  await page.goto(chat);
  await write(page, "A question");
  await page.getByRole("textbox", { name: "Answer" }).fill(DRAFT);
  const { messages, run } = await person.call("threads/get", { botId });
  const messageId = messages.at(-1)?.id ?? "";
  await person.call("threads/answer", { botId, runId: run?.id ?? "", messageId, answer: "Plans" });
  await expect(page.getByText("Answered: Plans")).toBeVisible();
  await expect(page.getByText(DRAFT, { exact: true })).toBeVisible();
});

test("clearing a conversation ends the work in it on every device", async ({ page, person }) => {
  const chat = await person.chat("Scout");
  const botId = botOf(chat);
  await page.goto(chat);
  await write(page, "Work forever");
  await expect(page.getByRole("button", { name: "Stop" })).toBeVisible();
  await person.call("threads/clear", { botId });
  await expect(page.getByRole("button", { name: "Stop" })).toHaveCount(0);
  expect((await person.call("threads/get", { botId })).activeRuns).toEqual([]);
});
