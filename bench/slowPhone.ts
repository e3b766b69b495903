/**
 * The exported app in a browser, on a processor that is slowed down four times. What a bench measures
 * it compares with something else from the same run, so the speed of the machine does not count.
 */
import { type BrowserContext, type CDPSession, chromium, type Page } from "@playwright/test";
import { type Person, signUpPerson } from "../server/dev/signUpPerson";
import { startServer } from "../server/dev/startServer";

const SLOW_DOWN = 4;
/** The density of the screen. A browser draws letters on a coarse one in another and slower way. */
export const DENSITY = 2;

export interface SlowPhone {
  server: string;
  person: Person;
  context: BrowserContext;
  /** Each page starts with what the ones before it have stored on the device. */
  openPage(): Promise<{ page: Page; devtools: CDPSession }>;
  setSlow(devtools: CDPSession, isSlow: boolean): Promise<unknown>;
}

export async function withSlowPhone(
  measure: (phone: SlowPhone) => Promise<void>,
  env?: Record<string, string>,
): Promise<void> {
  const server = await startServer(env);
  const browser = await chromium.launch({
    executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium",
  });
  try {
    const person = await signUpPerson(server.url);
    const stored = {
      "tuvi.api_base": server.url,
      "tuvi.session_token": person.token,
      "tuvi.uiLocale": "en",
      "tuvi.responseStreaming": "on",
    };
    const localStorage = Object.entries(stored).map(([name, value]) => ({ name, value }));
    const context = await browser.newContext({
      baseURL: server.url,
      viewport: { width: 412, height: 915 },
      deviceScaleFactor: DENSITY,
      isMobile: true,
      hasTouch: true,
      storageState: { cookies: [], origins: [{ origin: server.url, localStorage }] },
    });
    // Functions that run in the page come from a compiler that marks their names with this.
    await context.addInitScript("globalThis.__name = (value) => value");
    const setSlow = (devtools: CDPSession, isSlow: boolean) =>
      devtools.send("Emulation.setCPUThrottlingRate", { rate: isSlow ? SLOW_DOWN : 1 });
    const openPage = async () => {
      const page = await context.newPage();
      const devtools = await context.newCDPSession(page);
      await setSlow(devtools, true);
      return { page, devtools };
    };
    await measure({ server: server.url, person, context, openPage, setSlow });
  } finally {
    await browser.close();
    server.stop();
  }
}

/** `limit` is how many times its reference the measured thing may take. */
export function report(name: string, ratio: number, limit: number) {
  console.log(`${name}: ×${ratio.toFixed(2)}, limit ×${limit}`);
  if (!(ratio <= limit)) process.exitCode = 1;
}

const FEWEST_ROUNDS = 5;
const MOST_ROUNDS = 25;

/**
 * Measures both by turns and takes the best of each, because whatever else the machine does only
 * makes them slower. Goes on for a while where the limit is not kept.
 */
export async function compare(
  name: string,
  limit: number,
  measure: () => Promise<{ own: number; reference: number }>,
) {
  let [own, reference] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 1; round <= MOST_ROUNDS; round += 1) {
    const measured = await measure();
    own = Math.min(own, measured.own);
    reference = Math.min(reference, measured.reference);
    if (round >= FEWEST_ROUNDS && own <= limit * reference) break;
  }
  report(name, own / reference, limit);
}
