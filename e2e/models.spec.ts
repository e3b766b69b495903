/** Models: providers are connected, and their models take over the work. */
import type { Page } from "@playwright/test";
import type { Person } from "../server/dev/signUpPerson";
import { expect, openAccount, openSettled, test } from "./person";

/** The key that every provider of the local server takes. */
const KEY = "tuvi-model-key";

const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true });
const group = (page: Page, name: string) => page.getByLabel(name, { exact: true });

async function addProvider(page: Page, name: string) {
  await page.goto("/models");
  await button(page, "Add provider").click();
  await button(page, name).click();
}

/** What Nora answers to somebody who asks for the model behind her. */
async function answeringModel(person: Person): Promise<string | undefined> {
  const nora = (await person.call("bots/list")).find(({ name }) => name === "Nora");
  const botId = nora?.id ?? "";
  await person.call("threads/send", { botId, text: "prompt" });
  const lastWords = async () => {
    const { messages } = await person.call("threads/get", { botId });
    return /Read by (.*)\.$/.exec(JSON.stringify(messages.at(-1)?.blocks).slice(0, -3))?.[1];
  };
  await expect.poll(lastWords).toBeDefined();
  return lastWords();
}

test("a provider takes a key, but no wrong one, and its model does the work", async ({
  page,
  person,
}) => {
  await openAccount(page);
  await button(page, "Models").click();
  await button(page, "Add provider").click();
  await button(page, "Example").click();
  const key = page.getByRole("textbox", { name: "API key" });
  await key.fill("no-such-key");
  await button(page, "Connect API key").click();
  await expect(page.getByText("API key was rejected by the provider.")).toBeVisible();
  await key.fill(KEY);
  await button(page, "Connect API key").click();
  await expect(page.getByText("Saved.")).toBeVisible();
  await expect(key).toHaveValue("");
  await button(page, "Advanced").click();
  await page.getByRole("textbox", { name: "Maximum output tokens" }).fill("2000");
  await button(page, "Save").click();
  await expect
    .poll(() => person.call("models/credentials"))
    .toContainEqual(expect.objectContaining({ provider: "example", maxTokens: 2000 }));

  await page.goBack();
  await group(page, "Main model")
    .getByRole("button", { name: /^Script/ })
    .click();
  await button(page, "Example Large (Example)").click();
  await expect(group(page, "Main model").getByRole("button", { name: /^Example/ })).toBeVisible();
  await expect.poll(() => answeringModel(person)).toBe("Example Large (Example)");
});

test("a sign-in by code outlives a network that is gone for a while", async ({
  page,
  person,
  baseURL,
}) => {
  await addProvider(page, "Birch");
  await button(page, "Sign in with Birch").click();
  const code = await page.getByText(/^[0-9A-F]{4}-[0-9A-F]{4}$/).innerText();
  await page.route("**/rpc/**", (route) => route.abort());
  await page.waitForEvent("requestfailed", (request) => request.url().endsWith("completeOAuth"));
  await fetch(`${baseURL}/provider/device?code=${code}`);
  await page.unrouteAll();
  await expect(page.getByText("Saved.")).toBeVisible();
  const connections = await person.call("models/credentials");
  expect(connections.filter(({ provider }) => provider === "birch")).toHaveLength(1);
});

