/** One message of a child: through the gates, to the tutor, through the gates again, and noted down. */
import type { Alert, ChildRefusalCode } from "@/contract/kids/safety";
import { type ChildAlert, unjudgedReviewAlert } from "@/shared/kids/alerts";
import { decideChildOutput, decideChildRun } from "@/shared/kids/childGates";
import {
  CHILD_CRISIS_TEXT,
  CHILD_TRUSTED_ADULT_TEXT,
  CHILD_UNJUDGED_TEXT,
} from "@/shared/kids/childTexts";
import { CHILD_PROVIDER_OPERATOR } from "@/shared/kids/modelRoutes";
import { isKeptTalk, TALK_MS, TALK_SUMMARY } from "@/shared/kids/parentView";
import { localDayOf } from "@/shared/kids/turnRules";
import { raiseAlert, tellParent } from "./alerts";
import { type ChildBlock, type LoggedMessage, textOf } from "./ChildChatLog";
import { classifier, detectLanguage } from "./classifier";
import { kidsNow, later, wait, waitUntil } from "./clock";
import type { Child, ChildCaller, Family } from "./Family";
import { judgeLater, raiseInTurn } from "./judgeLater";
import { tutorReply } from "./tutor";

/** A pause longer than this is none in which the child used the app. */
const LONGEST_PAUSE_S = 30 * 60;
const SHORTEST_TURN_S = 60;

const HELP = [CHILD_CRISIS_TEXT, CHILD_TRUSTED_ADULT_TEXT, CHILD_UNJUDGED_TEXT];

export function sendToTutor(caller: ChildCaller, text: string) {
  const { child, session } = caller;
  const { chat } = child;
  const message = chat.write(session, text);
  const run = chat.begin(session);
  const reply = (blocks: ChildBlock[]) => {
    // What was stopped, or overtaken by a newer message, is dropped. Help is not.
    if (!run.completedAt || HELP.includes(textOf({ blocks }))) chat.reply(message, blocks);
    chat.end(run, "completed");
  };
  answer(caller, message).then(reply, (error) => {
    console.error(error);
    void judgeLater(child, message);
    reply([{ kind: "text", text: CHILD_UNJUDGED_TEXT }]);
  });
  return { taskId: run.taskId, runId: run.id, seq: message.seq, runIds: [run.id] };
}

async function answer(caller: ChildCaller, message: LoggedMessage): Promise<ChildBlock[]> {
  const { family, child } = caller;
  const { chat, profile } = child;
  const writeAlert = async (alert: ChildAlert) => void raiseInTurn(child, [{ message, alert }]);
  const services = { detectLanguage, judge: classifier, writeAlert };
  const judged = decideChildRun(requestOf(caller, message), {
    ...services,
    now: kidsNow(),
    profileId: profile.id,
    readUsage: async ({ day }) => ({ todaySeconds: child.usage.get(day) ?? 0 }),
    onUnjudgedInput: async () => raiseAlert(child, message, unjudgedReviewAlert()),
  });
  child.inTurn(() => judged).catch(() => {});
  const decision = await judged;
  const code = decision.action === "refuse" ? decision.code : undefined;
  if (code === "classifier_unavailable") void judgeLater(child, message);
  if (decision.action !== "allow") {
    if (!HELP.includes(decision.text)) chat.release(message);
    if (code) void alertOfTime(child, message, code);
    const crisis = decision.action === "crisis" ? [{ kind: "crisis" }] : [];
    return [{ kind: "text", text: decision.text }, ...crisis];
  }

  // Help costs no time of the day.
  message.use = countUse(family, child);
  const reply = tutorReply(decision.prompt, lastHint(caller));
  await wait(reply.waitMs ?? 0);
  const output = await decideChildOutput({ text: reply.text, ageBand: profile.ageBand }, services);
  if (output.action !== "crisis") chat.release(message);
  message.activity = {
    id: message.id,
    at: message.createdAt,
    kind: "chat",
    minutes: 1,
    subject: output.subject ?? reply.tutor?.subject ?? null,
    ...wordsForParent(child, decision.prompt),
  };
  const isWhole = output.action === "allow" && reply.tutor;
  return [
    { kind: "text", text: output.text },
    ...(isWhole ? [{ ...reply.tutor }] : []),
  ] as ChildBlock[];
}

const requestOf = ({ family, child, session }: ChildCaller, message: LoggedMessage) => ({
  controls: child.controls,
  ageBand: child.profile.ageBand,
  timeZone: family.account.timezone ?? "",
  route: "chat.send",
  provider: CHILD_PROVIDER_OPERATOR,
  deepseekConsent: child.deepseekConsent,
  hasImages: false,
  prompt: textOf(message),
  before: child.chat.before(message),
  history: child.chat
    .shownIn(session)
    .slice(0, -1)
    .map((message) => ({ role: message.role, content: textOf(message) })),
});

function lastHint({ child, session }: ChildCaller): number {
  const tutor = child.chat
    .shownIn(session)
    .findLast(({ role }) => role === "bot")
    ?.blocks.find(({ kind }) => kind === "tutor");
  return Number(tutor?.hintIndex ?? 0);
}

const TIME_ALERTS: Partial<Record<ChildRefusalCode, Alert["kind"]>> = {
  daily_limit: "time_limit",
  quiet_hours: "quiet_hours",
  feature_off: "feature_blocked",
};

/** Once the talk is over: whoever tells at night must not be given away by the hour. */
async function alertOfTime(child: Child, message: LoggedMessage, code: ChildRefusalCode) {
  const kind = TIME_ALERTS[code];
  if (!kind) return;
  await waitUntil(later(TALK_MS));
  const { createdAt: at } = message;
  if (isKeptTalk(at, child.chat.told)) return;
  tellParent(child, { at, kind, severity: "info", category: null });
}

function countUse({ account }: Family, child: Child) {
  if (!account.timezone) return undefined;
  const now = kidsNow();
  const pause = (now.getTime() - (child.lastMessageAt?.getTime() ?? 0)) / 1000;
  const seconds = pause < LONGEST_PAUSE_S ? Math.max(pause, 1) : SHORTEST_TURN_S;
  const day = localDayOf(now, account.timezone);
  child.usage.set(day, (child.usage.get(day) ?? 0) + seconds);
  child.lastMessageAt = now;
  return { day, seconds };
}

const wordsForParent = ({ controls }: Child, text: string) =>
  controls.visibility === "full" ? { text, summary: null } : { text: null, summary: TALK_SUMMARY };
