/** One message of a child: through the gates, to the tutor, through the gates again, and noted down. */
import { setTimeout as wait } from "node:timers/promises";
import type { TutorSubject } from "@/contract/kids/kidsValues";
import type { Alert, ChildRefusalCode } from "@/contract/kids/safety";
import { type ChildAlert, unjudgedReviewAlert } from "@/shared/kids/alerts";
import { decideChildOutput, decideChildRun } from "@/shared/kids/childGates";
import {
  CHILD_CRISIS_TEXT,
  CHILD_TRUSTED_ADULT_TEXT,
  CHILD_UNJUDGED_TEXT,
} from "@/shared/kids/childTexts";
import { isMissedDisclosure, mayAlertOfTime, TALK_SUMMARY } from "@/shared/kids/disclosures";
import { localDayOf } from "@/shared/kids/localTime";
import { CHILD_PROVIDER_OPERATOR } from "@/shared/kids/modelRoutes";
import { endTalk, raiseAlert, tellOnce, withhold } from "./alerts";
import { type ChildBlock, type LoggedMessage, textOf } from "./ChildChatLog";
import { classifier, detectLanguage } from "./classifier";
import { kidsNow, later } from "./clock";
import type { Child, ChildCaller, Family } from "./Family";
import { judgeLater } from "./judgeLater";
import { tutorReply } from "./tutor";

/** A pause longer than this is none in which the child used the app. */
const LONGEST_PAUSE_S = 30 * 60;
const SHORTEST_TURN_S = 60;
/** Of the messages that are judged together with a new one. */
const LONGEST_TALK = 8;

export function sendToTutor(caller: ChildCaller, text: string) {
  const { child, session } = caller;
  const { chat } = child;
  const message = chat.add(session, "user", [{ kind: "text", text }]);
  const run = chat.begin(session);
  const reply = (blocks: ChildBlock[]) => {
    // What was stopped, or overtaken by a newer message, is dropped. Help is not.
    if (!run.completedAt || isHelp(blocks)) chat.reply(session, message, blocks);
    chat.end(run, "completed");
  };
  answer(caller, text, message).then(reply, (error) => {
    console.error(error);
    reply([{ kind: "text", text: CHILD_UNJUDGED_TEXT }]);
  });
  return { taskId: run.taskId, runId: run.id, seq: message.seq, runIds: [run.id] };
}

const isHelp = (blocks: ChildBlock[]) =>
  [CHILD_CRISIS_TEXT, CHILD_UNJUDGED_TEXT].includes(textOf({ blocks }));

const ENDS_A_TALK = [CHILD_CRISIS_TEXT, CHILD_TRUSTED_ADULT_TEXT];

async function answer(
  caller: ChildCaller,
  text: string,
  message: LoggedMessage,
): Promise<ChildBlock[]> {
  const { family, child } = caller;
  const talk = child.chat.talkAround(message).slice(-LONGEST_TALK);
  const before = talk.filter((each) => each !== message).map(textOf);
  const writeAlert = async (alert: ChildAlert) => raiseAlert(child, message, alert);
  const services = { detectLanguage, judge: classifier, writeAlert };
  const decision = await decideChildRun(
    { ...requestOf(caller, text), before },
    {
      ...services,
      now: kidsNow(),
      profileId: child.profile.id,
      readUsage: async ({ day }) => ({ todaySeconds: child.usage.get(day) ?? 0 }),
      onUnjudgedInput: () => writeAlert(unjudgedReviewAlert()),
    },
  );
  const isUnjudged = decision.action === "refuse" && decision.code === "classifier_unavailable";
  if (isUnjudged) void judgeLater(child, message);
  else message.isJudged = true;
  if (isMissedDisclosure(decision.action, text)) withhold(child, message);
  if (decision.action !== "allow" && ENDS_A_TALK.includes(decision.text)) endTalk(child, talk);
  const timeAlert = decision.action === "refuse" ? TIME_ALERTS[decision.code] : undefined;
  if (timeAlert && mayAlertOfTime(message.createdAt, child.chat.disclosures)) {
    tellOnce(child, timeAlert);
  }
  // Help costs no time of the day.
  if (decision.action === "allow") countUse(family, child);
  if (decision.action !== "allow") {
    const crisis = decision.action === "crisis" ? [{ kind: "crisis" }] : [];
    return [{ kind: "text", text: decision.text }, ...crisis];
  }

  const reply = tutorReply(decision.prompt, lastHint(caller));
  await wait(reply.waitMs ?? 0);
  const { ageBand } = child.profile;
  const output = await decideChildOutput({ text: reply.text, ageBand }, services);
  if (output.action !== "crisis") {
    noteTalk(child, message, decision.prompt, output.subject ?? reply.tutor?.subject ?? null);
  }
  const isWhole = output.action === "allow" && reply.tutor;
  return [
    { kind: "text", text: output.text },
    ...(isWhole ? [{ ...reply.tutor }] : []),
  ] as ChildBlock[];
}

const requestOf = ({ family, child, session }: ChildCaller, prompt: string) => ({
  controls: child.controls,
  ageBand: child.profile.ageBand,
  timeZone: family.account.timezone ?? "",
  route: "chat.send",
  provider: CHILD_PROVIDER_OPERATOR,
  deepseekConsent: child.deepseekConsent,
  hasImages: false,
  prompt,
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

function countUse({ account }: Family, child: Child) {
  if (!account.timezone) return;
  const now = kidsNow();
  const pause = (now.getTime() - (child.lastMessageAt?.getTime() ?? 0)) / 1000;
  const seconds = pause < LONGEST_PAUSE_S ? Math.max(pause, 1) : SHORTEST_TURN_S;
  const day = localDayOf(now, account.timezone);
  child.usage.set(day, (child.usage.get(day) ?? 0) + seconds);
  child.lastMessageAt = now;
}

function noteTalk(
  child: Child,
  message: LoggedMessage,
  text: string,
  subject: TutorSubject | null,
) {
  message.isSchoolwork = subject !== null;
  // It has led to a call for help while the tutor thought about it.
  if (message.isHelped && !subject) return;
  const isFull = child.controls.visibility === "full";
  child.activity.unshift({
    id: message.id,
    at: later(0),
    kind: "chat",
    subject,
    minutes: 1,
    text: isFull ? text : null,
    summary: isFull ? null : TALK_SUMMARY,
  });
}
