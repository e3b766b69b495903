// Runs commands, counts what they have tested, and tells of it at the end.
import { spawn } from "node:child_process";
import { once } from "node:events";
import { existsSync, openSync, readFileSync, rmSync } from "node:fs";
import { relative } from "node:path";
import { freeMemory, processors } from "./machine.mjs";

/** So many run at once: each leaves processors idle for a while, and takes up to 3 GB. */
let places = Math.max(1, Math.floor(Math.min(processors / 2, freeMemory / 3)));
const waiting = [];

async function inTurn(task) {
  if (places > 0) places -= 1;
  else await new Promise((begin) => waiting.push(begin));
  const result = await task();
  const next = waiting.shift();
  if (next) next();
  else places += 1;
  return result;
}

/** Ends the output of the command on the screen. What others say is shown after it. */
let end;
let beside = 0;

async function show(command) {
  if (end) {
    beside += 1;
    const notes = `test-results/beside-${beside}.txt`;
    const status = await statusOf(command, openSync(notes, "w"));
    Promise.resolve(end).then(() => console.log(`\n> ${command}\n${readFileSync(notes, "utf8")}`));
    return status;
  }
  console.log(`\n> ${command}`);
  end = statusOf(command, "inherit");
  const status = await end;
  end = undefined;
  return status;
}

async function statusOf(command, output) {
  const child = spawn(command, { shell: true, stdio: ["ignore", output, output] });
  const [status] = await once(child, "exit");
  return status;
}

/** Gives whether it succeeded. */
export const run = async (command) => (await inTurn(() => show(command))) === 0;

const total = { passed: 0, failed: [], unsteady: [], leftOut: [] };

/**
 * A command counts as one check, or as the tests in the report that it writes: `read` gives how many
 * have passed, the names of those that failed, and of those that have passed at another try.
 */
export async function check(command, report, read) {
  if (report) rmSync(report, { force: true });
  const ok = await run(command);
  const told = report && existsSync(report) && JSON.parse(readFileSync(report, "utf8"));
  const [passed, failed, unsteady = []] = told ? read(told) : [Number(ok), []];
  total.passed += passed;
  total.unsteady.push(...unsteady);
  total.failed.push(...(ok || failed.length > 0 ? failed : [command]));
  return ok;
}

/** What this machine can't test, and how it could. */
export const leaveOut = (what) => void total.leftOut.push(what);

const tell = (title, names) => {
  if (names.length > 0) console.log([`\n${title}`, ...names].join("\n  "));
};

export function tellTotal() {
  const { passed, failed, unsteady, leftOut } = total;
  tell("Passed only when they were tried again:", unsteady);
  tell("Left out:", leftOut);
  console.log([`\n${passed} passed, ${failed.length} failed`, ...failed].join("\n  "));
  process.exitCode = Number(failed.length > 0);
}

export const testsOfJest = ({ numPassedTests, testResults }) => [
  numPassedTests,
  testResults.flatMap(({ name, status, assertionResults }) => {
    const file = relative(".", name);
    const failed = assertionResults.filter((test) => test.status === "failed");
    if (status === "failed" && failed.length === 0) return [file];
    return failed.map(({ fullName }) => `${file}: ${fullName}`);
  }),
];

/** The names of the tests with this status. */
function testsThatWere(status, { specs = [], suites = [] }) {
  const names = specs.flatMap(({ file, title, tests }) =>
    tests
      .filter((test) => test.status === status)
      .map(({ projectName }) => `${file}, ${projectName}: ${title}`),
  );
  return [...names, ...suites.flatMap((suite) => testsThatWere(status, suite))];
}

export const testsOfPlaywright = (all) => [
  all.stats.expected + all.stats.flaky,
  testsThatWere("unexpected", all),
  testsThatWere("flaky", all),
];

export const testsOfStories = ({ passed, failed, unsteady }) => [passed, failed, unsteady];
