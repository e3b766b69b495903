import { existsSync } from "node:fs";
import { defineConfig } from "@playwright/test";
import "./scripts/chromium.mjs";

const browser = process.env.CHROMIUM;
/** Debian's twin of it, which opens no windows and works half as much. */
const shell = `${browser}-headless-shell`;

/** The bundle for Android, which plays without a browser. */
const ANDROID = "e2e/phone/*.spec.ts";

export default defineConfig({
  testDir: "e2e",
  fullyParallel: true,
  // They mostly wait for what people would see.
  workers: "150%",
  // Far more than anything takes, so that a busy machine fails nothing.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  // One bad moment of a busy machine fails no run. The report names what needed another try.
  retries: 2,
  reporter: [["list"], ["json", { outputFile: "test-results/e2e.json" }]],
  // It is emptied at each start.
  outputDir: "test-results/e2e",
  use: {
    launchOptions: { executablePath: existsSync(shell) ? shell : browser },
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
});
