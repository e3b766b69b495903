// What this machine has for tests, and for the computers of bots.
import { existsSync, readFileSync } from "node:fs";
import { availableParallelism, platform, totalmem } from "node:os";
import { registry } from "playwright-core/lib/coreBundle";

/** Where `npx playwright install chromium` puts things. */
const downloaded = (name) => registry.registry.findExecutable(name).executablePath() ?? "";

const BROWSERS = [
  downloaded("chromium"),
  "/usr/bin/chromium",
  "/usr/bin/google-chrome",
  "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
];

/** A browser that somebody has named is the right one. */
export const isBrowserNamed = Boolean(process.env.CHROMIUM);

/** Whatever starts a browser reads in CHROMIUM which one. */
export function findBrowser() {
  process.env.CHROMIUM = BROWSERS.find((path) => existsSync(path)) ?? "/usr/bin/chromium";
}
if (!isBrowserNamed) findBrowser();

/** Many a browser has a twin that opens no windows, and works half as much. */
export function headlessTwin() {
  const browser = process.env.CHROMIUM;
  const isDownloaded = browser === downloaded("chromium");
  const twin = isDownloaded ? downloaded("chromium-headless-shell") : `${browser}-headless-shell`;
  return existsSync(twin) ? twin : undefined;
}

/** What a container may use of the processors that it sees: so many microseconds in so many. */
function shareOfContainer() {
  const read = (name) => {
    const file = `/sys/fs/cgroup/${name}`;
    return existsSync(file) ? readFileSync(file, "utf8").trim() : "";
  };
  const older = () => `${read("cpu/cpu.cfs_quota_us")} ${read("cpu/cpu.cfs_period_us")}`;
  const [used = 0, of = 1] = (read("cpu.max") || older()).split(" ").map(Number);
  return used > 0 ? Math.ceil(used / of) : Number.POSITIVE_INFINITY;
}

export const processors = Math.min(availableParallelism(), shareOfContainer());

/** In GB. A Mac calls free only what nobody has used yet. */
export const freeMemory =
  (platform() === "darwin" ? totalmem() / 2 : process.availableMemory()) / 1e9;
