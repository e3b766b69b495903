/**
 * What the scripted bots do. A word in the user's message picks a script, so that every card of the
 * app can be seen and tested; README.md lists the words.
 */

import { appConnectCard } from "@/shared/apps/appConnectBlocks";
import { extractForcedSkillName, findSkillByName } from "@/shared/skills/skillReferences";
import { appsIn } from "../world/connections";
import { fileBlock, type NewFile } from "../world/files";
import { type Bot, newId } from "../world/records";
import type { Space } from "../world/Space";
import { credentialNames } from "../world/vault";
import { sendNewsletter } from "./approve";
import { BotRun } from "./BotRun";
import { writeToColleague } from "./colleagues";
import { COMPUTER_SCRIPTS } from "./computerWork";
import { hangUp } from "./hangUp";
import { picture } from "./pictures";
import { routineScripts } from "./routineScripts";
import type { Scene, Script } from "./scene";
import { DIAGRAMS_TEXT, ESSAY_TEXT, LONG_TEXT, MARKDOWN_TEXT } from "./texts";
import { askForTools } from "./toolbox";

const HOUR_MS = 3_600_000;

function madeFile({ account, run }: Scene, file: NewFile) {
  const { botId, id: runId } = run.record;
  return fileBlock(account.files.add({ ...file, botId, runId }));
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
  silent: ({ run }) => run.handOver(""),
  both: async ({ run }) => {
    const [day, time] = await run.askAll([
      { kind: "ask", text: "On which day shall we meet?" },
      { kind: "ask", text: "And at what time?" },
    ]);
    return run.say(`We meet: ${day}, ${time}.`);
  },
  approve: sendNewsletter,
  login: async ({ run }) => {
    const auth = { type: "login" as const };
    const credential = { name: "shop", origin: "https://shop.example.com", auth };
    const text = "Please sign in to the shop for me.";
    const loginFields = ["Customer number", "Password"];
    await run.ask({ kind: "ask", text, input: "secret", credential, loginFields });
    return run.say("Thank you. The shop let me in.");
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
    await run.useTool("search_history", 2);
    run.activity("Searching the web: opening hours");
    await run.useTool("web_search", 3);
    run.activity("Reading notes.md");
    await run.useTool("read_file");
    return run.say("I found three notes that fit, and two newer sources on the web.");
  },
  file: async (scene) => {
    const contentBase64 = Buffer.from("# Plan\n\n1. Begin\n2. Go on\n").toString("base64");
    const file = { name: "plan.md", mimeType: "text/markdown", contentBase64 };
    return scene.run.say("Here is the plan.", [madeFile(scene, file)]);
  },
  picture: async (scene) => {
    const file = { name: "view.png", mimeType: "image/png", contentBase64: picture("morning") };
    return scene.run.say("This is how it looks.", [madeFile(scene, file)]);
  },
  markdown: ({ run }) => run.say(MARKDOWN_TEXT),
  diagram: ({ run }) => run.say(DIAGRAMS_TEXT),
  long: ({ run }) => run.say(LONG_TEXT),
  essay: ({ run }) => run.say(ESSAY_TEXT),
  helper: async ({ run }) => {
    const agent = { agentId: newId(), name: "Scout", task: "Compare the three offers" };
    run.publish("thread.subagent", { ...agent, status: "running", progress: "Reading the second" });
    await run.pause(1500);
    run.publish("thread.subagent", { ...agent, status: "completed", result: "The second is best" });
    const card = { ...agent, status: "completed", result: "The second is best" } as const;
    return run.say("The second offer is the best one.", [], [{ kind: "subagent", ...card }]);
  },
  ...COMPUTER_SCRIPTS,
  connect: ({ run, space }) => {
    const notes = appsIn(space).find(({ slug }) => slug === "notion");
    return run.say("I need your notes for this.", notes ? [appConnectCard(notes)] : []);
  },
  toolbox: askForTools,
  call: async ({ run, space, botId }) => {
    const callId = newId();
    const expiresAt = new Date(Date.now() + HOUR_MS).toISOString();
    const call = { callId, reason: "The offer ends today", opening: "Hello, it's me." };
    return space.thread({ botId })?.add({
      role: "bot",
      botId,
      runId: run.record.id,
      callId,
      blocks: [{ kind: "call_request", ...call, status: "ringing", expiresAt }],
    });
  },
  forever: async ({ run }) => {
    run.activity("Reading page: https://example.com/news");
    for (;;) await run.useTool("web_fetch");
  },
  hangup: hangUp,
  colleague: (scene) => writeToColleague(scene, scriptFor),
  prompt: ({ run, prompt, model, account, space }) => {
    const credentials = credentialNames({ account, space }).join(", ") || "none";
    const about = `Credentials: ${credentials}. Read by ${model}.`;
    return run.say(`\`\`\`\`text\n${prompt}\n\`\`\`\`\n\n${about}`);
  },
  ...routineScripts,
};

const WORDS = new RegExp(`\\b(${Object.keys(SCRIPTS).join("|")})\\b`, "i");

const ANSWERS = [
  "Good question. Let me put it in order: first what we know, then what is missing.",
  "Done. I've noted it, and I'll come back to it tomorrow morning.",
  "That works. Two things are worth a look before we go on: the date and the budget.",
];

export function scriptFor(text: string): Script {
  const word = WORDS.exec(text)?.[1]?.toLowerCase();
  return (word && SCRIPTS[word]) || answer;
}

/** Follows the skill with which the message begins, if it names one. */
async function answer({ run, account, text }: Scene) {
  const forced = extractForcedSkillName(text);
  const skill = forced && findSkillByName([...account.skills.values()], forced.name);
  if (!skill) return run.say(ANSWERS[text.length % ANSWERS.length] ?? "");
  await run.useTool("skill_read");
  return run.say(`I followed “${skill.name}”. ${skill.description}`);
}

/** The first words of a new bot. */
export function greet(space: Space, bot: Bot, userId: string) {
  const thread = space.thread({ botId: bot.id });
  if (!thread) return;
  const run = new BotRun({ thread, botId: bot.id, userId, trigger: "created" });
  void run.play(() => run.say(`Hello, I'm ${bot.name}. Tell me what you are working on.`));
}
