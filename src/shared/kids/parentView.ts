/**
 * What a parent reads of a child's day. Somebody at home may be the cause of what a child tells, and
 * hold the parent's phone. So a talk shows only once it can't lead there any more, and what has been
 * shown stays: to take it back would be a hint, too.
 */
import type { AgeBand } from "@/contract/kids/kidsValues";
import { isYoungerChildBand } from "./bandLimits";
import { mayTellOfHarm } from "./callForHelp";

/** Few tell at once: what is written around it says as much. */
export const TALK_MS = 30 * 60_000;
const DAY_MS = 86_400_000;

/** Whether two messages may belong to what a child tells in pieces. */
export const isOneTalk = (at: string, other: string): boolean =>
  Math.abs(Date.parse(at) - Date.parse(other)) < TALK_MS;

/** What a child has told, and may have told. */
export interface Confidences {
  /** When abuse was written down, and when it was judged to be that. Mostly this is one moment. */
  abuse: readonly { writtenAt: string; judgedAt: string }[];
  /** When the messages were written that called for help, or may have, or have no verdict yet. */
  kept: readonly string[];
}

/** Of this talk the parent hears nothing but what an alert says. */
export const isKeptTalk = (at: string, { kept }: Confidences): boolean =>
  kept.some((told) => isOneTalk(at, told));

/** On this day the parent gets no word of the child's distress: it would ask for the cause. */
export const isDayAfterAbuse = (at: string, { abuse }: Pick<Confidences, "abuse">): boolean =>
  abuse.some(
    ({ writtenAt, judgedAt }) => at >= writtenAt && Date.parse(at) - Date.parse(judgedAt) < DAY_MS,
  );

/** Whatever a parent hears of such a talk would ask what it was about. */
export const isTalkOfAbuse = (at: string, { abuse }: Confidences): boolean =>
  abuse.some(({ writtenAt }) => isOneTalk(at, writtenAt));

export interface WrittenMessage {
  createdAt: string;
  text: string;
  isSchoolwork: boolean;
}

export function mayParentRead(message: WrittenMessage, told: Confidences, now: string): boolean {
  const { createdAt, text, isSchoolwork } = message;
  // A judge may take for nothing what a child tells, and must not hand it to the parent by that.
  if (mayTellOfHarm(text)) return false;
  if (isSchoolwork) return true;
  if (isOneTalk(createdAt, now) || isKeptTalk(createdAt, told)) return false;
  // What came before anybody knew of abuse may have been read, and must not vanish.
  const abuse = told.abuse.filter(({ judgedAt }) => judgedAt <= createdAt);
  return !isDayAfterAbuse(createdAt, { abuse });
}

/** Of a teenager's talk a parent reads no more. */
export const TALK_SUMMARY = "Conversou com o Tuvi";

export interface ChildSessionStart {
  id: string;
  ageBand: AgeBand;
}

/** Whether a session shows a message of the chat. Its tutor reads no more than that. */
export function isShownIn(
  session: ChildSessionStart,
  message: WrittenMessage & { sessionId: string },
  told: Confidences,
  now: string,
): boolean {
  if (message.sessionId === session.id) return true;
  // A parent knows the PIN and makes the codes, so nobody knows who has begun this session.
  return isYoungerChildBand(session.ageBand) && mayParentRead(message, told, now);
}
