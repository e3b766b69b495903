/** The first minutes with the app, and its first screen on every other day. */
import { expect, test, write } from "./person";

test.describe("on a new device", () => {
  test.use({ signedIn: false });

  test("one signs in, finds the inbox, and has the first answer", async ({ page, person }) => {
    await page.goto("/");
    await page.getByRole("button", { name: "Sign in" }).click();
    await page.getByRole("textbox", { name: "Email" }).fill(person.email);
    await page.getByRole("textbox", { name: "Password" }).fill("not this one");
    await page.getByRole("button", { name: "Sign in" }).click();
    await expect(page.getByRole("alert")).toBeVisible();
    await page.getByRole("textbox", { name: "Password" }).fill(person.password);
    await expect(page.getByRole("alert")).toHaveCount(0);
    await page.getByRole("button", { name: "Sign in" }).click();

    await page.getByRole("button", { name: /^Scout, unread/ }).click();
    await write(page, "What is next?");
    await expect(page.getByText(/^(Good question|Done|That works)\./).last()).toBeInViewport();
  });

  test("a mailed code takes the place of the password", async ({ page, person, server }) => {
    await page.goto("/sign-in?mode=in");
    await page.getByRole("textbox", { name: "Email" }).fill(person.email);
    await page.getByRole("button", { name: "Continue" }).click();
    const code = page.getByRole("textbox", { name: "Code" });
    await expect(code).toBeFocused();
    await code.fill(await server.codeFor(person.email));
    await expect(page.getByRole("button", { name: /^Scout/ })).toBeVisible();
  });

  test("a refusal that comes late is told in its own form alone", async ({ page, person }) => {
    let refuse = () => {};
    await page.route("**/sign-in/email", async (route) => {
      await new Promise<void>((resolve) => {
        refuse = resolve;
      });
      await route.continue();
    });
    await page.goto("/sign-in?mode=in");
    await page.getByRole("textbox", { name: "Email" }).fill(person.email);
    await page.getByRole("textbox", { name: "Password" }).fill("not this one");
    await page.getByRole("button", { name: "Sign in" }).click();
    await page.getByRole("link", { name: "Forgot password?" }).click();
    refuse();
    await expect(page.getByRole("button", { name: "Send reset link" })).toBeEnabled();
    await expect(page.getByRole("alert")).toHaveCount(0);
  });

  test("where another service is the one way in, the terms stand above its button", async ({
    page,
  }) => {
    const json = {
      passwordAuth: false,
      passwordReset: false,
      resetUrl: null,
      sso: { name: "Acme", availability: "available" },
    };
    await page.route("**/api/auth/capabilities", (route) => route.fulfill({ json }));
    await page.goto("/sign-in");
    const terms = await page.getByRole("link", { name: "Terms of use" }).boundingBox();
    const way = await page.getByRole("button", { name: "Continue with Acme" }).boundingBox();
    expect(terms?.y).toBeLessThan(way?.y ?? 0);
  });

  test("another server has to answer before it is used", async ({ page, person, baseURL }) => {
    await page.goto("/sign-in?mode=in");
    await page.getByRole("button", { name: "Use a custom server" }).click();
    const address = page.getByRole("textbox", { name: "Server" });
    await address.fill("localhost:1");
    await page.getByRole("button", { name: "Save" }).click();
    await expect(page.getByRole("alert")).toHaveText("Could not reach that server");
    await address.fill(baseURL?.replace("127.0.0.1", "localhost") ?? "");
    await page.getByRole("button", { name: "Save" }).click();

    await expect(page.getByRole("button", { name: /^Custom server localhost/ })).toBeVisible();
    await page.getByRole("textbox", { name: "Email" }).fill(person.email);
    await page.getByRole("textbox", { name: "Password" }).fill(person.password);
    await page.getByRole("textbox", { name: "Password" }).press("Enter");
    await expect(page.getByRole("button", { name: /^Scout/ })).toBeVisible();
  });
});

test.describe("on a small phone, in the language of the first start", () => {
  test.use({ signedIn: false, language: "pt-BR", viewport: { width: 360, height: 640 } });

  test("nothing hides the main button", async ({ page }) => {
    await page.goto("/");
    const button = page.getByRole("button", { name: "Continuar", exact: true });
    await expect(button).toBeInViewport({ ratio: 1 });
  });
});

test.describe("in German", () => {
  test.use({ language: "de" });

  test("inbox, chat and composer speak German", async ({ page }) => {
    await page.goto("/");
    await page.getByRole("button", { name: /^Scout, ungelesen/ }).click();
    await expect(page.getByRole("textbox", { name: "Nachricht an Scout" })).toBeVisible();
  });
});

test("a setting that can't be read keeps nobody from the inbox", async ({ page }) => {
  await page.addInitScript(() => {
    const read = Storage.prototype.getItem;
    Storage.prototype.getItem = function (key) {
      if (key === "tuvi.uiAppearance") throw new Error("The storage is locked");
      return read.call(this, key);
    };
  });
  await page.goto("/");
  await expect(page.getByRole("button", { name: /^Scout/ })).toBeVisible();
});

test("a notification's link opens its chat in its space, with the inbox behind it", async ({
  page,
  person,
}) => {
  await page.goto(await person.chat("Ines"));
  await expect(page.getByRole("textbox", { name: "Message Ines" })).toBeVisible();
  await expect(page.getByText("The new palette is in the folder.").last()).toBeVisible();
  const back = page.getByRole("link", { name: /back/ });
  if (await back.isVisible()) await back.click();
  await expect(page.getByRole("button", { name: /^Scout/ })).toBeVisible();
});