test("a sign-in whose last answer got lost makes no second connection", async ({
  page,
  person,
  baseURL,
}) => {
  await addProvider(page, "Birch");
  await page.route(
    "**/rpc/models/finishOAuth",
    async (route) => {
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
  for (const outcome of ["Could not reach the server", "Saved."]) {
    await button(page, "Sign in with Birch").click();
    const code = await page.getByText(/^[0-9A-F]{4}-[0-9A-F]{4}$/).innerText();
    await fetch(`${baseURL}/provider/device?code=${code}`);
    await expect(page.getByText(outcome)).toBeVisible();
  }
  const connections = await person.call("models/credentials");
  expect(connections.filter(({ provider }) => provider === "birch")).toHaveLength(1);
});

test("two servers of one's own are told apart by their names, which a new limit leaves alone", async ({
  page,
  person,
  baseURL,
}) => {
  for (const path of ["open", "open/"]) {
    await person.call("models/connect", {
      provider: "openai-compatible",
      label: "OpenAI-compatible",
      baseUrl: `${baseURL}/${path}`,
      modelId: "garden-small",
    });
  }
  await page.goto("/models");
  const providers = group(page, "Providers");
  await providers
    .getByRole("button", { name: /^OpenAI-compatible/ })
    .first()
    .click({ delay: 700 });
  await page.getByRole("menuitem", { name: "Edit name" }).click();
  const name = page.getByRole("textbox", { name: "Name" });
  await expect(name).toHaveValue("OpenAI-compatible");
  await name.fill("  Attic ");
  await button(page, "Save").click();
  await providers.getByRole("button", { name: /^OpenAI-compatible \(Attic\)/ }).click();
  await button(page, "Advanced").click();
  await page.getByRole("textbox", { name: "Maximum output tokens" }).fill("1024");
  await button(page, "Save").click();
  await expect(page.getByText("Saved.")).toBeVisible();
  const connections = await person.call("models/credentials");
  const own = connections.filter(({ provider }) => provider === "openai-compatible");
  expect(own.map(({ label, maxTokens }) => [label, maxTokens]).sort()).toEqual([
    ["Attic", 1024],
    ["OpenAI-compatible", undefined],
  ]);
});

test("a server of one's own brings two models, and the second steps in for the first", async ({
  page,
  person,
  baseURL,
}) => {
  await addProvider(page, "OpenAI-compatible");
  await page.getByLabel("OpenAI-compatible server URL").fill(`${baseURL}/open`);
  await button(page, "Find models").click();
  await page.getByRole("switch", { name: "garden-large" }).click();
  await button(page, "Advanced").click();
  await page.getByRole("textbox", { name: "Context limit" }).fill("4096");
  await button(page, "Save").click();
  await expect(page.getByText("Maximum output tokens must leave room for input")).toBeVisible();
  await page.getByRole("textbox", { name: "Maximum output tokens" }).fill("1024");
  await button(page, "Save").click();
  await expect(page.getByText("Saved.")).toBeVisible();

  await page.goBack();
  const main = group(page, "Main model");
  await main.getByRole("button", { name: /^Script/ }).click();
  await button(page, /^garden-small/).click();
  for (const model of [/^garden-large/, /^Always fails/]) {
    await main.getByRole("button", { name: "Add fallback" }).click();
    await button(page, model).click();
  }
  const failing = main.getByRole("button", { name: /Always fails/ });
  for (const place of [2, 1]) {
    await failing.click({ delay: 700 });
    await page.getByRole("menuitem", { name: "Move up" }).click();
    // A press that begins while the menu fades out is a short one.
    await expect(page.locator("[aria-modal]")).toHaveCount(0);
    await expect(main.getByRole("button").nth(place - 1)).toHaveText(/Always fails/);
  }
  const order = async () => {
    const { primary, backups } = await person.call("models/role", { role: "main" });
    return [primary, ...backups].map((choice) => choice?.modelId);
  };
  await expect.poll(order).toEqual(["always-fails", "garden-small", "garden-large"]);
  expect(await answeringModel(person)).toMatch(/^garden-small/);
});

test("a bot gets a model from a long list, and what was typed before stays", async ({
  page,
  person,
}) => {
  const { spaces } = await person.call("spaces/list");
  const studio = spaces.find(({ name }) => name === "Studio");
  const ines = studio?.bots[0];
  // The chat leads into its space.
  await page.goto(await person.chat("Ines"));
  await expect(page.getByText("The new palette is in the folder.").last()).toBeVisible();
  await openSettled(page, `/bot-settings?botId=${ines?.id}`);
  await button(page, "Advanced").click();
  await page.getByRole("textbox", { name: "Instructions" }).fill("Draw by hand.");
  await button(page, "Model").click();
  await page.getByRole("radio", { name: /^Vermeer/ }).click();
  await expect(page.getByRole("textbox", { name: "Instructions" })).toHaveValue("Draw by hand.");
  const stored = page.waitForResponse("**/rpc/bots/update");
  await button(page, "Save").click();
  const { json: bot } = await (await stored).json();
  expect(bot).toMatchObject({ modelId: "vermeer", instructions: "Draw by hand." });
});

test("a server's long list keeps its order, and what is typed beside it, until it is saved", async ({
  page,
}) => {
  const models = Array.from({ length: 120 }, (_, at) => `model-${at}`);
  await page.route("**/rpc/models/probeOpenAiCompatible", (route) =>
    route.fulfill({ json: { json: { models } } }),
  );
  await addProvider(page, "OpenAI-compatible");
  await page.getByLabel("OpenAI-compatible server URL").fill("http://127.0.0.1:9/v1");
  await button(page, "Find models").click();
  const switches = page.getByRole("switch", { name: /^model-/ });
  await switches.nth(70).click();
  await expect(switches.nth(70)).toBeChecked();
  await expect(switches.nth(70)).toHaveAccessibleName("model-70");

  const other = page.getByRole("radio", { name: "Other model…" });
  const typed = page.getByRole("textbox", { name: "Model id" });
  // In a browser the end of a scroll takes the cursor away, and the field with it after "model-7".
  await expect(async () => {
    if (await other.isVisible()) await other.click();
    await typed.fill("");
    await typed.pressSequentially("model-7-large");
    await expect(typed).toHaveValue("model-7-large", { timeout: 500 });
  }).toPass();
  await button(page, "API key").click();
  await page.getByRole("textbox", { name: "API key" }).fill("k");
  await expect(switches).toHaveCount(120);
});

test("whoever leaves while a provider is being saved finds it all the same", async ({ page }) => {
  await addProvider(page, "Example");
  await page.getByRole("textbox", { name: "API key" }).fill(KEY);
  await page.route("**/rpc/models/connect", async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1_000));
    await route.continue();
  });
  await button(page, "Connect API key").click();
  await expect(button(page, "Saving…")).toBeVisible();
  await page.goBack();
  await expect(group(page, "Providers").getByRole("button", { name: /^Example/ })).toBeVisible();
});

