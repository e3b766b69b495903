import { ORPCError } from "@orpc/server";
import {
  approvalModeFromPreference,
  approvalPreferenceFromMode,
} from "@/shared/approvals/actionGate";
import { previewActionApprovalRule } from "@/shared/approvals/approvalRules";
import { type Approvals, approvalsOf, storeRule } from "../world/approvals";
import { type Handlers, OK } from "./caller";

const settingsOf = ({ mode }: Approvals) => ({
  mode,
  checkerAvailable: true,
  ...approvalPreferenceFromMode(mode),
});

function ruleOf({ rules }: Approvals, id: string) {
  const rule = rules.find((each) => each.id === id);
  if (!rule) throw new ORPCError("NOT_FOUND", { message: "Rule not found" });
  return rule;
}

export const approvalProcedures: Handlers = {
  "autoReview/get": (input = {}, caller) => settingsOf(approvalsOf(caller, input)),
  "autoReview/set": ({ mode, ...preference }, caller) => {
    const approvals = approvalsOf(caller, preference);
    const { enabled, skipApprovals } = { ...settingsOf(approvals), ...preference };
    approvals.mode = mode ?? approvalModeFromPreference({ enabled, skipApprovals });
    return settingsOf(approvals);
  },
  "approvalRules/list": (input = {}, caller) => approvalsOf(caller, input).rules,
  "approvalRules/set": ({ scope, ...rule }, caller) =>
    storeRule(approvalsOf(caller, { scope }), rule),
  "approvalRules/remove": ({ id, scope }, caller) => {
    const approvals = approvalsOf(caller, { scope });
    approvals.rules = approvals.rules.filter((rule) => rule !== ruleOf(approvals, id));
    return OK;
  },
  "approvalRules/preview": ({ scope, id, effect, sample }, caller) => {
    const approvals = approvalsOf(caller, { scope });
    return previewActionApprovalRule(
      approvals.rules,
      ruleOf(approvals, id),
      effect,
      sample as never,
    );
  },
};
