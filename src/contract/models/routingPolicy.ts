/**
 * Which models, called routes, may serve which kind of step of a run, and in which region they must
 * stand. A space has a policy, else its organisation, else the operator.
 */
import { z } from "zod";
import { text } from "../base/text";

export const InferenceStepKindSchema = z.enum([
  "triage",
  "summarization",
  "deep_reasoning",
  "coding",
  "computer_control",
  "embeddings",
]);
export type InferenceStepKind = z.infer<typeof InferenceStepKindSchema>;

export const InferenceTierSchema = z.enum(["economy", "frontier"]);
export type InferenceTier = z.infer<typeof InferenceTierSchema>;

export const InferenceCapabilitySchema = z.enum(["chat", "embeddings"]);
export const InferencePolicyScopeSchema = z.enum(["account", "space"]);

/** What is known about a step before a model is chosen for it. */
export const InferenceStepSignalsSchema = z.object({
  /** Overrules everything below. */
  kind: InferenceStepKindSchema.optional(),
  tools: z
    .array(text({ trim: true, min: 1, max: 200 }))
    .max(512)
    .optional(),
  computerUse: z.boolean().optional(),
  embedding: z.boolean().optional(),
});
export type InferenceStepSignals = z.infer<typeof InferenceStepSignalsSchema>;

export const RegionCodeSchema = z
  .string()
  .trim()
  .regex(/^[a-z]{2}$/, "Residency must be a lowercase two-letter region code");

const RouteIdSchema = text({ trim: true, min: 1, max: 128 });

export const InferenceRouteSchema = z.object({
  id: RouteIdSchema,
  provider: text({ trim: true, min: 1, max: 128 }),
  modelId: text({ trim: true, min: 1, max: 512 }),
  tier: InferenceTierSchema,
  capability: InferenceCapabilitySchema.default("chat"),
  /** Where the route runs. */
  residency: RegionCodeSchema.nullish(),
  credentialId: text({ trim: true, min: 1, max: 128 }).optional(),
  baseUrl: text({ trim: true, min: 1, max: 2048 }).optional(),
  /** Lower is tried first; absent counts as 0. */
  priority: z.int().min(0).max(10_000).optional(),
});
export type InferenceRoute = z.infer<typeof InferenceRouteSchema>;

export const InferenceRoutesSchema = z.array(InferenceRouteSchema).max(256);

export const InferenceResidencyPolicySchema = z.object({
  region: RegionCodeSchema,
  allowCrossBorder: z.boolean().optional(),
});
export type InferenceResidencyPolicy = z.infer<typeof InferenceResidencyPolicySchema>;

export const InferenceTierOverridesSchema = z.partialRecord(
  InferenceStepKindSchema,
  InferenceTierSchema,
);

/** The one route that serves a kind of step, by its id. */
export const InferencePinOverridesSchema = z.partialRecord(InferenceStepKindSchema, RouteIdSchema);

export const InferenceRoutingPolicySchema = z.object({
  routes: InferenceRoutesSchema,
  tiers: InferenceTierOverridesSchema.optional(),
  pins: InferencePinOverridesSchema.optional(),
  /** Absent when data may go anywhere. */
  residency: InferenceResidencyPolicySchema.optional(),
  /** Only false keeps a step from being tried on a second route. */
  fallback: z.boolean().optional(),
});
export type InferenceRoutingPolicy = z.infer<typeof InferenceRoutingPolicySchema>;

export const InferencePolicyInputSchema = z.object({
  scope: InferencePolicyScopeSchema.default("space"),
  residency: RegionCodeSchema.nullish(),
  allowCrossBorder: z.boolean().optional(),
  routes: InferenceRoutesSchema.optional(),
  tiers: InferenceTierOverridesSchema.optional(),
  pins: InferencePinOverridesSchema.optional(),
});

export const InferencePolicyViewSchema = z.object({
  scope: InferencePolicyScopeSchema,
  /** Where the policy in force comes from. */
  source: z.enum(["space", "organization", "operator"]),
  effective: InferenceRoutingPolicySchema,
  /** Null when none is set at this scope. */
  own: InferenceRoutingPolicySchema.nullable(),
  canManage: z.boolean(),
});
/** As the service sends it: members with a default may be missing. */
export type InferencePolicyView = z.input<typeof InferencePolicyViewSchema>;
