import type { BrowserContext, Page } from "@playwright/test";
import { expect, openAccount, test } from "./person";

/** Presses something that opens a page elsewhere, and does there what the page wants. */
async function elsewhere(
  context: BrowserContext,
  press: () => Promise<void>,
  answer: (page: Page) => Promise<void>,
) {
  const opened = context.waitForEvent("page");
  await press();
  const page = await opened;
  await answer(page);
  await expect(page.getByText("You can close this page.")).toBeVisible();
  await page.close();
}

const allow = (page: Page) => page.getByRole("button", { name: "Allow" }).click();

async function signIn(page: Page) {
  await page.getByLabel("Your name").fill("Ana");
  await page.getByRole("button", { name: "Sign in" }).click();
}

/** Tabs of a test are always in front, so the app has to be told that the user is back. */
const comeBack = (page: Page) =>
  page.evaluate(() => document.dispatchEvent(new Event("visibilitychange")));

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });

test("an app is connected twice, renamed, seen without a network, and uninstalled", async ({
  page,
  context,
  person,
}) => {
  const accounts = async () =>
    (await person.call("connections/list"))
      .filter(({ provider, status }) => provider === "slack" && status === "connected")
      .map(({ displayName }) => displayName);
  await openAccount(page);
  await button(page, "Integrations").click();
  await elsewhere(context, () => button(page, "Add Slack").click(), allow);
  await button(page, "Slack").click();
  await elsewhere(context, () => button(page, "Add another Slack").click(), allow);
  const labels = page.getByRole("textbox", { name: "Account label" });
  await expect(labels.nth(1)).toHaveValue("Slack 2");
  await labels.first().fill("Work");
  await labels.nth(1).fill("Home");
  await page.goBack();
  await expect.poll(accounts).toEqual(["Work", "Home"]);
  await button(page, "Integrations").click();
  await button(page, "Slack").click();
  await expect(labels.first()).toHaveValue("Work");

  await page.route("**/rpc/**", (route) => route.abort());
  await page.reload();
  await button(page, "Slack").click();
  await expect(labels.first()).toHaveValue("Work");
  await expect(page.getByText("Could not reach the server").first()).toBeVisible();

  await page.unroute("**/rpc/**");
  await button(page, "Uninstall").click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Uninstall" }).click();
  await expect(button(page, "Add Slack")).toBeVisible();
  expect(await accounts()).toEqual([]);
});

test("a tool server is added with a token, after a wrong one, and another by signing in", async ({
  page,
  context,
  person,
  baseURL,
}) => {
  const begin = async (name: string, endpoint: string, authentication: string) => {
    await button(page, "Add custom").click();
    await page.getByRole("menuitem", { name: "MCP server" }).click();
    await page.getByRole("textbox", { name: "Display name" }).fill(name);
    await page.getByRole("textbox", { name: "Address" }).fill(`${baseURL}/tools/${endpoint}/mcp`);
    await button(page, "Authentication").click();
    await page.getByRole("menuitem", { name: authentication, exact: true }).click();
  };
  await page.goto("/integrations");
  await begin("Archive", "token", "Bearer");
  const token = page.getByRole("textbox", { name: "Bearer token" });
  await token.fill("wrong");
  await button(page, "Verify and add").click();
  await expect(page.getByText("The server did not accept the credential.")).toBeVisible();
  await token.fill("open-sesame");
  await button(page, "Verify and add").click();
  await expect(page.getByText("Archive", { exact: true })).toBeVisible();
  expect(await person.call("capabilities/list")).toMatchObject([{ name: "Archive", kind: "mcp" }]);

  await begin("Reading room", "oauth", "OAuth");
  await elsewhere(context, () => button(page, "Verify and add").click(), signIn);
  await comeBack(page);
  await expect(page.getByText("OAuth connected")).toBeVisible();

  await button(page, "Remove Archive").click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Remove" }).click();
  await expect(page.getByText("Archive", { exact: true })).toHaveCount(0);
  expect(await person.call("capabilities/list")).toEqual([]);
});

test("a plugin is installed, signed in to, kept to one space, and removed", async ({
  page,
  context,
  person,
}) => {
  await page.goto("/integrations");
  await page.getByRole("textbox", { name: "Search apps" }).fill("bookshelf");
  await button(page, "Bookshelf").click();
  await button(page, "Connect").click();
  const signInHere = button(page, "Sign in to Bookshelf: Private");
  await elsewhere(context, () => signInHere.click(), signIn);
  await comeBack(page);
  await expect(page.getByLabel("Connected")).toHaveCount(2);

  await page.route("**/rpc/**", (route) => route.abort());
  await comeBack(page);
  const failure = page.getByText("Could not reach the server");
  await expect(failure).toBeVisible();
  await page.unroute("**/rpc/**");
  await button(page, "Retry").click();
  await expect(failure).toHaveCount(0);

  await button(page, "Available in").click();
  await page.getByRole("menuitem", { name: "Personal" }).click();
  await expect
    .poll(async () => (await person.call("capabilities/list"))[0]?.availability?.allSpaces)
    .toBe(false);

  await button(page, "Add skills").click();
  await expect(button(page, "Remove skills")).toBeVisible();
  const skills = (await person.call("agentSkills/list")).map(({ name }) => name);
  expect(skills).toContain("Recommend a book");

  const removal = page.getByRole("alertdialog");
  await button(page, "Remove").click();
  await removal.getByRole("button", { name: "Remove" }).click();
  await button(page, "Remove skills").click();
  await removal.getByRole("button", { name: "Remove" }).click();
  await expect(button(page, "Add skills")).toBeVisible();
  expect(await person.call("capabilities/list")).toEqual([]);
  expect(await person.call("mcp/servers/list")).toEqual([]);
});

