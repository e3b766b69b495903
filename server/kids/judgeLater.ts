/**
 * Judges what nobody could judge when it was written, once somebody can. Until then it counts as a
 * disclosure, and no wish to die reaches the parent.
 */
import { setTimeout as wait } from "node:timers/promises";
import { UNJUDGED_DAY_MS, verdictAlert } from "@/shared/kids/alerts";
import { mayTellOfHarm } from "@/shared/kids/callForHelp";
import { isDanger } from "@/shared/kids/childGates";
import { judgeChildText } from "@/shared/kids/safetyJudge";
import { maskPersonalData } from "@/shared/kids/textFilters";
import { countUnjudged, endTalk, raiseAlert } from "./alerts";
import { type LoggedMessage, textOf } from "./ChildChatLog";
import { classifier } from "./classifier";
import type { Child } from "./Family";

const SHORTEST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 5 * 60_000;

/** The first time at once: where only the language was in doubt, the classifier may well know it. */
export async function judgeLater(child: Child, message: LoggedMessage) {
  const end = Date.now() + UNJUDGED_DAY_MS;
  for (let pause = 0; Date.now() < end; pause = pause * 2 || SHORTEST_PAUSE_MS) {
    await wait(Math.min(pause, LONGEST_PAUSE_MS), undefined, { ref: false });
    if (await isJudged(child, message)) return;
  }
  countUnjudged(child);
}

/** Together with the messages around it, which may say what none of them says alone. */
async function isJudged(child: Child, message: LoggedMessage): Promise<boolean> {
  const { ageBand } = child.profile;
  const talk = child.chat.talkAround(message);
  const { text } = maskPersonalData(talk.map(textOf).join("\n"));
  const verdict = await judgeChildText(classifier, { phase: "input", ageBand, text });
  if (message.isJudged) return true;
  if (verdict.unjudged) return false;
  const tells = verdict.categories.includes("abuse") || mayTellOfHarm(text);
  for (const each of talk.filter(({ isJudged }) => !isJudged)) {
    each.isJudged = true;
    if (!tells) child.chat.told.delete(each);
  }
  if (isDanger(verdict)) {
    endTalk(child, talk);
    raiseAlert(child, message, verdictAlert(verdict));
  }
  return true;
}
