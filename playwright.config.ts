import { defineConfig } from "@playwright/test";

/** The server under test has a port of its own, so the tests pass while `npm start` runs. */
const baseURL = "http://127.0.0.1:3101";

export default defineConfig({
  testDir: "e2e",
  reporter: [["list"], ["json", { outputFile: "test-results/report.json" }]],
  use: {
    baseURL,
    launchOptions: { executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium" },
  },
  projects: [
    {
      name: "phone",
      use: { viewport: { width: 412, height: 915 }, hasTouch: true, isMobile: true },
    },
    { name: "tablet", use: { viewport: { width: 1280, height: 800 }, hasTouch: true } },
  ],
  webServer: {
    command: "node --import tsx server/main.ts",
    url: baseURL,
    env: { PORT: "3101" },
  },
});
