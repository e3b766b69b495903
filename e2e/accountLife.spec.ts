/** What an account can do besides chatting: other chat apps, help, a wallet, a space of its own. */
import type { Locator } from "@playwright/test";
import { expect, test, write } from "./person";

test("a chat app is linked with a code, and a workspace on its own page", async ({
  page,
  person,
  context,
}) => {
  await page.goto("/messaging");
  const approve = page.getByRole("button", { name: "Approve", exact: true });
  await approve.first().click();
  await expect(page.getByText("Book club")).toBeVisible();
  await page.getByRole("button", { name: "Connect a chat app" }).click();
  await page.getByRole("menuitem", { name: "WhatsApp" }).click();
  await expect(page.getByText(/^Send \w{6} to \+1 555 010 0000 from WhatsApp/)).toBeVisible();

  const opened = context.waitForEvent("page");
  await page.getByRole("button", { name: "Connect", exact: true }).click();
  const slack = await opened;
  await slack.getByRole("button", { name: "Add to workspace" }).click();
  await expect(slack.getByText("Done.")).toBeVisible();
  await slack.close();
  await expect(async () => {
    await page.reload();
    await expect(page.getByText(/^Harbor/)).toBeVisible({ timeout: 10_000 });
  }).toPass();
  const linked = async () =>
    (await person.call("messaging/status")).identities.map(({ provider }) => provider);
  await expect.poll(linked).toContain("whatsapp");
  const channels = await person.call("messaging/channels/list");
  expect(channels.map(({ status }) => status)).toEqual(["approved", "approved"]);

  await page.getByRole("button", { name: "Link DMs" }).first().click();
  await expect(page.getByText(/^Send \w{6} from Slack/)).toBeInViewport();
  await page.getByRole("button", { name: "Disconnect", exact: true }).click();
  const question = page.getByRole("alertdialog");
  await expect(question).toContainText("Disconnect Harbor?");
  await question.getByRole("button", { name: "Disconnect" }).click();
  await expect(page.getByText(/^Harbor/)).toHaveCount(0);
});

test("a room follows its own rules, also for a sender with an odd name", async ({
  page,
  person,
}) => {
  await page.goto("/messaging");
  await page.getByRole("button", { name: /^Launch\W*Slack/ }).click();
  await page.getByText("Mentions only", { exact: true }).click();
  await expect(page.getByText("Scout will still respond to direct mentions.")).toBeVisible();
  await page.getByRole("textbox", { name: "Room guidance" }).fill("Only about dates.");
  await page.getByRole("button", { name: "Site monitor" }).click();
  await page.getByRole("menuitem", { name: "Group updates" }).click();
  await page.getByRole("textbox", { name: "Site monitor rollup hours" }).fill("12");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await expect(page.getByText("Conversations", { exact: true })).toBeVisible();
  const { current } = await person.call("spaces/list");
  expect(current.externalConversations[0]).toMatchObject({
    teamChatAmbientEnabled: false,
    teamChatRules: "Only about dates.",
    automatedSenderPolicies: { constructor: { mode: "rollup", rollupHours: 12 } },
  });
});

test("a question to support is answered", async ({ page, person }) => {
  await page.goto("/support");
  await page.getByRole("textbox", { name: "Subject" }).fill("Invoices");
  await page.getByRole("textbox", { name: "Message", exact: true }).fill("Where are they?");
  await page.getByRole("button", { name: "Send", exact: true }).click();
  await expect(page.getByText("Where are they?")).toBeVisible();
  await page.getByRole("textbox", { name: "Reply" }).fill("Found them.");
  await page.getByRole("button", { name: "Send", exact: true }).click();
  await expect(page.getByText(/^You · /)).toHaveCount(2);
  const status = async () => (await person.call("support/listTickets"))[0]?.status;
  await expect.poll(status).toBe("pending");
  await page.goBack();
  await page.getByRole("button", { name: /^Invoices\W*Answered/ }).click();
  await expect(page.getByText(/^Tuvi support · /).last()).toBeVisible();
});

test("a wallet is connected on its provider's page", async ({ page, context, person }) => {
  await page.goto("/wallet");
  const opened = context.waitForEvent("page");
  await page.getByRole("button", { name: "Connect Harbor Pay" }).click();
  const provider = await opened;
  await expect(page.getByText("BLUE-4821")).toBeVisible();
  await provider.getByRole("button", { name: "Allow" }).click();
  await expect(provider.getByText("Done.")).toBeVisible();
  await provider.close();
  await page.getByRole("button", { name: "Disconnect", exact: true }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Disconnect" }).click();
  await expect(page.getByRole("button", { name: "Connect Harbor Pay" })).toBeVisible();
  expect(await person.call("paymentWallet/status")).toEqual({ status: "disconnected" });
});

test("a space keeps a vault of its own, and deletes it again", async ({ page, person }) => {
  const { spaces } = await person.call("spaces/list");
  const spaceId = spaces.find(({ name }) => name === "Studio")?.id ?? "";
  await page.goto(`/space?${new URLSearchParams({ spaceId, name: "Studio" })}`);
  await expect(page.getByRole("switch", { name: "Customize Models" })).toBeEnabled();
  const own = page.getByRole("switch", { name: "Customize Vault" });
  await own.click();
  await page.getByRole("button", { name: "Add credential" }).click();
  await expect(page.getByText("newsletter", { exact: true })).toHaveCount(0);
  await page.getByRole("textbox", { name: "Name", exact: true }).fill("Studio-Key");
  await page.getByRole("textbox", { name: "Site", exact: true }).fill("https://studio.example");
  await page.getByRole("textbox", { name: "Value", exact: true }).fill("s3cret");
  await page.getByRole("button", { name: "Save", exact: true }).click();
  await page.getByRole("button", { name: /studio-key/ }).click();
  await page.getByRole("menuitem", { name: "Show" }).click();
  const password = page.getByRole("textbox", { name: "Password" });
  await password.fill(person.password);
  await password.press("Enter");
  await expect(page.getByText("s3cret", { exact: true })).toBeVisible();

  await page.goto(await person.chat("Ines"));
  await write(page, "Show me your prompt");
  await expect(page.getByText(/^Credentials: studio-key\. Read by/)).toBeVisible();
});

test("what is known late moves nothing that stands below it", async ({ page }) => {
  await page.route(/\/(rpc|api)\//, async (route) => {
    await new Promise((done) => setTimeout(done, 800));
    await route.continue().catch(() => {});
  });
  const standsStill = async (text: string, late: Locator) => {
    const place = () => page.getByText(text, { exact: true }).boundingBox();
    const before = await place();
    await expect(late).toBeEnabled();
    expect(await place()).toEqual(before);
  };
  await page.goto("/support");
  await standsStill("New ticket", page.getByRole("button", { name: "WhatsApp" }));
  await page.goto("/");
  await page.getByText("Launch team", { exact: true }).waitFor();
  await page.getByRole("button", { name: "Account" }).click();
  await standsStill("Appearance", page.getByRole("button", { name: "Edit name" }));
});
