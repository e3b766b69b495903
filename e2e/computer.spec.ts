/** A bot's computer: watched, taken over, given back, and brought back when something breaks. */
import type { Page } from "@playwright/test";
import type { Person } from "../server/dev/signUpPerson";
import { expect, pressAway, test, write } from "./person";

const password = "tuvi-demo-1";

const screenOf = (page: Page) => page.frameLocator("iframe").locator("img");

/** The page with the screen may make way for another one while it is looked at. */
const expectPicture = (page: Page) =>
  expect
    .poll(() =>
      screenOf(page)
        .evaluate((image) => (image as HTMLImageElement).naturalWidth)
        .catch(() => 0),
    )
    .toBeGreaterThan(0);

async function botOf(person: Person, name: string) {
  const bot = (await person.call("bots/list")).find((each) => each.name === name);
  return { botId: bot?.id ?? "", name };
}

/** The large window repeats what stands on the page below it. */
const press = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true }).last().click();

test("a bot that needs a password gets it on its screen, and goes on by itself", async ({
  page,
  person,
  browser,
}) => {
  const nora = await botOf(person, "Nora");
  await page.goto(await person.chat("Nora"));
  await write(page, "Use your computer");
  await press(page, "Open computer");
  await expectPicture(page);
  const other = await (await browser.newContext()).newPage();
  await other.goto(`/computer?${new URLSearchParams(nora)}`);

  await press(page, "Take control");
  await expectPicture(page);
  await press(page, "Show keyboard");
  await page.keyboard.type(password.slice(0, 6));
  await press(page, "Hide keyboard");
  await screenOf(page).press(password.charAt(6));
  await page.keyboard.type(password.slice(7));
  await expect(other.getByText("You have control")).toBeVisible();
  await expectPicture(other);
  await page.keyboard.press("Enter");
  await press(page, "I’m done");

  await expect(page.getByRole("button", { name: "Close computer" })).toHaveCount(0);
  await expect(other.getByText("You have control")).toHaveCount(0);
  await page.goBack();
  await expect(page.getByText(/^Thank you\. The page says: “Two new messages”/)).toBeVisible();
});

test("a screen whose line was cut comes back by itself, and at once again when asked to", async ({
  page,
  person,
}) => {
  // The two cuts lie within half a minute, however long the test takes.
  await page.clock.setFixedTime(new Date());
  const scout = await botOf(person, "Scout");
  const say = (text: string) => person.call("threads/send", { botId: scout.botId, text });
  const markFrame = () => page.locator("iframe").evaluate((frame) => frame.setAttribute("old", ""));
  await page.goto(`/computer?${new URLSearchParams(scout)}`);
  await press(page, "Take control");
  await expectPicture(page);

  await markFrame();
  await say("blackout");
  await expect(page.locator("iframe:not([old])")).toBeVisible();
  await expectPicture(page);

  await say("blackout");
  await expect(page.getByText("The screen connection closed.").last()).toBeVisible();
  const { url } = await person.call("computer/screenUrl", { botId: scout.botId });
  await expect.poll(async () => (await page.request.get(url ?? "")).status()).toBe(200);
  await press(page, "Retry screen");
  await expectPicture(page);
});

test("a computer that won't start or update is started again and recovered", async ({
  page,
  person,
}) => {
  const milo = await botOf(person, "Milo");
  await person.call("threads/send", { botId: milo.botId, text: "broken" });
  await page.goto(`/computer?${new URLSearchParams(milo)}`);
  await press(page, "Take control");
  await expect(page.getByText("The disk could not be read.")).toBeVisible();
  await pressAway(page.getByRole("button", { name: "Try again" }));
  await expectPicture(page);

  await press(page, "More computer actions");
  await page.getByRole("menuitem", { name: "Update computer" }).click();
  await expect(page.getByText("Saving your workspace").last()).toBeVisible();
  await expect(page.getByText("Update failed").last()).toBeVisible();
  await press(page, "Recover computer");
  await expect(page.getByText("Recovering Team Computer").last()).toBeVisible();
  await press(page, "Continue in Background");
  await expect(page.getByText("Recovering Team Computer")).toHaveCount(0);
  await expectPicture(page);
  expect(await person.call("computer/status", { botId: milo.botId })).toMatchObject({
    state: "running",
  });
});

test("only who holds the computer may type there, and only as long", async ({
  person,
  request,
}) => {
  const { botId } = await botOf(person, "Nora");
  await person.call("computer/boot", { botId });
  const address = async () => (await person.call("computer/screenUrl", { botId })).url ?? "";
  const type = async (url: string) => {
    const data = { hands: [{ type: "text", text: "a" }] };
    return (await request.post(new URL("hands", url).href, { data })).status();
  };
  const watching = await address();
  expect(await type(watching)).toBe(403);
  await person.call("computer/takeover", { botId });
  const holding = await address();
  expect([await type(holding), await type(watching)]).toEqual([204, 403]);
  expect(await type(watching.replace("/view/", "/control/"))).toBe(403);
  await person.call("computer/release", { botId });
  expect(await type(holding)).toBe(403);
});

test("a computer that another bot uses is looked at in peace", async ({ page, person }) => {
  await page.goto(await person.chat("Nora"));
  await write(page, "Use your computer");
  await expect(page.getByRole("button", { name: "Open computer" })).toBeVisible();
  const asked: string[] = [];
  page.on("request", (request) => asked.push(request.url().split("/rpc/computer/")[1] ?? ""));
  await page.goto(`/computer?${new URLSearchParams(await botOf(person, "Scout"))}`);
  await expect(page.getByText("Nora is using it")).toBeVisible();
  await expect.poll(() => asked.filter((each) => each === "status").length).toBeGreaterThan(3);
  expect(asked.filter((each) => each === "boot")).toHaveLength(1);
  await expect(page.getByText("The computer is busy", { exact: false })).toHaveCount(0);
});

test("an interrupted update can be put away, and not recovered", async ({ page, person }) => {
  const { botId, name } = await botOf(person, "Milo");
  const update = { id: "update", botId, name, mode: "team", action: "update", stage: "saving" };
  await page.route("**/rpc/computer/updates", (route) =>
    route.fulfill({ json: { json: [{ ...update, status: "interrupted" }] } }),
  );
  await page.goto("/account");
  await page.getByRole("button", { name: /^Update failed/ }).click();
  const reason = page.getByText(/^Recovery is unavailable/);
  await expect(reason).toBeVisible();
  await expect(page.getByRole("button", { name: "Recover computer" })).toHaveCount(0);
  await press(page, "Dismiss");
  await expect(reason).toHaveCount(0);
  await expect(page.getByRole("button", { name: /^Update failed/ })).toHaveCount(0);
});
