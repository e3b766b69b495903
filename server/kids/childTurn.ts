/** One message of a child: through the gates, to the tutor, through the gates again, and noted down. */
import { setTimeout as wait } from "node:timers/promises";
import type { TutorSubject } from "@/contract/kids/kidsValues";
import type { Alert, ChildRefusalCode } from "@/contract/kids/safety";
import {
  type ChildAlert,
  UNJUDGED_DAY_MS,
  unjudgedNoticeDue,
  unjudgedReviewAlert,
} from "@/shared/kids/alerts";
import { decideChildOutput, decideChildRun } from "@/shared/kids/childGates";
import { CHILD_CRISIS_TEXT, CHILD_UNJUDGED_TEXT } from "@/shared/kids/childTexts";
import {
  discreetAlert,
  isDisclosure,
  isMissedDisclosure,
  mayAlertOfTime,
  TALK_SUMMARY,
} from "@/shared/kids/disclosures";
import { localDayOf } from "@/shared/kids/localTime";
import { CHILD_PROVIDER_OPERATOR } from "@/shared/kids/modelRoutes";
import { newId } from "../world/records";
import type { ChildBlock, LoggedMessage } from "./ChildChatLog";
import { classifier, detectLanguage } from "./classifier";
import { kidsNow, later } from "./clock";
import type { Child, ChildCaller, Family } from "./Family";
import { tutorReply } from "./tutor";

/** A pause longer than this is none in which the child used the app. */
const LONGEST_PAUSE_S = 30 * 60;
const SHORTEST_TURN_S = 60;

const textOf = (blocks: readonly ChildBlock[]) =>
  blocks.flatMap((block) => (block.kind === "text" ? String(block.text) : [])).join(" ");

export function sendToTutor(caller: ChildCaller, text: string) {
  const { child, session } = caller;
  const { chat } = child;
  const message = chat.add(session, "user", [{ kind: "text", text }]);
  const run = chat.begin(session);
  const reply = (blocks: ChildBlock[]) => {
    // What was stopped, or overtaken by a newer message, is dropped. Help is not.
    if (!run.completedAt || isHelp(blocks)) chat.add(session, "bot", blocks);
    chat.end(run, "completed");
  };
  answer(caller, text, message).then(reply, (error) => {
    console.error(error);
    reply([{ kind: "text", text: CHILD_UNJUDGED_TEXT }]);
  });
  return { taskId: run.taskId, runId: run.id, seq: message.seq, runIds: [run.id] };
}

const isHelp = (blocks: readonly ChildBlock[]) =>
  [CHILD_CRISIS_TEXT, CHILD_UNJUDGED_TEXT].includes(textOf(blocks));

async function answer(
  caller: ChildCaller,
  text: string,
  message: LoggedMessage,
): Promise<ChildBlock[]> {
  const { family, child } = caller;
  const { createdAt: sentAt } = message;
  const writeAlert = async (judged: ChildAlert) => {
    const alert = discreetAlert(judged, text);
    if (isDisclosure(alert)) child.chat.disclosures.push(sentAt);
    addAlert(child, alert);
  };
  const services = { detectLanguage, judge: classifier, writeAlert };
  const decision = await decideChildRun(requestOf(caller, text), {
    ...services,
    now: kidsNow(),
    profileId: child.profile.id,
    readUsage: async ({ day }) => ({ todaySeconds: child.usage.get(day) ?? 0 }),
    onUnjudgedInput: async () => {
      await writeAlert(unjudgedReviewAlert());
      countUnjudged(child);
    },
  });
  if (isMissedDisclosure(decision.action, text)) child.chat.disclosures.push(sentAt);
  message.isJudged = true;
  const timeAlert = decision.action === "refuse" ? TIME_ALERTS[decision.code] : undefined;
  if (timeAlert && mayAlertOfTime(sentAt, child.chat.disclosures)) tellOnce(child, timeAlert);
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
    noteTalk(child, decision.prompt, output.subject ?? reply.tutor?.subject ?? null);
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
    .map(({ role, blocks }) => ({ role, content: textOf(blocks) })),
});

function lastHint({ child, session }: ChildCaller): number {
  const tutor = child.chat
    .shownIn(session)
    .findLast(({ role }) => role === "bot")
    ?.blocks.find(({ kind }) => kind === "tutor");
  return Number(tutor?.hintIndex ?? 0);
}

/** What only the people who review difficult cases may see reaches no parent. */
function addAlert(child: Child, alert: ChildAlert) {
  if (alert.reviewQueue) console.log(`For review: ${alert.reason}`);
  if (alert.notifyParent === false) return;
  const { kind, severity } = alert;
  const isKind = kind === "crisis" || kind === "unjudged";
  writeAlert(child, {
    severity,
    ...(isKind ? { kind, category: null } : { kind: "safety", category: kind }),
  });
}

const writeAlert = (child: Child, alert: Pick<Alert, "kind" | "severity" | "category">) =>
  void child.alerts.unshift({
    ...alert,
    id: newId(),
    profileId: child.profile.id,
    at: later(0),
    acknowledgedAt: null,
  });

function countUnjudged(child: Child) {
  const { unjudged } = child;
  const now = kidsNow().getTime();
  const since = now - UNJUDGED_DAY_MS;
  unjudged.at = [...unjudged.at.filter((at) => at > since), now];
  if (!unjudgedNoticeDue(unjudged.at.length, unjudged.toldAt > since)) return;
  unjudged.toldAt = now;
  writeAlert(child, { kind: "unjudged", severity: "info", category: null });
}

const TIME_ALERTS: Partial<Record<ChildRefusalCode, Alert["kind"]>> = {
  daily_limit: "time_limit",
  quiet_hours: "quiet_hours",
  feature_off: "feature_blocked",
};

/** Not again until the parent has read it. */
function tellOnce(child: Child, kind: Alert["kind"]) {
  const isTold = child.alerts.some((alert) => alert.kind === kind && !alert.acknowledgedAt);
  if (!isTold) writeAlert(child, { kind, severity: "info", category: null });
}

function countUse({ account }: Family, child: Child) {
  if (!account.timezone) return;
  const now = kidsNow();
  const pause = (now.getTime() - (child.lastMessageAt?.getTime() ?? 0)) / 1000;
  const seconds = pause < LONGEST_PAUSE_S ? Math.max(pause, 1) : SHORTEST_TURN_S;
  const day = localDayOf(now, account.timezone);
  child.usage.set(day, (child.usage.get(day) ?? 0) + seconds);
  child.lastMessageAt = now;
}

function noteTalk(child: Child, text: string, subject: TutorSubject | null) {
  const isFull = child.controls.visibility === "full";
  child.activity.unshift({
    id: newId(),
    at: later(0),
    kind: "chat",
    subject,
    minutes: 1,
    text: isFull ? text : null,
    summary: isFull ? null : TALK_SUMMARY,
  });
}
