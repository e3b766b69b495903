/** Chooses the models that may serve a step of a run, in the order in which they are tried. */
import type { z } from "zod";
import {
  type InferencePolicyInputSchema,
  type InferenceResidencyPolicy,
  type InferenceRoute,
  type InferenceRoutingPolicy,
  InferenceRoutingPolicySchema,
  type InferenceStepKind,
  type InferenceStepSignals,
  type InferenceTier,
} from "./routingPolicy";

/**
 * Used for a step whose kind has no entry in the policy's tiers. The Record type makes a new kind
 * fail to compile until it is given a tier here.
 */
export const INFERENCE_DEFAULT_TIERS: Readonly<Record<InferenceStepKind, InferenceTier>> = {
  triage: "economy",
  summarization: "economy",
  deep_reasoning: "frontier",
  coding: "frontier",
  computer_control: "frontier",
  embeddings: "economy",
};

/** The first family decides of which the step uses any tool. */
const TOOL_FAMILIES: readonly [kind: InferenceStepKind, tools: ReadonlySet<string>][] = [
  [
    "computer_control",
    new Set([
      "computer_observe",
      "computer_act",
      "browser_navigate",
      "browser_snapshot",
      "browser_act",
      "open_path",
      "launch_app",
    ]),
  ],
  [
    "coding",
    new Set([
      "shell",
      "user_computer_shell",
      "list_files",
      "read_file",
      "write_file",
      "attach_file",
      "create_document",
    ]),
  ],
  [
    "deep_reasoning",
    new Set(["web_search", "web_fetch", "cloud_agent_launch", "cloud_agent_reply", "task_catalog"]),
  ],
  [
    "summarization",
    new Set([
      "search_history",
      "read_history",
      "recall_memory",
      "scratchpad_list",
      "board_tickets",
      "ticket_get",
      "skill_read",
    ]),
  ],
];

/**
 * The signals are asked from the most explicit to the vaguest, and the first that answers wins. A
 * step with embedding and computerUse both set is therefore "embeddings", and one without any
 * useful signal is "triage".
 */
export function classifyInferenceStep(signals: InferenceStepSignals): InferenceStepKind {
  if (signals.kind) return signals.kind;
  if (signals.embedding) return "embeddings";
  if (signals.computerUse) return "computer_control";
  // The search runs over the families, so their order ranks the tools: web_search with shell gives
  // "coding", since that family precedes "deep_reasoning". Moving a family changes how mixed steps
  // are judged.
  const family = TOOL_FAMILIES.find(([, tools]) => signals.tools?.some((tool) => tools.has(tool)));
  return family?.[0] ?? "triage";
}

/**
 * The input side of the schema, in which members with a default, such as a route's capability, may
 * be missing. Scope is left out because the policy built from this has no such member.
 */
type StoredInferencePolicy = Omit<z.input<typeof InferencePolicyInputSchema>, "scope">;

/** A policy that is broken anywhere serves nothing: it might have kept data in its region. */
export function inferencePolicyFromStored(stored?: StoredInferencePolicy): InferenceRoutingPolicy {
  // The flat region and border flag are joined into one residency object below. Without a region
  // the flag is dropped, as there is no border to cross.
  const { residency, allowCrossBorder = false, routes = [], tiers, pins } = stored ?? {};
  const policy = InferenceRoutingPolicySchema.safeParse({
    routes,
    tiers,
    pins,
    residency: residency ? { region: residency, allowCrossBorder } : undefined,
  });
  // A failed parse has no data, so pins and tiers vanish along with the routes, and planning with
  // the result throws "no-route".
  return policy.data ?? { routes: [] };
}

/**
 * Either member is enough, and an empty text counts as absent.
 */
export function routeBindsConnection(route: InferenceRoute): boolean {
  return Boolean(route.credentialId || route.baseUrl);
}

/** Only a route that names its connection is known to stay where it says it runs. */
export function routeSatisfiesResidency(
  route: InferenceRoute,
  residency: InferenceResidencyPolicy | undefined,
): boolean {
  if (!residency || residency.allowCrossBorder) return true;
  // A route without a region of its own never matches, as null and undefined equal no region code.
  return routeBindsConnection(route) && route.residency === residency.region;
}

