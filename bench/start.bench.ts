/** From opening the app to its first screen, against an empty app made with the same tools. */
import type { Page } from "@playwright/test";
import { startServer } from "../server/dev/startServer";
import { exportApp } from "./exportApp";
import { compare, withSlowPhone } from "./slowPhone";

/** Runs of one and the same build lie up to a tenth apart: limits closer to it would say nothing. */
const LIMIT = 2.2;
/** The inbox shows what the device remembers of every chat. */
const INBOX_LIMIT = 2.6;

/** Milliseconds until the page shows a text. */
async function start(page: Page, address: string, text: string): Promise<number> {
  await page.goto(address, { waitUntil: "commit" });
  await page.waitForFunction((text) => document.body?.textContent.includes(text), text, {
    polling: "raf",
  });
  const shownAfter = await page.evaluate(() => performance.now());
  await page.close();
  return shownAfter;
}

void withSlowPhone(async ({ server, openPage }) => {
  const empty = await startServer({ WEB_APP: exportApp("empty") });
  const compareStart = (screen: string, text: string, limit: number) =>
    compare(`Start to ${screen}, to the start of an empty app`, limit, async () => ({
      reference: await start((await openPage()).page, empty.url, "Empty"),
      own: await start((await openPage()).page, server, text),
    }));

  await compareStart("the inbox", "Scout", INBOX_LIMIT);
  const { page } = await openPage();
  await page.goto(server);
  await page.evaluate(() => localStorage.removeItem("tuvi.session_token"));
  await page.close();
  await compareStart("the first screen", "Sign up for Tuvi", LIMIT);
  empty.stop();
});
