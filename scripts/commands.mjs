// What each command does, once the packages are there.
import { spawnSync } from "node:child_process";
import { readdirSync } from "node:fs";
import { platform } from "node:os";
import {
  check,
  leaveOut,
  run,
  tellTotal,
  testsOfJest,
  testsOfPlaywright,
  testsOfStories,
} from "./checks.mjs";
import { findBrowser, headlessTwin, isBrowserNamed, processors } from "./machine.mjs";

/** Tests know nothing of the settings with which somebody builds their own app. */
const exportForTests = `EXPO_NO_DOTENV=1 EXPO_PUBLIC_KIDS=1 expo export --max-workers ${processors}`;
/** The exported app asks the server that serves it, whatever its port. */
const webExport = `${exportForTests} --platform web`;
/** The same code as a phone gets, but before it becomes bytecode: `e2e/phone/` runs it in Node. */
const phoneExport = `${exportForTests} --platform android --no-bytecode --no-minify --output-dir e2e/phone/dist`;
const system = platform() === "darwin" ? "osx" : "linux64";
const toBytecode = `node_modules/hermes-compiler/hermesc/${system}-bin/hermesc -emit-binary -O -w -out test-results/app.hbc e2e/phone/dist/_expo/static/js/android/*.js`;

const works = (command, ...args) => spawnSync(command, args).status === 0;

/** Root on Debian gets the one that works least. For all others any counts that starts. */
async function hasBrowser() {
  const isMissing = !isBrowserNamed && !headlessTwin();
  if (isMissing && process.getuid?.() === 0 && works("apt-get", "--version")) {
    const packages = "chromium chromium-headless-shell fonts-liberation fonts-noto-color-emoji";
    await run(`apt-get update && apt-get install -y --no-install-recommends ${packages}`);
    findBrowser();
  }
  const browser = process.env.CHROMIUM;
  if (works(browser, "--version")) return true;
  const advice = "`npx playwright install chromium` brings one, and CHROMIUM=… names yours";
  leaveOut(`the tests in a browser, since none starts at ${browser}: ${advice}`);
  return false;
}

async function tellStories() {
  if (works("java", "-version")) {
    await check("node scripts/stories.mjs", "test-results/stories.json", testsOfStories);
  } else {
    const advice = "`sudo apt-get install default-jdk-headless` brings it";
    leaveOut(`the stories of modules/, since there is no Java: ${advice}`);
  }
}

function quickChecks() {
  const units = "test-results/units.json";
  return Promise.all([
    check("expo customize tsconfig.json && node node_modules/typescript-native/bin/tsc --noEmit"),
    check("biome check ."),
    check("depcruise src server"),
    check(`jest --maxWorkers=${processors} --json --outputFile=${units}`, units, testsOfJest),
  ]);
}

const exportApp = async () => (await check(webExport)) && (await check(phoneExport));

async function useApp(isBrowserThere, picked = []) {
  // The folder of this clone may hold such a word, too.
  const files = picked.map((word) => JSON.stringify(`/e2e/.*${word}`));
  const withoutBrowser = ["--project=android", "--grep-invert=@browser", "--pass-with-no-tests"];
  const words = [...files, ...(isBrowserThere ? [] : withoutBrowser)].join(" ");
  await check(`playwright test ${words}`, "test-results/e2e.json", testsOfPlaywright);
}

/** First what keeps processors busy, then the tests that mostly wait, and what leaves them room. */
async function testEverything() {
  const browser = hasBrowser();
  const exported = exportApp();
  const others = [quickChecks(), tellStories()];
  const isExported = await exported;
  await others[0];
  if (isExported) others.push(useApp(await browser), check(toBytecode));
  await Promise.all(others);
}

async function bench() {
  if (!(await hasBrowser()) || !(await check(webExport))) return;
  for (const file of readdirSync("bench").filter((name) => name.endsWith(".bench.ts"))) {
    await check(`node --import tsx bench/${file}`);
  }
}

const commands = {
  check: quickChecks,
  /** Words pick the files in `e2e/` whose names hold one of them. Then nothing else is tested. */
  test: async (...picked) => {
    if (picked.length === 0) return testEverything();
    const browser = hasBrowser();
    if (await exportApp()) await useApp(await browser, picked);
  },
  bench,
  android: () => check("expo export --platform android"),
  notices: () => check("node scripts/notices.mjs"),
};

export async function runCommand(name, words) {
  await commands[name](...words);
  tellTotal();
}
