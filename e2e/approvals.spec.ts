import { expect, test, write } from "./person";

test("a bot obeys when what it was always allowed is blocked", async ({ page, person }) => {
  await page.goto(await person.chat("Otto"));
  await page.getByRole("button", { name: "Always allow api.example.com" }).click();
  await expect(page.getByText("Sent to 214 people.").first()).toBeVisible();
  await write(page, "approve");
  await expect(page.getByText("Sent to 214 people.").nth(1)).toBeVisible();

  await page.goto("/approvals");
  for (const [rule, tool] of [
    ["Open a page", "browser_navigate"],
    ["api.example.com", "web_fetch"],
  ] as const) {
    await page.getByRole("button", { name: rule }).click();
    await page.getByRole("menuitem", { name: "Preview" }).click();
    await expect(page.getByRole("textbox", { name: "Tool name" })).toHaveValue(tool);
  }
  await page.getByRole("button", { name: /^api\.example\.com/ }).click();
  await page.getByRole("menuitem", { name: "Block" }).click();
  await expect
    .poll(async () => {
      const rules = await person.call("approvalRules/list");
      return rules.find(({ matchValue }) => matchValue === "api.example.com")?.effect;
    })
    .toBe("deny");
  await page.goto(await person.chat("Otto"));
  await write(page, "approve");
  await expect(page.getByText(/^Your rules block api\.example\.com/).first()).toBeVisible();
});

test("no service gets data after its permission was taken back", async ({ page, person }) => {
  await page.goto("/ai-data-sharing");
  await page.getByRole("button", { name: "Withdraw all permissions" }).click();
  const question = page.getByRole("alertdialog");
  await question.getByRole("button", { name: "Withdraw" }).click();
  const switches = page.getByRole("switch");
  for (const each of await switches.all()) await expect(each).not.toBeChecked();

  await switches.first().click();
  await question.getByRole("button", { name: "Allow" }).click();
  await expect(switches.first()).toBeChecked();
  const { recipients } = await person.call("aiConsent/status");
  expect(recipients.map(({ allowed }) => allowed)).toEqual([true, false, false]);

  await page.goto(await person.chat("Scout"));
  await write(page, "Hello");
  await expect(page.getByText("Share data with Elephant?")).toBeVisible();
});
