/**
 * What the scripted bots do. A word in the user's message picks a script, so that every card of the
 * app can be seen and tested; README.md lists the words.
 */
import type { Account } from "../world/Account";
import { type Artifact, type Block, type Bot, newId, now } from "../world/records";
import type { Space } from "../world/Space";
import { BotRun } from "./BotRun";
import { LONG_TEXT, MARKDOWN_TEXT, PICTURE_BASE64 } from "./texts";

interface Scene {
  run: BotRun;
  account: Account;
  space: Space;
  botId: string;
  text: string;
}
type Script = (scene: Scene) => Promise<unknown>;

const HOUR_MS = 3_600_000;

function keepFile(
  { account, botId, run }: Scene,
  file: Pick<Artifact, "name" | "mimeType" | "contentBase64">,
) {
  const id = newId();
  const size = Buffer.from(file.contentBase64, "base64").length;
  const made = { botId, groupId: null, runId: run.record.id, description: null, version: 1 };
  account.artifacts.set(id, { ...file, ...made, id, size, createdAt: now() });
  return { artifactId: id, name: file.name, mimeType: file.mimeType, size };
}

const SCRIPTS: Record<string, Script> = {
  ask: async ({ run }) => {
    const actions = [
      { id: "morning", label: "In the morning" },
      { id: "evening", label: "In the evening" },
    ];
    const answer = await run.ask({ kind: "ask", text: "When should I remind you?", actions });
    return run.say(`Done. I'll remind you: ${answer}.`);
  },
  question: async ({ run }) => {
    const answer = await run.ask({ kind: "ask", text: "What should the report be called?" });
    return run.say(`The report is called “${answer}”.`);
  },
  approve: async ({ run }) => {
    const actions = ["allow", "always", "deny"].map((id) => ({ id, label: id }));
    const detail = "POST https://api.example.com/v1/messages";
    const block = { text: "Send the newsletter to 214 people?", detail, site: "api.example.com" };
    const ask = { kind: "ask" as const, ...block, approvalEffectId: newId(), actions };
    const answer = await run.ask(ask);
    return run.say(answer === "deny" ? "All right, nothing was sent." : "Sent to 214 people.");
  },
  secret: async ({ run }) => {
    const text = "I need the code that your bank has just sent you.";
    await run.ask({ kind: "ask", text, input: "secret", purpose: "otp" });
    return run.say("Thank you. The code worked.");
  },
  choose: async ({ run }) =>
    run.post([
      {
        kind: "choice",
        question: "Which of these sounds best?",
        options: ["A weekend by the sea", "A hut in the hills", "A city I don't know"].map(
          (label, at) => ({ id: `option-${at}`, letter: "ABC".charAt(at), label }),
        ),
      },
    ]),
  fail: async ({ text }) => {
    throw new Error(text.replace(/^[\s\S]*?fail:?\s*/i, "") || "429 Too many requests");
  },
  steps: async ({ run }) => {
    run.activity("Looking through your notes");
    await run.useTool("search_history", 2);
    await run.useTool("web_search", 3);
    await run.useTool("read_file");
    return run.say("I found three notes that fit, and two newer sources on the web.");
  },
  file: async (scene) => {
    const contentBase64 = Buffer.from("# Plan\n\n1. Begin\n2. Go on\n").toString("base64");
    const file = { name: "plan.md", mimeType: "text/markdown", contentBase64 };
    return scene.run.say("Here is the plan.", [{ kind: "file", ...keepFile(scene, file) }]);
  },
  picture: async (scene) => {
    const file = { name: "view.png", mimeType: "image/png", contentBase64: PICTURE_BASE64 };
    const { size, ...image } = keepFile(scene, file);
    return scene.run.say("This is how it looks.", [{ kind: "image", ...image }]);
  },
  markdown: ({ run }) => run.say(MARKDOWN_TEXT),
  long: ({ run }) => run.say(LONG_TEXT),
  helper: async ({ run }) => {
    const agent = { agentId: newId(), name: "Scout", task: "Compare the three offers" };
    run.publish("thread.subagent", { ...agent, status: "running", progress: "Reading the second" });
    await run.pause(1500);
    run.publish("thread.subagent", { ...agent, status: "completed", result: "The second is best" });
    return run.say("The second offer is the best one.", [
      { kind: "subagent", ...agent, status: "completed", result: "The second is best" },
    ]);
  },
  computer: ({ run }) => {
    const text = "Please sign in to your mailbox on the screen.";
    return run.say("I need you for a moment.", [{ kind: "computer", state: "Needs you", text }]);
  },
  call: async ({ run }) => {
    const expiresAt = new Date(Date.now() + HOUR_MS).toISOString();
    const call = { callId: newId(), reason: "The offer ends today", opening: "Hello, it's me." };
    return run.post([{ kind: "call_request", ...call, status: "ringing", expiresAt }]);
  },
  forever: async ({ run }) => {
    run.activity("Working until you stop me");
    for (;;) await run.useTool("web_fetch");
  },
  colleague: talkToColleague,
};

/** Writes to another bot of the space and waits for its answer. */
async function talkToColleague({ run, account, space, botId }: Scene) {
  const own = space.bots.get(botId);
  const colleague = space.activeBots.find(({ id }) => id !== botId);
  if (!own || !colleague) return run.say("There is nobody here but me.");
  const request = "Which day suits you for the review?";
  const requestId = newId();
  const sent = run.post([
    {
      kind: "bot_message_sent",
      toBotId: colleague.id,
      toBotName: colleague.name,
      text: request,
      intent: "request",
      requestId,
    },
  ]);
  await reply(space, account, { own, colleague, request, requestId });
  run.post([
    {
      kind: "bot_message_received",
      fromBotId: colleague.id,
      fromBotName: colleague.name,
      text: "Thursday at ten is fine.",
      intent: "result",
      returnToMessageId: sent.id,
      requestId,
    },
  ]);
  return run.say(`${colleague.name} can do Thursday at ten.`);
}

async function reply(
  space: Space,
  account: Account,
  asked: { own: Bot; colleague: Bot; request: string; requestId: string },
) {
  const { own, colleague, request, requestId } = asked;
  const thread = space.thread({ botId: colleague.id });
  if (!thread) return;
  const trigger = "bot_message";
  const run = new BotRun({ thread, botId: colleague.id, userId: account.id, trigger });
  await run.play(async () => {
    const received: Block = {
      kind: "bot_message_received",
      fromBotId: own.id,
      fromBotName: own.name,
      text: request,
      intent: "request",
      requestId,
    };
    run.post([received]);
    await run.say("Thursday at ten is fine.");
  });
}

const WORDS = new RegExp(`\\b(${Object.keys(SCRIPTS).join("|")})\\b`, "i");

const ANSWERS = [
  "Good question. Let me put it in order: first what we know, then what is missing.",
  "Done. I've noted it, and I'll come back to it tomorrow morning.",
  "That works. Two things are worth a look before we go on: the date and the budget.",
];

export function scriptFor(text: string): Script {
  const word = WORDS.exec(text)?.[1]?.toLowerCase();
  const script = word ? SCRIPTS[word] : undefined;
  return script ?? (({ run }) => run.say(ANSWERS[text.length % ANSWERS.length] ?? ""));
}

/** The first words of a new bot. */
export function greet(space: Space, bot: Bot, userId: string) {
  const thread = space.thread({ botId: bot.id });
  if (!thread) return;
  const run = new BotRun({ thread, botId: bot.id, userId, trigger: "created" });
  void run.play(() => run.say(`Hello, I'm ${bot.name}. Tell me what you are working on.`));
}