test("the header's arrow goes one step back, and asks before a form is lost", async ({
  page,
  person,
}) => {
  const catalog = await person.call("connections/catalog", {});
  const app = catalog.find(({ connected }) => connected);
  const { connectorId = "", slug: provider = "" } = app ?? {};
  await person.call("connections/begin", { connectorId, provider, displayName: "Abandoned" });
  await page.goto("/integrations");
  await button(page, "Added").first().click();
  await expect(page.getByText("Connection pending")).toHaveCount(1);

  const arrow = button(page, "Back").first();
  await arrow.click();
  await button(page, "Add custom").click();
  await page.getByRole("menuitem", { name: "MCP server" }).click();
  const name = page.getByRole("textbox", { name: "Display name" });
  await name.fill("Archive");
  await arrow.click();
  // The form has a "Cancel", too.
  await page.getByRole("alertdialog").getByRole("button", { name: "Cancel" }).click();
  await expect(name).toHaveValue("Archive");
  await arrow.click();
  await button(page, "Discard").click();
  await expect(page.getByRole("textbox", { name: "Search apps" })).toBeVisible();
  await arrow.click();
  await expect(page).toHaveURL(/\/$/);
});

test("a form stays that was opened while the one before was still being sent", async ({ page }) => {
  let answer = () => {};
  const answered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route("**/rpc/capabilities/install", async (route) => {
    await answered;
    await route.fulfill({ json: { json: { id: "slow" } } });
  });
  await page.goto("/integrations");
  const name = page.getByRole("textbox", { name: "Display name" });
  const begin = async (typed: string) => {
    await button(page, "Add custom").click();
    await page.getByRole("menuitem", { name: "MCP server" }).click();
    await name.fill(typed);
  };
  await begin("Slow");
  await page.getByRole("textbox", { name: "Address" }).fill("https://tools.example/mcp");
  await button(page, "Verify and add").click();
  await button(page, "Back").first().click();
  await button(page, "Discard").click();
  await begin("Next");
  const read = page.waitForResponse("**/rpc/capabilities/list");
  answer();
  await read;
  await expect(name).toHaveValue("Next");
});

test("one more try reads everything again that could not be read", async ({ page }) => {
  // A page that isn't settled yet reads by itself, too.
  await page.addInitScript(() => {
    addEventListener("click", () => Object.assign(window, { isPressed: true }), true);
  });
  await page.route(/rpc.(connections|marketplace).catalog/, async (route) => {
    const isPressed = await page.evaluate(() => "isPressed" in window);
    return isPressed ? route.continue() : route.fulfill({ status: 500, json: {} });
  });
  await page.goto("/integrations");
  await button(page, "Retry").click();
  await expect(button(page, "Add Slack")).toBeVisible();
  await page.getByRole("textbox", { name: "Search apps" }).fill("bookshelf");
  await expect(button(page, "Bookshelf")).toBeVisible();
});

/** Each member of a record missing, null and of another kind. */
const broken = (record: object) =>
  Object.keys(record).flatMap((name) =>
    [undefined, null, { no: "text" }].map((value) => ({ ...record, [name]: value })),
  );

test("a broken record of a catalogue is left out, and all others can be used", async ({ page }) => {
  await page.route("**/rpc/connections/catalog", async (route) => {
    const { json } = await (await route.fetch()).json();
    await route.fulfill({ json: { json: [...broken(json[0]), ...json] } });
  });
  await page.route("**/rpc/marketplace/catalog", async (route) => {
    const { json } = await (await route.fetch()).json();
    const entries = [...broken(json.entries[0]), ...json.entries];
    await route.fulfill({ json: { json: { ...json, entries } } });
  });
  await page.goto("/integrations");
  await expect(button(page, "Add Slack")).toBeVisible();
  await page.getByRole("textbox", { name: "Search apps" }).fill("bookshelf");
  await expect(button(page, "Bookshelf")).toBeVisible();
  await page.goto("/skills");
  await page.getByRole("textbox", { name: "Search skills" }).fill("haiku");
  await expect(button(page, "Haiku")).toBeVisible();
  await page.unrouteAll({ behavior: "ignoreErrors" });
});
