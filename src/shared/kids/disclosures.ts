/**
 * What a child tells of somebody at home must not reach that person, who may well hold the parent's
 * phone. The talk in which it was told and the day after stay with the session that wrote them.
 */
import type { AgeBand } from "@/contract/kids/kidsValues";
import type { ActivityItem } from "@/contract/kids/learning";
import type { ChildAlert } from "./alerts";
import { isYoungerChildBand } from "./bandLimits";
import { tellsOfHarm } from "./callForHelp";
import type { ChildRunDecision } from "./childGates";

const DAY_MS = 86_400_000;
/** Few tell at once: what leads there says as much. */
const TALK_MS = 30 * 60_000;

/** What is kept from the parent, also what nobody could judge and may be one. */
export const isDisclosure = ({ notifyParent }: ChildAlert): boolean => notifyParent === false;

/** A judge may take what a child tells for nothing, and must not hand it to the parent by that. */
export const isMissedDisclosure = (action: ChildRunDecision["action"], text: string): boolean =>
  action !== "crisis" && tellsOfHarm(text);

/** The parent hears of these whatever else a message tells. */
const ALWAYS_TOLD: readonly ChildAlert["kind"][] = ["crisis", "stranger_contact", "grooming"];

/** What tells of somebody at home must not reach the parent as a broken rule, either. */
export const discreetAlert = (alert: ChildAlert, text: string): ChildAlert =>
  !ALWAYS_TOLD.includes(alert.kind) && tellsOfHarm(text)
    ? { ...alert, notifyParent: false, reviewQueue: true }
    : alert;

/** The times of the messages in which the child told something. */
type Disclosures = readonly string[];

const isWithin = (at: string, disclosures: Disclosures, before: number, after: number) =>
  disclosures.some((told) => {
    const since = Date.parse(at) - Date.parse(told);
    return since >= -before && since < after;
  });

const isConfidential = (at: string, disclosures: Disclosures) =>
  isWithin(at, disclosures, TALK_MS, DAY_MS);

export interface ChildSessionStart {
  id: string;
  ageBand: AgeBand;
  /** With the family PIN, on the parent's device. */
  isByPin: boolean;
}

interface WrittenMessage {
  createdAt: string;
  sessionId: string;
  /** As long as nobody knows what it tells, it may be a disclosure. */
  isJudged: boolean;
}

/** Whether a session shows a message of the chat. Its tutor reads no more than that. */
export function isShownIn(
  session: ChildSessionStart,
  message: WrittenMessage,
  disclosures: Disclosures,
): boolean {
  if (message.sessionId === session.id) return true;
  if (!message.isJudged) return false;
  const isTeenagersOwn = session.isByPin && !isYoungerChildBand(session.ageBand);
  return !isTeenagersOwn && !isConfidential(message.createdAt, disclosures);
}

/** In place of the child's words. */
export const TALK_SUMMARY = "Conversou com o Tuvi";

/**
 * What a parent sees, and what reports count. Schoolwork stays: that it is gone, or no longer quoted
 * where the parent has read it already, would be a hint.
 */
export const activityForParent = (
  items: readonly ActivityItem[],
  disclosures: Disclosures,
): ActivityItem[] =>
  items
    .filter(({ at, subject }) => subject || !isConfidential(at, disclosures))
    .map((item) =>
      isWithin(item.at, disclosures, 0, DAY_MS)
        ? { ...item, text: null, summary: TALK_SUMMARY }
        : item,
    );

/** Whether the parent may hear that the child wrote at a late hour: not while it tells. */
export const mayAlertOfTime = (at: string, disclosures: Disclosures): boolean =>
  !isWithin(at, disclosures, 0, TALK_MS);
