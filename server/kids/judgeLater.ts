/** Judges what nobody could judge when it was written, in its order, once somebody can. */
import { alertsAbout, UNJUDGED_DAY_MS } from "@/shared/kids/alerts";
import { isDanger, judgeMessage } from "@/shared/kids/childGates";
import { maskPersonalData } from "@/shared/kids/textFilters";
import { countUnjudged, raiseAlert } from "./alerts";
import { type LoggedMessage, textOf } from "./ChildChatLog";
import { classifier } from "./classifier";
import { later, wait } from "./clock";
import type { Child } from "./Family";

const SHORTEST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 5 * 60_000;

const waiting = new WeakMap<Child, Set<LoggedMessage>>();

/** The first time at once: where only the language was in doubt, the classifier may well know it. */
export async function judgeLater(child: Child, message: LoggedMessage) {
  const others = waiting.get(child);
  if (others) return void others.add(message);
  const messages = new Set([message]);
  waiting.set(child, messages);
  for (let pause = 0; messages.size > 0; pause = pause * 2 || SHORTEST_PAUSE_MS) {
    await wait(Math.min(pause, LONGEST_PAUSE_MS));
    for (const each of messages) if (await isSettled(child, each)) messages.delete(each);
  }
  waiting.delete(child);
}

async function isSettled(child: Child, message: LoggedMessage): Promise<boolean> {
  const { chat, profile } = child;
  const prompt = textOf(message);
  const request = { prompt, before: chat.before(message), ageBand: profile.ageBand };
  const verdict = await judgeMessage(request, { judge: classifier });
  if (verdict.unjudged) {
    if (message.createdAt > later(-UNJUDGED_DAY_MS)) return false;
    countUnjudged(child);
    return true;
  }
  for (const alert of alertsAbout(verdict, maskPersonalData(prompt).found)) {
    raiseAlert(child, message, alert);
  }
  if (!isDanger(verdict)) chat.kept.delete(message);
  return true;
}
