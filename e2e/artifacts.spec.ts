/** The files that bots make: found among many, looked at, handed on, deleted. */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { hostilePage } from "../server/demo/artifacts";
import { expect, test } from "./person";

test("one file among many is found, shown in its versions, shared and deleted", async ({
  page,
  person,
}) => {
  await page.goto("/artifacts");
  const search = page.getByRole("textbox", { name: "Search artifacts…" });
  await search.fill("budget 49");
  await page.getByRole("button", { name: /^Budget 49/ }).click();
  await page.getByRole("button", { name: /^v3 / }).click();
  await page.getByRole("button", { name: /^v2 / }).click();
  await expect(page.getByRole("button", { name: /^v2 / })).toBeVisible();

  const shared = page.waitForEvent("download");
  await page.getByRole("button", { name: "Share", exact: true }).click();
  expect((await shared).suggestedFilename()).toBe("Budget_49.draw");
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await expect(page.getByText(/^This deletes all 3 versions/)).toBeVisible();
  await page.getByRole("button", { name: "Delete", exact: true }).last().click();

  await expect(search).toBeVisible();
  await search.fill("budget 49");
  await expect(page.getByText("No matching artifacts")).toBeVisible();
  const { items } = await person.call("artifacts/listSpace", { limit: 60 });
  expect(items.filter(({ name }) => name.startsWith("Budget 49"))).toEqual([]);
});

test("a page that fails is not asked for over and over", async ({ page }) => {
  let asked = 0;
  await page.route("**/rpc/artifacts/listSpace", async (route) => {
    if (!route.request().postDataJSON().json.cursor) return route.continue();
    asked += 1;
    await route.abort();
  });
  await page.goto("/artifacts");
  const last = page.getByRole("button", { name: /^Budget 21/ });
  await expect(async () => {
    await page
      .getByRole("button", { name: /^(Let me|Guest|Menu|Press|Tour|Budget)/ })
      .last()
      .hover();
    await page.mouse.wheel(0, 3000);
    expect(asked).toBeGreaterThan(0);
  }).toPass();
  await expect(last).toBeVisible();
  expect(asked).toBeLessThan(8);
});

test("a long list stands where it stood before a file was opened", async ({ page }) => {
  await page.goto("/artifacts");
  const file = page.getByRole("button", { name: /^Budget 63/ });
  await expect(async () => {
    await page
      .getByRole("button", { name: /^(Let me|Guest|Menu|Press|Tour)/ })
      .last()
      .hover();
    await page.mouse.wheel(0, 3000);
    await expect(file).toBeInViewport({ timeout: 500 });
  }).toPass();
  await file.click();
  await expect(page.getByRole("button", { name: "Share", exact: true })).toBeVisible();
  const readAgain = page.waitForResponse(
    (reply) =>
      reply.url().endsWith("/artifacts/listSpace") &&
      reply.request().postDataJSON().json.cursor === "60",
  );
  await page.goBack();
  await readAgain;
  await expect(file).toBeInViewport();
});

test("a hostile page shows, and reaches nobody", async ({ page, person }) => {
  const reached: (string | undefined)[] = [];
  const outside = createServer((request, response) => {
    reached.push(request.url);
    response.end();
  });
  await new Promise<void>((ready) => outside.listen(0, "127.0.0.1", ready));
  const address = `http://127.0.0.1:${(outside.address() as AddressInfo).port}`;
  const [bot] = await person.call("bots/list");
  const contentBase64 = Buffer.from(hostilePage(address)).toString("base64");
  const file = { botId: bot?.id ?? "", name: "Harmless.html", mimeType: "text/html" };
  await person.call("artifacts/create", { ...file, contentBase64 });

  await page.goto("/artifacts");
  const left = page.waitForEvent("framenavigated", (frame) => /^chrome-error:/.test(frame.url()));
  await page.getByRole("button", { name: /^Harmless/ }).click();
  const shown = page.frameLocator("iframe").frameLocator("iframe");
  await expect(shown.getByRole("heading", { name: "Let me out" })).toBeVisible();
  await left;
  await expect(shown.getByRole("heading", { name: "Let me out" })).toBeVisible();
  await page.goBack();
  await expect(page.getByRole("textbox", { name: "Search artifacts…" })).toBeVisible();
  expect(reached).toEqual([]);
  outside.close();
});
