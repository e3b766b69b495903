/** Lets the random user loose: see README.md. */
import { appendFileSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { parseArgs } from "node:util";
import { startServer } from "../../../server/dev/startServer";
import { play } from "./play";
import { shrink } from "./shrink";
import { type Step, wordsOf } from "./steps";

const { values } = parseArgs({
  options: {
    seed: { type: "string", default: String(Date.now() % 1_000_000) },
    steps: { type: "string", default: "300" },
    rest: { type: "string", default: "40" },
    writer: { type: "boolean", default: false },
    trembling: { type: "boolean", default: false },
    /** A file with steps, one a line. */
    replay: { type: "string" },
    /** Searches the shortest way to what breaks this rule, in the steps that are replayed. */
    shrink: { type: "string" },
    /** Playwright empties this folder. */
    out: { type: "string", default: "test-results/monkey" },
    say: { type: "boolean", default: false },
  },
});

const say = (text: string) => console.log(text);

const stepsIn = (file: string): Step[] =>
  readFileSync(file, "utf8")
    .split("\n")
    .filter(Boolean)
    .map((line) => JSON.parse(line));

async function search(server: string, steps: Step[], wanted: string) {
  const [rule = "", words = ""] = wanted.split(":");
  const shortest = await shrink(
    server,
    steps,
    (found) => found.rule.startsWith(rule) && found.what.includes(words),
    say,
  );
  say(shortest?.map((step) => JSON.stringify(step)).join("\n") ?? "It didn't happen again.");
}

async function walk(server: string, given: Step[] | undefined) {
  const seed = Number(values.seed);
  const count = given?.length ?? Number(values.steps);
  mkdirSync(values.out, { recursive: true });
  const record = `${values.out}/seed-${seed}.jsonl`;
  writeFileSync(record, "");
  const found = await play({
    ...{ server, seed, given, count },
    rest: Number(values.rest),
    isWriter: values.writer,
    isTrembling: values.trembling,
    onStep(at, step, screen, isDone) {
      appendFileSync(record, `${JSON.stringify(step)}\n`);
      if (values.say) say(`${at} ${isDone ? "" : "(not possible) "}${screen}: ${wordsOf(step)}`);
    },
    onFound({ rule, what, step, last }) {
      say(`seed ${seed} step ${step} [${rule}] ${what}\n    after: ${last.slice(-5).join(" > ")}`);
    },
  });
  say(`seed ${seed}: ${count} steps, ${found.length} findings`);
}

const server = await startServer({ BOT_PACE_MS: "5" });
const given = values.replay ? stepsIn(values.replay).slice(0, Number(values.steps)) : undefined;
if (values.shrink && given) await search(server.url, given, values.shrink);
else await walk(server.url, given);
server.stop();
process.exit();