test("a provider that was disconnected is gone before the list has been read again", async ({
  page,
}) => {
  await addProvider(page, "Example");
  await page.getByRole("textbox", { name: "API key" }).fill(KEY);
  await button(page, "Connect API key").click();
  await button(page, "Disconnect").click();
  await page.route("**/rpc/models/credentials", () => {});
  await page.getByRole("alertdialog").getByRole("button", { name: "Disconnect" }).click();
  const providers = group(page, "Providers");
  await expect(button(page, "Add provider")).toBeVisible();
  await expect(providers.getByRole("button", { name: /^Example/ })).toHaveCount(0);
});

test("where no model works yet, one is chosen of the provider that was just added", async ({
  page,
}) => {
  // Unlike this server, most have no model of their own.
  await page.route("**/rpc/models/role", async (route) => {
    const response = await route.fetch();
    const { json } = await response.json();
    await route.fulfill({ response, json: { json: { ...json, deploymentPrimary: undefined } } });
  });
  await addProvider(page, "Example");
  await page.getByRole("textbox", { name: "API key" }).fill(KEY);
  await button(page, "Connect API key").click();
  await page.getByRole("radio", { name: /^Example Large/ }).click();
  await expect(
    group(page, "Main model").getByRole("button", { name: /^Example Large/ }),
  ).toBeVisible();
  await page.unrouteAll({ behavior: "ignoreErrors" });
});
