// Every `npm run` command. Plain Node: in a fresh clone it runs before any package is installed.
import { spawn, spawnSync } from "node:child_process";
import { once } from "node:events";
import {
  existsSync,
  mkdirSync,
  openSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
} from "node:fs";
import { createServer } from "node:net";
import { relative } from "node:path";
import "./chromium.mjs";

const SERVER_URL = "http://127.0.0.1:3100";
/** The server's two, and that of the app. */
const PORTS = [3100, 3443, 8081];
/** Tests know nothing of the settings with which somebody builds their own app. */
const testEnv = "EXPO_NO_DOTENV=1 EXPO_PUBLIC_KIDS=1";
/** The exported app asks the server that serves it, whatever its port. */
const webExport = `${testEnv} expo export --platform web`;
/** The same code as a phone gets, but before it becomes bytecode: `e2e/phone/` runs it in Node. */
const phoneExport = `${testEnv} expo export --platform android --no-bytecode --no-minify --output-dir e2e/phone/dist`;
const bytecodeExport = `${testEnv} expo export --platform android --output-dir test-results/android`;

const run = (command) => spawnSync(command, { shell: true, stdio: "inherit" }).status === 0;

/** Installs what is missing, or ends here with an advice: nothing after it could work. */
function need(present, install, advice) {
  if (present || run(install)) return;
  if (advice) console.error(`\n${advice}`);
  process.exit(1);
}

function needPackages() {
  const installed = statSync("node_modules/.package-lock.json", { throwIfNoEntry: false });
  need(installed?.mtimeMs >= statSync("package-lock.json").mtimeMs, "npm ci");
}

const apt = "apt-get update && apt-get install -y --no-install-recommends";

function needBrowser() {
  need(
    existsSync(process.env.CHROMIUM),
    `${apt} chromium chromium-headless-shell fonts-liberation fonts-noto-color-emoji`,
    "Tests need Chromium or Chrome. On Debian: sudo apt-get install chromium chromium-headless-shell\n" +
      "If it is there already, say where: CHROMIUM=/path/to/chrome npm test",
  );
}

const isFree = (port) =>
  new Promise((resolve) => {
    const server = createServer()
      .once("error", () => resolve(false))
      .listen(port, () => server.close(() => resolve(true)));
  });

async function start() {
  for (const port of PORTS) {
    if (await isFree(port)) continue;
    console.error(`Port ${port} is taken. Is the app running already?`);
    process.exit(1);
  }
  const env = { ...process.env, EXPO_PUBLIC_SERVER_URL: SERVER_URL, EXPO_PUBLIC_KIDS: "1" };
  const node = (stdin, ...args) =>
    spawn(process.execPath, args, { env, stdio: [stdin, "inherit", "inherit"] });
  const server = node("ignore", "--watch", "--import", "tsx", "server/main.ts");
  const expo = ["node_modules/expo/bin/cli", "start", "--dev-client", "--scheme", "tuvi"];
  const app = node("inherit", ...expo);
  const stop = () => [server, app].map((child) => child.kill());
  app.on("exit", stop);
  process.on("SIGINT", stop).on("SIGTERM", stop);
}

const total = { passed: 0, failed: [], unsteady: [] };

/**
 * A command counts as one check, or as the tests in the report that it writes: `read` gives how many
 * have passed, the names of those that failed, and of those that have passed at another try.
 */
function check(command, report, read) {
  console.log(`\n> ${command}`);
  forget(report);
  const ok = run(command);
  count(ok, command, report, read);
  return ok;
}

function forget(report) {
  mkdirSync("test-results", { recursive: true });
  if (report) rmSync(report, { force: true });
}

function count(ok, command, report, read) {
  const written = report && existsSync(report) && JSON.parse(readFileSync(report, "utf8"));
  const [passed, failed, unsteady = []] = written ? read(written) : [Number(ok), []];
  total.passed += passed;
  total.unsteady.push(...unsteady);
  total.failed.push(...(ok || failed.length > 0 ? failed : [command]));
}

