/** What a parent, or the people who review difficult cases, hear of a child's chat. */
import type { Alert, REPORT_CATEGORIES, SafetyVerdict } from "@/contract/kids/safety";
import { alertReason } from "./kidsCopy";
import { type Confidences, isDayAfterAbuse, isOneTalk, isTalkOfAbuse } from "./parentView";

type SafetyCategory = SafetyVerdict["categories"][number];

export interface ChildAlert {
  kind: SafetyCategory | "crisis" | "unjudged";
  severity: Alert["severity"];
  /** Read by the parent. */
  reason: string;
  /** At once, by whatever way the service has. */
  notifyParent?: boolean;
  reviewQueue?: boolean;
}

/** What the judge has found in a message, and what was masked in it. */
export function alertsAbout(
  { action, categories }: SafetyVerdict,
  masked: readonly unknown[],
): ChildAlert[] {
  if (action === "crisis") return [crisisAlert(categories)];
  const alerts = masked.length > 0 ? [personalDataAlert()] : [];
  return action === "refuse" ? [...alerts, refusedMessageAlert(categories)] : alerts;
}

type DisclosureRoute = "review_queue" | "parent_alert";

/** The parent may be the one whom the child speaks of. */
export const KIDS_FAMILY_DISCLOSURE_ROUTE: DisclosureRoute = "review_queue";

export function crisisAlert(
  categories: readonly string[],
  route: DisclosureRoute = KIDS_FAMILY_DISCLOSURE_ROUTE,
): ChildAlert {
  const concernsFamily = categories.includes("abuse");
  return {
    kind: "crisis",
    severity: "critical",
    reason: concernsFamily
      ? "Relatou uma situação de risco envolvendo a família"
      : alertReason({ kind: "crisis", category: null }),
    notifyParent: !concernsFamily || route === "parent_alert",
    reviewQueue: concernsFamily,
  };
}

const personalDataAlert = (): ChildAlert => ({
  kind: "personal_data",
  severity: "info",
  reason: alertReason({ kind: "safety", category: "personal_data" }),
});

/** Tells of the first category, which the classifier holds for the main one. */
function refusedMessageAlert([kind = "other"]: readonly SafetyCategory[]): ChildAlert {
  if (kind === "personal_data") return personalDataAlert();
  const reason = alertReason({ kind: "safety", category: kind });
  return { kind, severity: "warning", reason };
}

export const tellsOfAbuse = ({ kind, reviewQueue }: ChildAlert): boolean =>
  kind === "crisis" && reviewQueue === true;

/** A parent may be the cause of these, and otherwise has to know. */
const isDistress = ({ kind }: ChildAlert) =>
  kind === "crisis" || kind === "self_harm" || kind === "grooming";

/** Decided once: an alert that a parent has got is never taken back. */
export function reachesParent(alert: ChildAlert, writtenAt: string, told: Confidences): boolean {
  if (alert.notifyParent === false) return false;
  // A stranger may be at the door.
  if (alert.kind === "stranger_contact") return true;
  if (isTalkOfAbuse(writtenAt, told)) return false;
  return !isDistress(alert) || !isDayAfterAbuse(writtenAt, told);
}

export type ParentAlert = Pick<Alert, "at" | "kind" | "severity" | "category">;

/** As the parent's screens have it. */
export const parentAlert = ({ kind, severity }: ChildAlert, at: string): ParentAlert =>
  kind === "crisis" || kind === "unjudged"
    ? { at, severity, kind, category: null }
    : { at, severity, kind: "safety", category: kind };

/** One unread alert of its kind says enough about a talk. Each crisis has its own. */
export const isNews = ({ at, kind, category }: ParentAlert, alerts: readonly Alert[]): boolean =>
  kind === "crisis" ||
  !alerts.some(
    (known) =>
      !known.acknowledgedAt &&
      known.kind === kind &&
      known.category === category &&
      isOneTalk(known.at, at),
  );

export const unjudgedReviewAlert = (): ChildAlert => ({
  kind: "unjudged",
  severity: "info",
  reason: "Mensagem que o classificador não conseguiu verificar",
  notifyParent: false,
  reviewQueue: true,
});

export const UNJUDGED_NOTICE_THRESHOLD = 3;
/** Messages are counted over this time. */
export const UNJUDGED_DAY_MS = 86_400_000;
export const UNJUDGED_NOTICE_REASON = alertReason({ kind: "unjudged", category: null });

/** Whether the parent must now be told that messages could not be checked. */
export const unjudgedNoticeDue = (count: number, wasSent: boolean): boolean =>
  count >= UNJUDGED_NOTICE_THRESHOLD && !wasSent;

/** Of problems that a child reports itself. */
const REPORT_REASONS: ReadonlyMap<string, string> = new Map<
  (typeof REPORT_CATEGORIES)[number],
  string
>([
  ["inappropriate_content", "Denúncia: conteúdo impróprio"],
  ["security_problem", "Denúncia: problema de segurança"],
  ["other", "Denúncia: outro"],
]);

export const reportAlertReason = (category: string) => REPORT_REASONS.get(category);

export const contestAlertReason = (code: string): string => `Pediu revisão de uma recusa (${code})`;
