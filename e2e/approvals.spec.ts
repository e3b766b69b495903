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

test("a rule and a wallet show what the server made of a change whose answer was lost", async ({
  page,
  person,
}) => {
  const lose = (change: string) =>
    page.route(`**/rpc/${change}`, async (route) => {
      await route.fetch();
      await route.abort();
    });
  const site = { matchKind: "site", matchValue: "shop.example" } as const;
  await person.call("approvalRules/set", { scope: "account", effect: "deny", ...site });
  await page.goto("/approvals");
  await lose("approvalRules/set");
  const rule = page.getByRole("button", { name: /^shop\.example/ });
  await rule.click();
  await page.getByRole("menuitem", { name: "Allow" }).click();
  await expect(rule).toContainText("Allow");

  const wallet = await person.call("paymentWallet/connect");
  await page.goto(wallet.status === "connecting" ? wallet.verificationUrl : "");
  await page.getByRole("button", { name: "Allow" }).click();
  await page.getByText("Done.").waitFor();
  await page.goto("/wallet");
  await lose("paymentWallet/disconnect");
  await page.getByRole("button", { name: "Disconnect", exact: true }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Disconnect" }).click();
  await page.getByRole("button", { name: "OK", exact: true }).click();
  await expect(page.getByRole("button", { name: "Connect Harbor Pay" })).toBeVisible();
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
