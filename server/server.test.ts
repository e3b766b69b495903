/** The local server as a client meets it. It checks each of its answers against the contract. */
import { isContractProcedure } from "@orpc/contract";
import { appContract } from "@/contract/procedures/appContract";
import type { ProcedurePath } from "@/contract/procedures/types";
import { type Person, signUpPerson } from "./dev/signUpPerson";
import { startServer, type TestServer } from "./dev/startServer";
import { handlers } from "./procedures/handlers";
import { textOf } from "./world/records";

let server: TestServer;
let token: string;
let call: Person["call"];
let password: string;

beforeAll(async () => {
  server = await startServer({ BOT_PACE_MS: "0" });
});
afterAll(() => server.stop());
beforeEach(async () => {
  ({ token, call, password } = await signUpPerson(server.url));
});

/** Some things are only done for people who have just proved who they are. */
const confirmIdentity = () =>
  fetch(`${server.url}/api/auth/confirm-identity`, {
    method: "POST",
    headers: { "content-type": "application/json", authorization: `Bearer ${token}` },
    body: JSON.stringify({ password }),
  });

const botNamed = async (name: string) => {
  const bot = (await call("bots/list")).find((each) => each.name === name);
  if (!bot) throw new Error(`No bot is called ${name}`);
  return bot;
};

