/** What a parent hears of a child, and what goes to the people who review difficult cases instead. */
import type { Alert } from "@/contract/kids/safety";
import { type ChildAlert, UNJUDGED_DAY_MS, unjudgedNoticeDue } from "@/shared/kids/alerts";
import { alertsForParent, discreetAlert, isDisclosure } from "@/shared/kids/disclosures";
import { alertReason } from "@/shared/kids/kidsCopy";
import { newId } from "../world/records";
import { type LoggedMessage, textOf } from "./ChildChatLog";
import { kidsNow, later } from "./clock";
import type { Child } from "./Family";

export const shownAlerts = ({ alerts, chat }: Child) => alertsForParent(alerts, chat.disclosures);

const review = (reason: string) => console.log(`For review: ${reason}`);

/** What the judge has found in a message. */
export function raiseAlert(child: Child, message: LoggedMessage, judged: ChildAlert) {
  const alert = discreetAlert(judged, textOf(message));
  const { kind, severity, reason, reviewQueue } = alert;
  if (isDisclosure(alert)) withhold(child, message);
  else {
    const at = message.createdAt;
    const isKind = kind === "crisis" || kind === "unjudged";
    const about = isKind ? { kind, category: null } : ({ kind: "safety", category: kind } as const);
    const added = write(child, { at, severity, ...about });
    if (!shownAlerts(child).includes(added)) review(reason);
  }
  if (reviewQueue) review(reason);
}

/** Keeps a message from the parent, and takes back what has led there. */
export function withhold(child: Child, message: LoggedMessage) {
  const shown = shownAlerts(child);
  child.chat.told.add(message);
  const left = shownAlerts(child);
  for (const alert of shown) if (!left.includes(alert)) review(alertReason(alert));
}

/** The child has read whom to turn to. What led there is told by the alert alone. */
export function endTalk(child: Child, talk: readonly LoggedMessage[]) {
  for (const message of talk) message.isHelped = true;
  const ids = talk.map(({ id }) => id);
  child.activity = child.activity.filter(({ id, subject }) => subject || !ids.includes(id));
}

/** Not again until the parent has read it. */
export function tellOnce(child: Child, kind: Alert["kind"]) {
  const isTold = shownAlerts(child).some((alert) => alert.kind === kind && !alert.acknowledgedAt);
  if (!isTold) write(child, { at: later(0), kind, severity: "info", category: null });
}

function write(child: Child, about: Pick<Alert, "at" | "kind" | "severity" | "category">): Alert {
  const alert = { ...about, id: newId(), profileId: child.profile.id, acknowledgedAt: null };
  child.alerts.unshift(alert);
  return alert;
}

/** After all that could be done about it. */
export function countUnjudged(child: Child) {
  const { unjudged } = child;
  const now = kidsNow().getTime();
  const since = now - UNJUDGED_DAY_MS;
  unjudged.at = [...unjudged.at.filter((at) => at > since), now];
  if (!unjudgedNoticeDue(unjudged.at.length, unjudged.toldAt > since)) return;
  unjudged.toldAt = now;
  write(child, { at: later(0), kind: "unjudged", severity: "info", category: null });
}