type InferenceRoutingErrorCode = "unknown-pin" | "no-route" | "residency-blocked";

/**
 * Carries a code for callers to branch on, with the step and tier that were being planned, so that
 * nobody has to read the message.
 */
export class InferenceRoutingError extends Error {
  override name = "InferenceRoutingError";

  constructor(
    readonly code: InferenceRoutingErrorCode,
    message: string,
    readonly step?: InferenceStepKind,
    readonly tier?: InferenceTier,
  ) {
    super(message);
  }
}

/**
 * Recognises instances of the class only; an error that was serialised and rebuilt as a plain
 * object does not pass.
 */
export function isInferenceRoutingError(value: unknown): value is InferenceRoutingError {
  return value instanceof InferenceRoutingError;
}

/**
 * The outcome of a successful plan. Its routes are never empty, because planning throws when
 * nothing is left to try.
 */
export interface InferenceRoutePlan {
  step: InferenceStepKind;
  tier: InferenceTier;
  /** In the order in which they are to be tried. */
  routes: InferenceRoute[];
  source: "pin" | "tier";
}

/**
 * Settles the kind of step first, since tier and pin are both looked up by it. A pin then replaces
 * the whole selection by tier, and its failure is thrown rather than made good with other routes.
 */
export function planInferenceRoute(
  policy: InferenceRoutingPolicy,
  signals: InferenceStepSignals,
): InferenceRoutePlan {
  const step = classifyInferenceStep(signals);
  const tier = policy.tiers?.[step] ?? INFERENCE_DEFAULT_TIERS[step];
  const pin = policy.pins?.[step];
  return pin === undefined
    ? { step, tier, source: "tier", routes: routesOfTier(policy, step, tier) }
    : pinnedPlan(policy, step, tier, pin);
}

/** A pin is the user's own choice, so neither tier nor capability is compared. */
function pinnedPlan(
  policy: InferenceRoutingPolicy,
  step: InferenceStepKind,
  tier: InferenceTier,
  pin: string,
): InferenceRoutePlan {
  const route = policy.routes.find((one) => one.id === pin);
  if (!route) {
    const message = `No route named "${pin}" is available for this workspace.`;
    throw new InferenceRoutingError("unknown-pin", message, step, tier);
  }
  if (!routeSatisfiesResidency(route, policy.residency)) {
    const message = `The pinned route for ${step} does not serve the workspace's region.`;
    // From here on the tier reported is that of the pinned route, which may differ from the
    // step's: a frontier pin for triage gives "frontier", not "economy".
    throw new InferenceRoutingError("residency-blocked", message, step, route.tier);
  }
  return { step, tier: route.tier, source: "pin", routes: [route] };
}

function routesOfTier(
  policy: InferenceRoutingPolicy,
  step: InferenceStepKind,
  tier: InferenceTier,
): InferenceRoute[] {
  // Only embedding steps ask for another ability; the other kinds all need a route that can chat.
  const capability = step === "embeddings" ? "embeddings" : "chat";
  const able = policy.routes.filter(
    (route) => route.tier === tier && route.capability === capability,
  );
  // Checked before residency so that the two failures stay distinct: "no-route" means nothing fits
  // the step, "residency-blocked" that something fits but stands in the wrong place or names no
  // connection.
  if (able.length === 0) {
    const message = `No ${tier} route is available for ${step}.`;
    throw new InferenceRoutingError("no-route", message, step, tier);
  }
  const allowed = able.filter((route) => routeSatisfiesResidency(route, policy.residency));
  if (allowed.length === 0) {
    const message = `No ${tier} route for ${step} serves the workspace's region.`;
    throw new InferenceRoutingError("residency-blocked", message, step, tier);
  }
  // Sorting in place is harmless to the policy, as filter has made a new array. Ids break ties, so
  // the order does not depend on how the routes were listed.
  allowed.sort((a, b) => (a.priority ?? 0) - (b.priority ?? 0) || a.id.localeCompare(b.id));
  return policy.fallback === false ? allowed.slice(0, 1) : allowed;
}
