/** The hosted service brings models and voices of its own, and invites its users. */
import { expect, test, write } from "./person";

test.use({ serverSettings: { HOSTED: "1" } });

test("nothing leads to models and voices, and nothing names them", async ({ page, person }) => {
  await page.goto("/models");
  await page.waitForURL("/");
  await page.goto("/account?focus=usage");
  await expect(page.getByText(/^Tuvi, \d+ calls/)).toBeVisible();
  await expect(page.getByRole("button", { name: "Wallet" })).toBeVisible();
  await expect(page.getByRole("button", { name: /^(Models|Voice)$/ })).toHaveCount(0);

  await page.goto(await person.chat("Scout"));
  await write(page, "fail: 429 OpenAI says that gpt-5 has had enough");
  await page.getByRole("button", { name: "Details" }).click();
  await page.getByRole("button", { name: "Technical details" }).click();
  await expect(page.getByRole("button", { name: "Copy" })).toBeVisible();
  // Only the words of the user themselves say so.
  const named = page.getByText(/has had enough/);
  await expect(named.filter({ hasNotText: "fail: 429 OpenAI" })).toHaveCount(0);

  const { current } = await person.call("spaces/list");
  await page.goto(`/space?${new URLSearchParams({ spaceId: current.id })}`);
  const switches = page.getByRole("switch", { name: /^Customize/ });
  await expect(switches).toHaveCount(2);
});

test.describe("without an account", () => {
  test.use({ signedIn: false });

  test("an invitation opens the door", async ({ page }) => {
    const signUp = async (path: string) => {
      await page.goto(path);
      await page.getByRole("textbox", { name: "Email" }).fill(`ana+${Date.now()}@example.com`);
      await page.getByRole("textbox", { name: "Password" }).fill("tuvi-demo-1");
      await page.getByRole("button", { name: "Sign up", exact: true }).click();
    };
    await signUp("/sign-in");
    await expect(page.getByRole("alert")).toHaveText("Sign-up is by invitation for now");
    await signUp("/sign-in?invite=welcome");
    await page.waitForURL("/signup-survey");
  });
});
