/**
 * Judges what nobody could judge when it was written, once somebody can. The alerts of later messages
 * wait for that.
 */
import { alertsAbout, type ChildAlert, tellsOfAbuse, UNJUDGED_DAY_MS } from "@/shared/kids/alerts";
import { isDanger, judgeMessage } from "@/shared/kids/childGates";
import { isTalkOfAbuse } from "@/shared/kids/parentView";
import { maskPersonalData } from "@/shared/kids/textFilters";
import { countUnjudged, raiseAlert } from "./alerts";
import { type LoggedMessage, textOf } from "./ChildChatLog";
import { classifier } from "./classifier";
import { later, wait } from "./clock";
import type { Child } from "./Family";

const SHORTEST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 5 * 60_000;

interface Waiting {
  messages: Set<LoggedMessage>;
  alerts: { message: LoggedMessage; alert: ChildAlert }[];
  endPause(): void;
}

const waiting = new WeakMap<Child, Waiting>();

export function raiseInTurn(child: Child, message: LoggedMessage, alert: ChildAlert) {
  const earlier = waiting.get(child);
  if (!earlier) return raiseAlert(child, message, alert);
  earlier.alerts.push({ message, alert });
  // Somebody has judged this one, and may judge the others now.
  earlier.endPause();
}

/** The first time at once: where only the language was in doubt, the classifier may well know it. */
export async function judgeLater(child: Child, message: LoggedMessage) {
  const others = waiting.get(child);
  if (others) return void others.messages.add(message);
  const messages = new Set([message]);
  const all: Waiting = { messages, alerts: [], endPause: () => {} };
  waiting.set(child, all);
  for (let pause = 0; messages.size > 0; pause = pause * 2 || SHORTEST_PAUSE_MS) {
    await new Promise<void>((resolve) => {
      all.endPause = resolve;
      void wait(Math.min(pause, LONGEST_PAUSE_MS)).then(resolve);
    });
    for (const each of messages) if (await isSettled(child, each)) messages.delete(each);
    const ofAbuseFirst = all.alerts
      .splice(0)
      .sort((a, b) => Number(tellsOfAbuse(b.alert)) - Number(tellsOfAbuse(a.alert)));
    for (const each of ofAbuseFirst) raiseAlert(child, each.message, each.alert);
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
    if (!isTalkOfAbuse(message.createdAt, chat.told)) countUnjudged(child);
    return true;
  }
  for (const alert of alertsAbout(verdict, maskPersonalData(prompt).found)) {
    raiseInTurn(child, message, alert);
  }
  if (!isDanger(verdict)) chat.release(message);
  return true;
}
