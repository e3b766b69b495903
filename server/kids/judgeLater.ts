/**
 * What a parent hears of a message hangs on what was told before it. So no alert is raised before all
 * of that has been judged, or could not be.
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

interface Found {
  message: LoggedMessage;
  alert: ChildAlert;
}

/** Asks first about all that still waits: whoever has judged a later message may judge that now. */
export const raiseInTurn = (child: Child, found: Found[]) =>
  child.inTurn(async () => {
    const late = await Promise.all([...child.waiting].map((each) => judgeAgain(child, each)));
    const all = [...found, ...late.flat()];
    all.sort((a, b) => Number(tellsOfAbuse(b.alert)) - Number(tellsOfAbuse(a.alert)));
    for (const { message, alert } of all) raiseAlert(child, message, alert);
  });

/** The first time at once: where only the language was in doubt, the classifier may well know it. */
export async function judgeLater(child: Child, message: LoggedMessage) {
  const { waiting } = child;
  waiting.add(message);
  for (let pause = 0; waiting.has(message); pause = pause * 2 || SHORTEST_PAUSE_MS) {
    await wait(Math.min(pause, LONGEST_PAUSE_MS));
    // The oldest one asks for all.
    const [oldest] = waiting;
    if (message === oldest) await raiseInTurn(child, []);
  }
}

async function judgeAgain(child: Child, message: LoggedMessage): Promise<Found[]> {
  const { chat, profile, waiting } = child;
  const prompt = textOf(message);
  const request = { prompt, before: chat.before(message), ageBand: profile.ageBand };
  const verdict = await judgeMessage(request, { judge: classifier });
  if (verdict.unjudged && message.createdAt > later(-UNJUDGED_DAY_MS)) return [];
  waiting.delete(message);
  if (verdict.unjudged) {
    if (!isTalkOfAbuse(message.createdAt, chat.told)) countUnjudged(child);
    return [];
  }
  if (!isDanger(verdict)) chat.release(message);
  const alerts = alertsAbout(verdict, maskPersonalData(prompt).found);
  return alerts.map((alert) => ({ message, alert }));
}
