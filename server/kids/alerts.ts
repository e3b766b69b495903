/** What a parent hears of a child, and what goes to the people who review difficult cases instead. */
import {
  type ChildAlert,
  isNews,
  type ParentAlert,
  parentAlert,
  reachesParent,
  tellsOfAbuse,
  UNJUDGED_DAY_MS,
  unjudgedNoticeDue,
} from "@/shared/kids/alerts";
import { newId } from "../world/records";
import type { LoggedMessage } from "./ChildChatLog";
import { kidsNow, later } from "./clock";
import type { Child } from "./Family";

/** What the judge has found in a message. */
export function raiseAlert(child: Child, { createdAt }: LoggedMessage, alert: ChildAlert) {
  const { chat } = child;
  const isForParent = reachesParent(alert, createdAt, chat.told);
  if (tellsOfAbuse(alert)) chat.abuse.push({ writtenAt: createdAt, judgedAt: later(0) });
  if (isForParent) tellParent(child, parentAlert(alert, createdAt));
  if (!isForParent || alert.reviewQueue) console.log(`For review: ${alert.reason}`);
}

export function tellParent({ alerts, profile }: Child, alert: ParentAlert) {
  if (!isNews(alert, alerts)) return;
  alerts.unshift({ ...alert, id: newId(), profileId: profile.id, acknowledgedAt: null });
}

/** After all that could be done about it. */
export function countUnjudged(child: Child) {
  const { unjudged } = child;
  const now = kidsNow().getTime();
  const since = now - UNJUDGED_DAY_MS;
  unjudged.at = [...unjudged.at.filter((at) => at > since), now];
  if (!unjudgedNoticeDue(unjudged.at.length, unjudged.toldAt > since)) return;
  unjudged.toldAt = now;
  tellParent(child, { at: later(0), kind: "unjudged", severity: "info", category: null });
}