/** What the bot has said in the end, once nobody works in its chat any more. */
async function lastWords(botId: string): Promise<string> {
  for (;;) {
    const { messages, activeRuns } = await call("threads/get", { botId });
    const last = messages.at(-1);
    if (last?.role === "bot" && activeRuns?.length === 0) return textOf(last as never);
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
}

async function askNora(text: string): Promise<string> {
  const { id: botId } = await botNamed("Nora");
  await call("threads/send", { botId, text });
  return lastWords(botId);
}

/** A child's device has a session of its own kind. */
const isForChildren = (path: string) => /^kids\/(me|chat\/)/.test(path);

const takesNothing = (path: string) => {
  const found = path
    .split("/")
    .reduce<unknown>((group, name) => (group as Record<string, unknown>)[name], appContract);
  return isContractProcedure(found) && !found["~orpc"].inputSchema;
};

test("whatever can be asked without saying more is answered as agreed", async () => {
  const paths = (Object.keys(handlers) as ProcedurePath[]).filter(
    (path) => takesNothing(path) && !isForChildren(path),
  );
  expect(paths).toContain("models/list");
  await confirmIdentity();
  const answers = await Promise.allSettled(paths.map((path) => call(path)));
  expect(paths.filter((_, at) => answers[at]?.status === "rejected")).toEqual([]);
});

test("an archive of the account needs a proof of who asks, and its link works once", async () => {
  await expect(call("export/accountToken")).rejects.toThrow("IDENTITY_CONFIRMATION_REQUIRED");
  await confirmIdentity();
  const { token: link } = await call("export/accountToken");
  const fetchArchive = () => fetch(`${server.url}/api/account/export?token=${link}`);
  const archive = Buffer.from(await (await fetchArchive()).arrayBuffer());
  expect(archive.subarray(0, 2).toString()).toBe("PK");
  expect((await fetchArchive()).status).toBe(410);
});

test("one request brings everything for a first screen", async () => {
  const { id: botId } = await botNamed("Nora");
  const start = await call("bootstrap", { botId });
  expect(start.thread?.messages).toHaveLength(4);
  expect(start.routines.map(({ name }) => name)).toEqual(["Week ahead"]);
  expect(start.archivedBots.map(({ name }) => name)).toEqual(["Atlas"]);
});

test("the inbox tells who waits, who failed, and what was said last", async () => {
  expect(await botNamed("Otto")).toMatchObject({
    status: "waiting_input",
    preview: "Send the newsletter to 214 people?",
  });
  const ledger = await botNamed("Ledger");
  const { run } = await call("threads/get", { botId: ledger.id });
  expect(run).toMatchObject({ id: ledger.runErrorId, status: "failed" });

  const before = await botNamed("Scout");
  await call("threads/send", { botId: before.id, text: "markdown" });
  await lastWords(before.id);
  const after = await botNamed("Scout");
  expect(after.preview).toMatch(/^A weekend in the hills/);
  expect(after.updatedAt > before.updatedAt).toBe(true);
});

test.each([
  ["pt-BR", "Tuvi não encontrado."],
  ["de", "Tuvi not found"],
])("an error for somebody who reads %s", async (locale, message) => {
  const response = await fetch(`${server.url}/rpc/bots/get`, {
    method: "POST",
    headers: {
      "content-type": "application/json",
      authorization: `Bearer ${token}`,
      "x-tuvi-locale": locale,
    },
    body: JSON.stringify({ json: { botId: "nobody" } }),
  });
  expect((await response.json()).json).toMatchObject({ code: "NOT_FOUND", message });
});

test.each([
  ["Not now", "pending"],
  ["What is the weather?", "pending"],
  ["Yes, do it", "pending"],
  ["allow", "allow"],
  ["deny", "deny"],
  ["always allow", "always"],
])("to a question for leave, “%s” means: %s", async (text, decision) => {
  const { id: botId } = await botNamed("Nora");
  const asked = async () => {
    const { messages } = await call("threads/get", { botId });
    return messages.find(({ blocks }) => blocks[0]?.kind === "ask");
  };
  await call("threads/send", { botId, text: "approve" });
  while (!(await asked())) await new Promise((resolve) => setTimeout(resolve, 20));
  await call("threads/send", { botId, text, replyToMessageId: (await asked())?.id });
  const [ask] = (await asked())?.blocks ?? [];
  expect(ask?.kind === "ask" && (ask.answer ?? ask.status)).toBe(decision);
});

test("a skill that a message names reaches the prompt", async () => {
  const body = "Answer in one line.";
  await call("agentSkills/create", { name: "Haiku", description: "Short poems.", body });
  expect(await askNora("/Haiku\nprompt")).toMatch(/Use skill: Haiku[\s\S]*Answer in one line\./);
  expect(await askNora("/Haiku")).toBe("I followed “Haiku”. Short poems.");
});

test("bots write to each other, and stop when they only pass a matter on", async () => {
  const milo = await botNamed("Milo");
  expect(await askNora("colleague milo: prompt")).toMatch(
    /^Milo says: [\s\S]*another of your user's bots: Nora[\s\S]*<bot_message from="Nora">\nprompt/,
  );
  const { messages } = await call("threads/get", { botId: milo.id });
  const blocks = messages.slice(-3).flatMap((message) => message.blocks);
  expect(blocks).toMatchObject([
    { kind: "bot_message_received", fromBotName: "Nora", hop: 1 },
    { kind: "text" },
    { kind: "bot_message_sent", toBotName: "Nora", intent: "result" },
  ]);
  expect(await askNora("colleague: ".repeat(9))).toMatch(/passed on often enough\.$/);
});

test("a routine runs once for each wish, and for a webhook only with its secret", async () => {
  const { id: botId } = await botNamed("Scout");
  const [routine] = await call("routines/list", { botId });
  const wish = { routineId: routine?.id ?? "", clientNonce: "one" };
  expect(await call("routines/testRun", wish)).toEqual(await call("routines/testRun", wish));

  const { secret, path } = await call("bots/rotateWebhookSecret", { botId });
  const knock = async (authorization: string) =>
    (await fetch(server.url + path, { method: "POST", headers: { authorization } })).status;
  expect(await knock("Bearer ")).toBe(401);
  expect(await knock(`Bearer ${secret}`)).toBe(202);
  const { runs } = await call("routines/history", { routineId: wish.routineId });
  expect(runs).toHaveLength(2);
});

test("a file that a bot makes again is a new version of it", async () => {
  await askNora("file");
  await askNora("file");
  const { items } = await call("artifacts/listSpace", {});
  const plan = items.find(({ name }) => name === "plan.md");
  expect(plan).toMatchObject({ version: 2, versionCount: 2 });
  expect(items.filter(({ name }) => name === "plan.md")).toHaveLength(1);
});

const runsOf = async (routineId: string) => (await call("routines/history", { routineId })).runs;

/** Resolves with the routine once it has run. */
async function hasRun(routineId: string, botId: string) {
  for (;;) {
    const [run] = await runsOf(routineId);
    const routine = (await call("routines/list", { botId })).find(({ id }) => id === routineId);
    if (run?.status === "completed") return routine;
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
}

test("a bot gives itself a routine, and the clock starts it when it is due", async () => {
  const { id: botId } = await botNamed("Nora");
  expect(await askNora("routine 0 9 * * 1-5: Tell me the news")).toMatch(/Weekdays at 9:00 AM\.$/);
  const routine = (await call("routines/list", { botId })).at(-1);
  expect(routine).toMatchObject({ name: "Tell me the news", active: true });
  const routineId = routine?.id ?? "";
  const runAt = new Date().toISOString();
  await call("routines/update", { routineId, runAt });
  const after = await hasRun(routineId, botId);
  expect(Date.parse(after?.nextRunAt ?? "")).toBeGreaterThan(Date.now());

  await call("routines/update", { routineId, crons: ["@once"], runAt });
  while ((await runsOf(routineId)).length < 2) await new Promise((next) => setTimeout(next, 50));
  const [once] = (await call("routines/list", { botId })).slice(-1);
  expect(once).toMatchObject({ active: false, nextRunAt: null });
  await expect(call("routines/update", { routineId, crons: ["*/90 * * * *"] })).rejects.toThrow(
    "Enter a valid cron expression.",
  );
});

test("a reminder that was switched off keeps its date, and comes back while that lies ahead", async () => {
  const { id: botId } = await botNamed("Nora");
  await askNora("routine 0 9 * * 1-5: Remind me of the train");
  const routineId = (await call("routines/list", { botId })).at(-1)?.id ?? "";
  const turn = (active: boolean, more = {}) =>
    call("routines/update", { routineId, active, ...more });
  const runAt = new Date(Date.now() + 60_000).toISOString();
  await turn(false, { crons: ["@once"], runAt });
  expect(await turn(true)).toMatchObject({ active: true, nextRunAt: runAt });
  await turn(false, { runAt: new Date().toISOString() });
  await expect(turn(true)).rejects.toThrow("Run time must be in the future.");
  await call("routines/update", { routineId, runAt, active: true });
  await call("routines/update", { routineId, runAt: new Date().toISOString() });
  await hasRun(routineId, botId);
  await expect(turn(true)).rejects.toThrow("This one-shot already ran.");
});

test("a page of messages holds what bots wrote for each other only when asked", async () => {
  const { id: botId } = await botNamed("Milo");
  const count = async (more: object) =>
    (await call("threads/messages", { botId, ...more })).messages.length;
  expect(await count({})).toBe(1);
  expect(await count({ includePeerRuns: true })).toBe(50);
});

test("earlier instructions come back, unless somebody has changed them meanwhile", async () => {
  const { id: botId, instructions, instructionHistory = [] } = await botNamed("Milo");
  const [{ id: versionId = "", instructions: before = "" } = {}] = instructionHistory;
  const wish = { botId, versionId, expectedInstructions: instructions };
  const restored = await call("bots/restoreInstructions", wish);
  expect(restored.instructions).toBe(before);
  expect(restored.instructionHistory?.[0]).toMatchObject({ instructions });
  await expect(call("bots/restoreInstructions", wish)).rejects.toThrow("changed meanwhile");
});
