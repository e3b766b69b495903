/** The ways in without a password: another service, and passkeys. Both demand https. */
import { readFile } from "node:fs/promises";
import type { Page } from "@playwright/test";
import { strFromU8, unzipSync } from "fflate";
import { signUpPerson } from "../server/dev/signUpPerson";
import { expect, test as inApp, openAccount } from "./person";

/** Opens the app where browsers allow passkeys. */
const test = inApp.extend({
  person: async ({ server }, use) => use(await signUpPerson(server.url)),
  baseURL: ({ server }, use) => use(server.secureUrl),
});
test.use({ ignoreHTTPSErrors: true });

let people = 0;
/** Whoever has such an address finds the demo's chats. */
function newAddress() {
  people += 1;
  return `demo+elsewhere-${Date.now()}-${process.pid}-${people}@tuvi.test`;
}

async function useSecureServer(page: Page) {
  await page.goto("/sign-in");
  await page.getByRole("button", { name: /custom server/i }).click();
  await page.getByRole("textbox", { name: "Server" }).fill(new URL(page.url()).origin);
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

async function signUpElsewhere(page: Page, address: string) {
  await useSecureServer(page);
  const elsewhere = page.getByRole("button", { name: "Continue with Acme" });
  await signInAs(page, address, () => elsewhere.click());
}

test.describe("without an account", () => {
  test.use({ signedIn: false });

  test("one signs up elsewhere, adds a passkey, signs out and returns with it", async ({
    page,
  }) => {
    await withPasskeyDevice(page);
    await signUpElsewhere(page, newAddress());
    const added = page.waitForResponse(/verify-registration/);
    await page.getByRole("button", { name: "Add passkey", exact: true }).click();
    await added;
    await openAccount(page);
    const passkeys = page.getByLabel("Passkeys", { exact: true });
    await expect(passkeys.getByRole("button", { name: /^Linux/ })).toBeVisible();
    await page.getByRole("button", { name: "Sign out", exact: true }).click();
    await expect(page.getByRole("heading", { name: "Sign in to Tuvi" })).toBeVisible();

    await page.getByRole("button", { name: "Sign in with passkey" }).click();
    await expect(page.getByRole("button", { name: /^Scout/ })).toBeVisible();
  });

  test("without a password, a mailed code opens the way to all data", async ({ page, server }) => {
    const address = newAddress();
    await signUpElsewhere(page, address);
    await page.getByRole("button", { name: "Not now" }).click();
    await openAccount(page);
    await page.getByRole("button", { name: "Export data" }).click();
    await page.getByRole("button", { name: "Email me a code" }).click();
    const code = page.getByRole("textbox", { name: "Code" });
    await code.fill("none");
    await page.getByRole("button", { name: "Continue", exact: true }).click();
    await expect(page.getByRole("alert")).toHaveText("Invalid code");
    await code.fill(` ${await server.codeFor(address)} `);
    const downloading = page.waitForEvent("download");
    await page.getByRole("button", { name: "Continue", exact: true }).click();

    const download = await downloading;
    expect(download.suggestedFilename()).toMatch(/^tuvi-export-.*\.zip$/);
    const archive = unzipSync(await readFile(await download.path()));
    const manifest = JSON.parse(strFromU8(archive["manifest.json"] ?? new Uint8Array()));
    expect(manifest.user.email).toBe(address);
  });

  test("only whoever signs in again as the same person can delete the account", async ({
    page,
  }) => {
    const address = newAddress();
    await signUpElsewhere(page, address);
    await page.getByRole("button", { name: "Not now" }).click();
    await openAccount(page);
    await page.getByRole("button", { name: "Delete account" }).click();
    const again = page.getByRole("button", { name: "Sign in again" });
    const remove = page.getByRole("button", { name: "Delete", exact: true });
    await signInAs(page, newAddress(), () => again.click());
    await expect(page.getByRole("alert")).toHaveText(/^That was another account/);
    await expect(remove).toBeDisabled();

    await page.getByRole("button", { name: "Send deletion code" }).click();
    await page.getByRole("textbox", { name: "Deletion code" }).fill("left there");
    await signInAs(page, address, () => again.click());
    await remove.click();
    await expect(page.getByRole("heading", { name: "Sign up for Tuvi" })).toBeVisible();
  });
});

test("another service is linked, but only under the same address", async ({
  page,
  person,
  server,
}) => {
  await page.addInitScript(
    (address) => localStorage.setItem("tuvi.api_base", address),
    server.secureUrl,
  );
  await openAccount(page);
  const link = page.getByRole("button", { name: "Link SSO" });
  await signInAs(page, newAddress(), () => link.click());
  await expect(page.getByRole("alert")).toHaveText(/^The email addresses differ/);
  await signInAs(page, person.email, () => link.click());
  await expect(page.getByRole("button", { name: "Change password" })).toBeVisible();
  await expect(link).toBeHidden();
});
