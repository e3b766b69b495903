/** How rules and their outcomes read. */
import type { ActionApprovalRule } from "@/contract/integrations/approvals";
import { t } from "@/i18n/translate";
import { humanizeToolName, LABELLED_TOOL_NAMES, toolLabel } from "@/shared/live/toolLabels";

export type Candidate = "always_allow" | "deny" | "remove";

export const EFFECT_LABELS = {
  always_allow: "Allow",
  deny: "Block",
  require_approval: "Ask",
} as const;

export const CANDIDATE_LABELS: Record<Candidate, string> = {
  always_allow: "Allow",
  deny: "Block",
  remove: "Remove",
};

export const OUTCOME_LABELS = {
  always_allow: "Allow rule",
  deny: "Block rule",
  require_approval: "Ask rule",
  default: "No matching rule",
} as const;

/** Whole categories can't be set from here. */
export const candidatesFor = ({ matchKind }: Pick<ActionApprovalRule, "matchKind">): Candidate[] =>
  matchKind === "category" ? ["remove"] : ["always_allow", "deny", "remove"];

export function ruleTitle({
  matchKind,
  matchValue,
}: Pick<ActionApprovalRule, "matchKind" | "matchValue">): string {
  if (matchKind !== "tool") return matchValue;
  return LABELLED_TOOL_NAMES.includes(matchValue)
    ? t(toolLabel(matchValue, "en"))
    : humanizeToolName(matchValue);
}

/** One rule remains for what it matches: the one that the service has just stored. */
export const withStoredRule = (
  rules: readonly ActionApprovalRule[],
  changed: ActionApprovalRule,
  stored: ActionApprovalRule,
): ActionApprovalRule[] =>
  rules.flatMap((rule) => {
    if (rule.id === changed.id) return [stored];
    const isSame = rule.matchKind === stored.matchKind && rule.matchValue === stored.matchValue;
    return isSame ? [] : [rule];
  });
