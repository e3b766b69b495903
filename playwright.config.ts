import { defineConfig } from "@playwright/test";
import { freeMemory, headlessTwin, processors } from "./scripts/machine.mjs";

const twin = headlessTwin();
/** Tests mostly wait for what people would see. */
const BUSY_WORKERS = processors * (twin ? 1.5 : 0.75);
/** Of memory, for a browser and a server. */
const GB_A_WORKER = 0.6;

/** The bundle for Android, which plays without a browser. */
const ANDROID = "e2e/phone/*.spec.ts";

export default defineConfig({
  testDir: "e2e",
  fullyParallel: true,
  workers: Math.ceil(Math.min(BUSY_WORKERS, freeMemory / GB_A_WORKER)),
  // Far more than anything takes, so that a busy machine fails nothing.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  // One bad moment of a busy machine fails no run. The report names what needed another try.
  retries: 2,
  reporter: [["list"], ["json", { outputFile: "test-results/e2e.json" }]],
  // It is emptied at each start.
  outputDir: "test-results/e2e",
  use: {
    launchOptions: { executablePath: twin ?? process.env.CHROMIUM },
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
