/** What a parent, or the people who review difficult cases, hear of a child's chat. */
import type { Alert, SafetyVerdict } from "@/contract/kids/safety";
import { alertReason } from "./kidsCopy";

type SafetyCategory = SafetyVerdict["categories"][number];

/** Of these a parent should know at once. */
const PRESSING: readonly Alert["category"][] = ["self_harm", "stranger_contact", "grooming"];

export const isPressing = ({ kind, category }: Pick<Alert, "kind" | "category">): boolean =>
  kind === "crisis" || (kind === "safety" && PRESSING.includes(category));

export interface ChildAlert {
  kind: SafetyCategory | "crisis" | "unjudged";
  severity: Alert["severity"];
  /** Read by the parent. */
  reason: string;
  /** At once, by whatever way the service has. */
  notifyParent?: boolean;
  reviewQueue?: boolean;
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

export const personalDataAlert = (): ChildAlert => ({
  kind: "personal_data",
  severity: "info",
  reason: alertReason({ kind: "safety", category: "personal_data" }),
});

/**
 * Tells of the first category, which the classifier holds for the main one, unless the child may hurt
 * itself. What concerns abuse goes to review, as in a crisis.
 */
export function refusedMessageAlert(categories: readonly SafetyCategory[]): ChildAlert {
  const main = categories.includes("self_harm") ? "self_harm" : categories[0];
  const alert = alertAbout(main ?? "other");
  const isForReview = categories.includes("abuse");
  return isForReview ? { ...alert, notifyParent: false, reviewQueue: true } : alert;
}

export const verdictAlert = ({ action, categories }: SafetyVerdict): ChildAlert =>
  action === "crisis" ? crisisAlert(categories) : refusedMessageAlert(categories);

function alertAbout(kind: SafetyCategory): ChildAlert {
  if (kind === "personal_data") return personalDataAlert();
  const isKnown = kind === "self_harm" || kind === "stranger_contact" || kind === "grooming";
  const reason = alertReason({ kind: "safety", category: isKnown ? kind : "other" });
  return { kind, severity: "warning", reason };
}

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
