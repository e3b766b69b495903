/** A wide window: the inbox stands beside the chat. */
import { expect, test, write } from "./person";

const chats = { name: /^Scout, / };

test("the inbox can be made wider, hidden and brought back", async ({ page }) => {
  await page.goto("/");
  await page.getByRole("button", chats).click();
  const composer = page.getByRole("textbox", { name: "Message Scout" });
  await expect(composer).toBeVisible();
  const start = (await page.getByRole("button", chats).boundingBox())?.width ?? 0;
  await page.mouse.move(380, 400);
  await page.mouse.down();
  await page.mouse.move(430, 400, { steps: 5 });
  await page.mouse.move(480, 400, { steps: 5 });
  await page.mouse.up();
  await expect
    .poll(async () => (await page.getByRole("button", chats).boundingBox())?.width)
    .toBeGreaterThan(start + 80);

  await page.getByRole("button", { name: "Hide chats" }).click();
  await expect(page.getByRole("button", chats)).toHaveCount(0);
  await expect(composer).toBeVisible();
  await page.getByRole("button", { name: "Show chats" }).click();
  await expect(page.getByRole("button", chats)).toBeVisible();
});

test("a deleted space takes its open chat along", async ({ page }) => {
  await page.goto("/");
  await page.getByRole("button", { name: /^Ines, / }).click();
  await expect(page.getByRole("textbox", { name: "Message Ines" })).toBeVisible();
  await page.getByRole("button", { name: "Space actions for Studio" }).click();
  await page.getByText("Delete space").click();
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await expect(page.getByText("Pick a chat")).toBeVisible();
});

test("one chat takes the place of another, and another space closes it", async ({ page }) => {
  await page.goto("/");
  await page.getByRole("button", chats).click();
  await expect(page.getByRole("textbox", { name: "Message Scout" })).toBeVisible();
  await page.getByRole("button", { name: /^Milo, / }).click();
  await expect(page.getByRole("textbox", { name: "Message Milo" })).toBeVisible();
  await page.getByRole("button", { name: "Studio", exact: true }).click();
  await expect(page.getByText("Pick a chat")).toBeVisible();
  await expect(page.getByRole("textbox", { name: "Message Milo" })).toHaveCount(0);
});

test("the list follows the open chat, and each new name as soon as the server has it", async ({
  page,
}) => {
  const soon = { timeout: 6_000 };
  await page.goto("/");
  await page.getByRole("button", chats).click();
  await write(page, "Is there a train at noon?");
  const row = page.getByRole("button", chats);
  await expect(row).toContainText(/(Good question|Done|That works)\. /, soon);

  await page.route("**/rpc/*/update", async (route) => {
    await page.waitForTimeout(2_000);
    await route.continue();
  });
  await page.getByRole("button", { name: "Profile", exact: true }).click();
  await page.getByRole("button", { name: "Edit", exact: true }).click();
  await page.getByRole("button", { name: "Edit name" }).click();
  await page.getByRole("textbox", { name: "Name" }).fill("Ranger");
  const renamed = page.waitForResponse("**/rpc/bots/update");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await page.getByRole("link", { name: /back$/ }).last().click();
  await renamed;
  await expect(page.getByRole("heading", { name: "Ranger" }).first()).toBeVisible(soon);
  await expect(page.getByRole("button", { name: /^Ranger, / })).toBeVisible(soon);
});

test("what was done in one space opens there, also after a chat of another one", async ({
  page,
}) => {
  await page.goto("/");
  await page.getByRole("button", { name: "Nora", exact: true }).click();
  await write(page, "Hello");
  await page.getByRole("button", { name: "Activity" }).click();
  const done = page.getByRole("button", { name: /^Nora, Done/ });
  await done.waitFor();
  await page.getByRole("button", { name: /^Ines, / }).click();
  await expect(page.getByRole("textbox", { name: "Message Ines" })).toBeVisible();
  await done.click();
  await expect(page.getByRole("textbox", { name: "Message Nora" })).toBeVisible();
  await expect(page.getByText("Bot not found")).toHaveCount(0);
});

test("what somebody is writing waits below the chat that is opened beside it", async ({ page }) => {
  await page.goto("/");
  await page.getByRole("button", { name: "Account" }).click();
  await page.getByRole("button", { name: "Talk to support" }).click();
  const letter = page.getByRole("textbox", { name: "Message", exact: true });
  await letter.fill("Where are they?");
  await page.getByRole("button", { name: /^Milo, / }).click();
  await expect(page.getByRole("textbox", { name: "Message Milo" })).toBeVisible();
  await page.goBack();
  await expect(letter).toHaveValue("Where are they?");
});

test("a chat offers the skill that was written while it was open", async ({ page }) => {
  await page.goto("/");
  await page.getByRole("button", chats).click();
  const composer = page.getByRole("textbox", { name: "Message Scout" });
  await expect(composer).toBeVisible();
  await page.getByRole("button", { name: "Account" }).click();
  await page.getByRole("button", { name: "Skills" }).click();
  await page.getByRole("button", { name: "New skill" }).click();
  const skill = "---\nname: tidy-desk\ndescription: Puts things in order.\n---\n\nBegin left.\n";
  await page.getByRole("textbox", { name: "SKILL.md" }).fill(skill);
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await expect(page.getByRole("button", { name: /^tidy-desk/ })).toBeVisible();
  await page.goBack();
  await page.goBack();
  await composer.fill("/tidy");
  await expect(page.getByText("Puts things in order.")).toBeVisible();
});
