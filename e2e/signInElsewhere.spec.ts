/** The ways in without a password: another service, and passkeys. Both demand https. */
import type { Page } from "@playwright/test";
import { signUpPerson } from "../server/dev/signUpPerson";
import { expect, test as inApp } from "./person";

const SERVER = "http://127.0.0.1:3101";
const SECURE_SERVER = "https://localhost:3444";

/** Opens the app where browsers allow passkeys. */
const test = inApp.extend({
  person: async ({ browserName: _ }, use) => use(await signUpPerson(SERVER)),
});
test.use({ baseURL: SECURE_SERVER, ignoreHTTPSErrors: true });

let people = 0;
/** Whoever has such an address finds the demo's chats. */
function newAddress() {
  people += 1;
  return `demo+elsewhere-${Date.now()}-${process.pid}-${people}@tuvi.test`;
}

async function useSecureServer(page: Page) {
  await page.goto("/sign-in");
  await page.getByRole("button", { name: /custom server/i }).click();
  await page.getByRole("textbox", { name: "Server" }).fill(SECURE_SERVER);
  await page.getByRole("button", { name: "Save", exact: true }).click();
}

/** Presses something that leads to the other service, and gives a name there. */
async function signInAs(page: Page, name: string, press: () => Promise<void>) {
  const opened = page.waitForEvent("popup");
  await press();
  const service = await opened;
  await service.getByRole("textbox").fill(name);
  await service.getByRole("button", { name: "Sign in" }).click();
}

async function withPasskeyDevice(page: Page) {
  const browser = await page.context().newCDPSession(page);
  await browser.send("WebAuthn.enable");
  await browser.send("WebAuthn.addVirtualAuthenticator", {
    options: {
      protocol: "ctap2",
      transport: "internal",
      hasResidentKey: true,
      hasUserVerification: true,
      isUserVerified: true,
    },
  });
}

test.describe("without an account", () => {
  test.use({ signedIn: false });

  test("one signs up elsewhere, adds a passkey, signs out and returns with it", async ({
    page,
  }) => {
    await withPasskeyDevice(page);
    await useSecureServer(page);
    const elsewhere = page.getByRole("button", { name: "Continue with Acme" });
    await signInAs(page, newAddress(), () => elsewhere.click());
    await page.getByRole("button", { name: "Add passkey", exact: true }).click();

    await page.goto("/account");
    const passkeys = page.getByLabel("Passkeys", { exact: true });
    await expect(passkeys.getByRole("button", { name: /^Passkey/ })).toBeVisible();
    await page.getByRole("button", { name: "Sign out", exact: true }).click();
    await expect(page.getByRole("heading", { name: "Sign in to Tuvi" })).toBeVisible();

    await page.getByRole("button", { name: "Sign in with passkey" }).click();
    await expect(page.getByRole("button", { name: /^Scout/ })).toBeVisible();
  });
});
