import { defineConfig } from "@playwright/test";

/** The server under test has a port of its own, so the tests pass while `npm start` runs. */
const baseURL = "http://127.0.0.1:3101";

/** The bundle for Android, which plays without a browser. */
const ANDROID = "e2e/phone/*.spec.ts";

export default defineConfig({
  testDir: "e2e",
  fullyParallel: true,
  // They mostly wait for what people would see.
  workers: "100%",
  // Far more than anything takes, so that a busy machine fails nothing.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  // One bad moment of a busy machine fails no run. The report names what needed another try.
  retries: 2,
  reporter: [["list"], ["json", { outputFile: "test-results/report.json" }]],
  use: {
    baseURL,
    launchOptions: { executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium" },
  },
  projects: [
    {
      name: "phone",
      testIgnore: ["splitView.spec.ts", ANDROID],
      use: { viewport: { width: 412, height: 915 }, hasTouch: true, isMobile: true },
    },
    {
      name: "tablet",
      // A chat is the same beside the inbox, whose rows repeat its texts.
      testIgnore: ["chat.spec.ts", "history.spec.ts", ANDROID],
      use: { viewport: { width: 1280, height: 800 }, hasTouch: true },
    },
    { name: "android", testMatch: ANDROID },
  ],
  webServer: {
    command: "node --import tsx server/main.ts",
    url: baseURL,
    timeout: 180_000,
    env: { PORT: "3101", BOT_PACE_MS: "5" },
  },
});
