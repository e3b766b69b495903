/** What guards the actions of bots, and the secrets that bots may use. */
import { oc } from "@orpc/contract";
import { z } from "zod";
import { Id, settingsScopeInput } from "../base/records";
import { text } from "../base/text";
import { AgentSecretInputSchema, AgentSecretSchema } from "../bots/bots";
import {
  ActionApprovalRuleSchema,
  ActionAutoReviewSettingsSchema,
  ApprovalModeSchema,
  ApprovalRulePreviewSchema,
} from "../integrations/approvals";
import { StoredBotSecretName } from "../secrets/nameSchemas";
import {
  BotSecretMetadata,
  BotSecretPutInput,
  VaultPutInput,
  VaultRevealed,
  VaultRevealInput,
} from "../secrets/vault";
import { BotIdInput, OkResultSchema } from "./sharedInputs";

const IdInput = z.object({ id: Id });
const ToolNameSchema = text({ trim: true, min: 1, max: 200 });

/**
 * Describes the tools of a preview and also their wrapper. `readOnly` is added for the tools
 * alone, so it stays out of here.
 */
const SampleToolSchema = z.object({
  name: ToolNameSchema,
  connectorKind: ToolNameSchema.optional(),
});

/** Tries a change to a rule on an action, and changes nothing. */
const PreviewRuleInput = settingsScopeInput.extend({
  id: Id,
  effect: z.enum(["always_allow", "deny", "remove"]),
  sample: z.object({
    tools: z
      .array(SampleToolSchema.extend({ readOnly: z.boolean().optional() }))
      .min(1)
      .max(20),
    wrapper: SampleToolSchema.optional(),
    site: text({ trim: true, min: 1, max: 253 }).optional(),
  }),
});

/**
 * `matchKind` tells how `matchValue` is to be read, but the two are not checked against each other
 * here. The effect has no "remove", which a preview does accept, because removing a rule is a
 * procedure of its own.
 */
const SetRuleInput = settingsScopeInput.extend({
  effect: z.enum(["always_allow", "deny"]),
  matchKind: z.enum(["tool", "connector", "site"]),
  matchValue: text({ min: 1 }),
});

/**
 * `preview` and `remove` name a rule by its id, while `set` describes it by kind and value.
 */
export const approvalRules = {
  list: oc.input(settingsScopeInput.optional()).output(z.array(ActionApprovalRuleSchema)),
  preview: oc.input(PreviewRuleInput).output(ApprovalRulePreviewSchema),
  set: oc.input(SetRuleInput).output(ActionApprovalRuleSchema),
  remove: oc.input(settingsScopeInput.extend(IdInput.shape)).output(OkResultSchema),
};

/**
 * A field that is left out reaches the service as undefined, which differs from false. Don't give
 * these fields defaults: a request that mentions the mode alone would then carry values for the
 * switches as well.
 */
const SetAutoReviewInput = settingsScopeInput.extend({
  mode: ApprovalModeSchema.optional(),
  enabled: z.boolean().optional(),
  skipApprovals: z.boolean().optional(),
});

export const autoReview = {
  get: oc.input(settingsScopeInput.optional()).output(ActionAutoReviewSettingsSchema),
  set: oc.input(SetAutoReviewInput).output(ActionAutoReviewSettingsSchema),
};

/**
 * A secret is removed by its name within a settings scope, not by an id.
 */
export const vault = {
  list: oc.input(settingsScopeInput.optional()).output(z.array(BotSecretMetadata)),
  put: oc.input(VaultPutInput).output(BotSecretMetadata),
  /** The only procedure that gives back the value of a secret. */
  reveal: oc.input(VaultRevealInput).output(VaultRevealed),
  remove: oc.input(settingsScopeInput.extend({ name: StoredBotSecretName })).output(OkResultSchema),
};

/**
 * Gives the same metadata as the vault, but `botId` takes the place of the settings scope in
 * listing and removing. There is no counterpart to `reveal`.
 */
export const botSecrets = {
  list: oc.input(BotIdInput).output(z.array(BotSecretMetadata)),
  put: oc.input(BotSecretPutInput).output(BotSecretMetadata),
  remove: oc.input(BotIdInput.extend({ name: StoredBotSecretName })).output(OkResultSchema),
};

/**
 * The list takes neither a bot nor a scope, and removal goes by id, where the two groups above go
 * by name.
 */
export const agentSecrets = {
  list: oc.output(z.array(AgentSecretSchema)),
  put: oc.input(AgentSecretInputSchema).output(AgentSecretSchema),
  remove: oc.input(IdInput).output(OkResultSchema),
};
