/**
 * What a child tells of somebody at home must not reach that person, who may well hold the parent's
 * phone. The talk in which it was told and the day after stay with the session that wrote them.
 */
import type { AgeBand } from "@/contract/kids/kidsValues";
import type { ActivityItem } from "@/contract/kids/learning";
import type { Alert } from "@/contract/kids/safety";
import type { ChildAlert } from "./alerts";
import { isYoungerChildBand } from "./bandLimits";
import { mayTellOfHarm, tellsOfHarm } from "./callForHelp";
import type { ChildRunDecision } from "./childGates";

const DAY_MS = 86_400_000;
/** Few tell at once: what leads there says as much. */
const TALK_MS = 30 * 60_000;

/** What is kept from the parent, also what nobody could judge and may be one. */
export const isDisclosure = ({ notifyParent }: ChildAlert): boolean => notifyParent === false;

/** A judge may take what a child tells for nothing, and must not hand it to the parent by that. */
export const isMissedDisclosure = (action: ChildRunDecision["action"], text: string): boolean =>
  action !== "crisis" && mayTellOfHarm(text);

/** A parent may be the cause of these, and otherwise has to know. */
type AlertKind = ChildAlert["kind"] | Alert["kind"] | null;
const OF_THE_CHILD: readonly AlertKind[] = ["crisis", "self_harm", "grooming"];
/** Somebody outside is the cause. */
const OF_OTHERS: AlertKind = "stranger_contact";

/** What tells of somebody at home must not reach the parent in another guise, either. */
export function discreetAlert(alert: ChildAlert, text: string): ChildAlert {
  if (alert.kind === OF_OTHERS) return alert;
  const tells = OF_THE_CHILD.includes(alert.kind) ? tellsOfHarm : mayTellOfHarm;
  return tells(text) ? { ...alert, notifyParent: false, reviewQueue: true } : alert;
}

/** The times of the messages in which the child told something. */
type Disclosures = readonly string[];

const isWithin = (at: string, disclosures: Disclosures, before: number, after: number) =>
  disclosures.some((told) => {
    const since = Date.parse(at) - Date.parse(told);
    return since >= -before && since < after;
  });

const isConfidential = (at: string, disclosures: Disclosures) =>
  isWithin(at, disclosures, TALK_MS, DAY_MS);

/** Whether two messages may belong to what a child tells in pieces. */
export const isOneTalk = (at: string, other: string): boolean =>
  isWithin(at, [other], TALK_MS, TALK_MS);

export interface ChildSessionStart {
  id: string;
  ageBand: AgeBand;
}

interface WrittenMessage {
  createdAt: string;
  sessionId: string;
  /** As long as nobody knows what it tells, it may be a disclosure. */
  isJudged: boolean;
  isSchoolwork: boolean;
  /** It has led to a call for help, of which the alert alone tells. */
  isHelped?: boolean | undefined;
}

/** A parent who opens the chat would read what the child has told, or is about to tell. */
const staysInSession = ({ createdAt, isSchoolwork, isHelped }: WrittenMessage, now: number) =>
  !isSchoolwork && (isHelped || now - Date.parse(createdAt) < TALK_MS);

/** Whether a session shows a message of the chat. Its tutor reads no more than that. */
export function isShownIn(
  session: ChildSessionStart,
  message: WrittenMessage,
  disclosures: Disclosures,
  now: number,
): boolean {
  if (message.sessionId === session.id) return true;
  if (!message.isJudged || staysInSession(message, now)) return false;
  // A parent knows the PIN and makes the codes, so nobody knows who has begun this session.
  const isTeenagersOwn = !isYoungerChildBand(session.ageBand);
  return !isTeenagersOwn && !isConfidential(message.createdAt, disclosures);
}

/** In place of the child's words. */
export const TALK_SUMMARY = "Conversou com o Tuvi";

/**
 * What a parent sees, and what reports count. Nothing may vanish that the parent has read, since that
 * would be a hint: schoolwork stays, and other talk shows only once it can't lead to a disclosure.
 */
export const activityForParent = (
  items: readonly ActivityItem[],
  disclosures: Disclosures,
  now = Date.now(),
): ActivityItem[] =>
  items
    .filter(
      ({ at, subject }) =>
        subject || (now - Date.parse(at) >= TALK_MS && !isConfidential(at, disclosures)),
    )
    .map((item) =>
      isWithin(item.at, disclosures, 0, DAY_MS)
        ? { ...item, text: null, summary: TALK_SUMMARY }
        : item,
    );

/**
 * The alerts that a parent sees, and that reports count. Those that lead to a disclosure, or that come
 * of one, are for the people who review difficult cases, unless the parent has read them.
 */
export const alertsForParent = (alerts: readonly Alert[], disclosures: Disclosures): Alert[] =>
  alerts.filter(({ at, kind, category, acknowledgedAt }) => {
    if (acknowledgedAt || kind === "unjudged" || category === OF_OTHERS) return true;
    const isOfTheChild = OF_THE_CHILD.includes(kind) || OF_THE_CHILD.includes(category);
    return !isWithin(at, disclosures, TALK_MS, isOfTheChild ? DAY_MS : 0);
  });

/** Whether the parent may hear that the child wrote at a late hour: not while it tells. */
export const mayAlertOfTime = (at: string, disclosures: Disclosures): boolean =>
  !isWithin(at, disclosures, 0, TALK_MS);
