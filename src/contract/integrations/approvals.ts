/** Standing rules for what bots may do without asking, and what happens where no rule says. */
import { z } from "zod";
import { Id } from "../base/records";

const EFFECTS = ["always_allow", "require_approval", "deny"] as const;

export const ActionApprovalRuleSchema = z.object({
  id: Id,
  effect: z.enum(EFFECTS),
  matchKind: z.enum(["tool", "connector", "category", "site"]),
  matchValue: z.string(),
  createdAt: z.string(),
});
export type ActionApprovalRule = z.infer<typeof ActionApprovalRuleSchema>;

/** "default": no rule decides. */
const DecidedBy = z.enum([...EFFECTS, "default"]);
export const ApprovalRulePreviewSchema = z.object({ before: DecidedBy, after: DecidedBy });

export const ApprovalModeSchema = z.enum(["never", "auto", "ask"]);

export const ActionAutoReviewSettingsSchema = z.object({
  mode: ApprovalModeSchema,
  enabled: z.boolean(),
  checkerAvailable: z.boolean(),
  skipApprovals: z.boolean(),
});
