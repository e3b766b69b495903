/**
 * Somebody who uses the app. Each test has a person of its own, so that none sees what another has
 * done. Tests that run side by side have servers of their own, too, and none waits for another.
 */
import { test as base, expect, type Locator, type Page } from "@playwright/test";
import { type Person, signUpPerson } from "../server/dev/signUpPerson";
import { startServer, type TestServer } from "../server/dev/startServer";
import { startNetwork } from "./network";

interface Options {
  person: Person;
  /** A way to the server that can be cut. */
  network: Awaited<ReturnType<typeof startNetwork>>;
  /** Off for whoever comes to a device for the first time. */
  signedIn: boolean;
  language: string;
}

interface Surroundings {
  server: TestServer;
  /** Sets the server up as somebody else would run it. */
  serverSettings: Record<string, string>;
}

/** Pages and further contexts open as a device on which the person has signed in. */
export const test = base.extend<Options, Surroundings>({
  serverSettings: [{}, { option: true, scope: "worker" }],
  server: [
    async ({ serverSettings, launchOptions }, use) => {
      const server = await startServer({
        BOT_PACE_MS: "5",
        CHROMIUM: launchOptions.executablePath,
        ...serverSettings,
      });
      await use(server);
      server.stop();
    },
    { scope: "worker" },
  ],
  baseURL: ({ server }, use) => use(server.url),
  signedIn: [true, { option: true }],
  language: ["en", { option: true }],
  person: async ({ baseURL }, use) => use(await signUpPerson(baseURL ?? "")),
  network: async ({ baseURL }, use) => {
    const network = await startNetwork(baseURL ?? "");
    await use(network);
    network.stop();
  },
  storageState: async ({ baseURL, person, signedIn, language }, use) => {
    const stored = {
      "tuvi.uiLocale": language,
      "tuvi.responseStreaming": "on",
      ...(signedIn && { "tuvi.session_token": person.token }),
    };
    const localStorage = Object.entries(stored).map(([name, value]) => ({ name, value }));
    await use({ cookies: [], origins: [{ origin: baseURL ?? "", localStorage }] });
  },
  page: async ({ page }, use) => {
    await use(page);
    // An answer that is still on its way through a test's hands would fail the whole run.
    await page.unrouteAll({ behavior: "ignoreErrors" });
  },
});

export { expect };

/** The bot in whose chat an address leads. */
export const botOf = (chat: string) => new URLSearchParams(chat.split("?")[1]).get("botId") ?? "";

export async function write(page: Page, text: string) {
  await page.getByRole("textbox", { name: /^Message / }).fill(text);
  await page.getByRole("button", { name: "Send", exact: true }).click();
}

/** Rows that are known late push on those below, and a browser gives a press to what stands there last. */
export const openSettled = (page: Page, address: string) =>
  page.goto(address, { waitUntil: "networkidle" });
export const openAccount = (page: Page) => openSettled(page, "/account");

/** What still moves takes no press, and is pressed again, until it is gone. */
export async function pressAway(button: Locator) {
  await button.waitFor();
  await expect(async () => {
    if (await button.isVisible()) await button.click({ timeout: 2_000 });
    await expect(button).toHaveCount(0, { timeout: 3_000 });
  }).toPass();
}