/** For what leaves most of the machine idle. It goes on beside other checks, and is told of at the end. */
function checkBeside(name, command, report, read) {
  forget(report);
  const said = `test-results/${name}.log`;
  const output = openSync(said, "w");
  const ended = once(spawn(command, { shell: true, stdio: ["ignore", output, output] }), "exit");
  return async () => {
    const [status] = await ended;
    console.log(`\n> ${command}\n${readFileSync(said, "utf8")}`);
    count(status === 0, command, report, read);
  };
}

const unitTests = ({ numPassedTests, testResults }) => [
  numPassedTests,
  testResults.flatMap(({ name, status, assertionResults }) => {
    const file = relative(".", name);
    const failed = assertionResults.filter((test) => test.status === "failed");
    if (status === "failed" && failed.length === 0) return [file];
    return failed.map(({ fullName }) => `${file}: ${fullName}`);
  }),
];

/** By their names. */
function testsThatWere(status, { specs = [], suites = [] }) {
  const names = specs.flatMap(({ file, title, tests }) =>
    tests
      .filter((test) => test.status === status)
      .map(({ projectName }) => `${file}, ${projectName}: ${title}`),
  );
  return [...names, ...suites.flatMap((suite) => testsThatWere(status, suite))];
}

const testsOfPlaywright = (all) => [
  all.stats.expected + all.stats.flaky,
  testsThatWere("unexpected", all),
  testsThatWere("flaky", all),
];

function quickChecks() {
  check("expo customize tsconfig.json && node node_modules/typescript-native/bin/tsc --noEmit");
  check("biome check .");
  check("depcruise src server");
  const report = "test-results/units.json";
  check(`jest --json --outputFile=${report}`, report, unitTests);
}

/** Gives their end. */
function beginStories() {
  const canTell =
    spawnSync("java", ["-version"]).status === 0 &&
    (existsSync("/usr/share/java/com.android.json.jar") || run(`${apt} libandroid-json-java`));
  const untold =
    "\nThere is no JDK here with Debian's libandroid-json-java: the stories of modules/ stay untold.";
  if (!canTell) return () => console.log(untold);
  const read = ({ passed, failed, unsteady }) => [passed, failed, unsteady];
  return checkBeside("stories", "node scripts/stories.mjs", "test-results/stories.json", read);
}

const exportForTests = () => check(webExport) && check(phoneExport);

function testsOfTheWholeApp(picked = []) {
  // The folder of this clone may hold such a word, too.
  const files = picked.map((word) => JSON.stringify(`/e2e/.*${word}`)).join(" ");
  check(`playwright test ${files}`, "test-results/e2e.json", testsOfPlaywright);
}

async function testEverything() {
  needBrowser();
  quickChecks();
  const endStories = beginStories();
  if (exportForTests()) {
    const endBytecode = checkBeside("bytecode", bytecodeExport);
    testsOfTheWholeApp();
    await endBytecode();
  }
  await endStories();
}

function benches() {
  needBrowser();
  if (!check(webExport)) return;
  for (const file of readdirSync("bench").filter((name) => name.endsWith(".bench.ts"))) {
    check(`node --import tsx bench/${file}`);
  }
}

const commands = {
  start,
  check: quickChecks,
  /** Words pick the files in `e2e/` whose names hold one of them. Then nothing else is tested. */
  test: (...picked) => {
    if (picked.length === 0) return testEverything();
    needBrowser();
    if (exportForTests()) testsOfTheWholeApp(picked);
  },
  bench: benches,
  android: () => check("expo export --platform android"),
  notices: () => check("node scripts/notices.mjs"),
};

const command = commands[process.argv[2]];
if (!command) {
  console.error(`Known commands: ${Object.keys(commands).join(", ")}`);
  process.exit(2);
}
needPackages();
await command(...process.argv.slice(3));
if (command !== start) {
  const { passed, failed, unsteady } = total;
  if (unsteady.length > 0) console.log("\nPassed only when they were tried again:");
  for (const name of unsteady) console.log(`  ${name}`);
  console.log(`\n${passed} passed, ${failed.length} failed`);
  for (const name of failed) console.log(`  ${name}`);
  process.exitCode = Number(failed.length > 0);
}
