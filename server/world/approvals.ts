/** How far bots may act unasked: a mode, and what was allowed or blocked for good. */
import type { ActionApprovalRule } from "@/contract/integrations/approvals";
import {
  type ApprovalMode,
  applyJudgeDecision,
  outboundSiteGate,
  planActionGate,
} from "@/shared/approvals/actionGate";
import { resolveActionApprovalDetail } from "@/shared/approvals/approvalRules";
import { type OwnSettings, ownSettings, type Place, scopeInForce } from "./ownSettings";
import { newId, now } from "./records";

export interface Approvals {
  mode: ApprovalMode;
  rules: ActionApprovalRule[];
}

/** A space that gets its own begins with what held for it before. */
export const approvalsOf: OwnSettings<Approvals> = ownSettings((place, scope) => {
  if (scope === "account") return { mode: "ask", rules: [] };
  const { mode, rules } = approvalsOf(place, { scope: "account" });
  return { mode, rules: rules.map((rule) => ({ ...rule, id: newId() })) };
});

export const approvalsInForce = (place: Place) =>
  approvalsOf(place, scopeInForce(place, "confirmations"));

/** One rule remains for each thing that rules can match. */
export function storeRule(
  approvals: Approvals,
  rule: Omit<ActionApprovalRule, "id" | "createdAt">,
): ActionApprovalRule {
  const stored = { ...rule, id: newId(), createdAt: now() };
  const at = approvals.rules.findIndex(
    ({ matchKind, matchValue }) => matchKind === rule.matchKind && matchValue === rule.matchValue,
  );
  approvals.rules.splice(at < 0 ? approvals.rules.length : at, at < 0 ? 0 : 1, stored);
  return stored;
}

/** Whether a bot may reach a web site with something that can't be taken back. */
export function gateFor(place: Place, call: { toolName: string; site: string }) {
  const { mode, rules } = approvalsInForce(place);
  const gate = planActionGate({
    resolved: resolveActionApprovalDetail({ ...call, rules }),
    mode,
    mandatory: false,
    steerable: false,
    checkerConfigured: true,
    newDestination: outboundSiteGate({ trusted: false, rules, site: call.site }) === "new",
    consequential: true,
    reviewOnly: false,
  });
  // This server's checker lets everything pass.
  return gate === "judge" ? applyJudgeDecision({ decision: "pass", consequential: true }) : gate;
}
