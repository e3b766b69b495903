/**
 * Two scripted bots write to each other: the request leaves a receipt in both chats, the other bot
 * works on it in its own, and its last words come back.
 */

import { clampBotMessage } from "@/shared/botMessages/clamp";
import {
  botMessageHopExhausted,
  nextBotMessageHop,
  resolveBotAddress,
} from "@/shared/service/botMessages/address";
import { buildBotMessageWakePrompt } from "@/shared/service/botMessages/prompts";
import { type Bot, newId } from "../world/records";
import { BotRun } from "./BotRun";
import type { Scene, Script } from "./scene";

const USUAL_REQUEST = "Which day suits you for the review?";

/** "colleague Milo: a picture" asks Milo for a picture. Both the name and the request may lack. */
const ADDRESS = /colleague(?:\s+([\p{L}\p{N}]+))?(?:\s*:\s*(\S[\s\S]*))?/iu;

interface Request {
  from: Bot;
  to: Bot;
  text: string;
  hop: number;
  requestId: string;
  returnToMessageId: string;
}

export async function writeToColleague(scene: Scene, scriptFor: (text: string) => Script) {
  const { run, space, botId } = scene;
  const [, name, wish = USUAL_REQUEST] = ADDRESS.exec(scene.text) ?? [];
  const from = space.bots.get(botId);
  const teammates = space.activeBots.filter(({ id }) => id !== botId);
  const to = (name && resolveBotAddress(teammates, { name })) || teammates[0];
  if (!from || !to) return run.say("There is nobody here but me.");
  const hop = nextBotMessageHop(scene.hop);
  if (botMessageHopExhausted(hop)) return run.say("This has been passed on often enough.");

  const text = clampBotMessage(wish);
  const requestId = newId();
  const receipt = { kind: "bot_message_sent", toBotId: to.id, toBotName: to.name } as const;
  const sent = run.post([{ ...receipt, text, intent: "request", requestId }]);
  const request = { from, to, text, hop, requestId, returnToMessageId: sent.id };
  const answer = await answerOf(request, scene, scriptFor(text));
  await run.pause(0);
  if (!answer) return run.say(`${to.name} could not answer.`);
  const sender = { kind: "bot_message_received", fromBotId: to.id, fromBotName: to.name } as const;
  run.post(
    [{ ...sender, text: answer, intent: "result", requestId, hop: nextBotMessageHop(hop) }],
    sent.id,
  );
  return run.say(`${to.name} says: ${answer}`);
}

/** The last words of the bot that was asked, or nothing when it failed or was stopped. */
async function answerOf(request: Request, scene: Scene, script: Script) {
  const { from, to, text, hop, requestId, returnToMessageId } = request;
  const thread = scene.space.thread({ botId: to.id });
  if (!thread) return undefined;
  const run = new BotRun({
    thread,
    botId: to.id,
    userId: scene.account.id,
    trigger: "bot_message",
  });
  const prompt = buildBotMessageWakePrompt({ from, intent: "request", text });
  await run.play(async () => {
    const sender = { fromBotId: from.id, fromBotName: from.name, returnToMessageId } as const;
    run.post([
      { kind: "bot_message_received", ...sender, text, intent: "request", requestId, hop },
    ]);
    await script({ ...scene, run, botId: to.id, text, prompt, hop });
    const receipt = { kind: "bot_message_sent", toBotId: from.id, toBotName: from.name } as const;
    const answer = clampBotMessage(run.lastWords);
    if (answer) run.post([{ ...receipt, text: answer, intent: "result", requestId }]);
  });
  return run.record.status === "completed" ? clampBotMessage(run.lastWords) : undefined;
}
