/** Decides whether a tool call runs, asks the user, goes to the checker, or is refused. */
import { type ApprovalDetail, siteAlwaysAllowed } from "./approvalRules";

export type ApprovalMode = "never" | "auto" | "ask";
interface ApprovalPreference {
  enabled: boolean;
  skipApprovals: boolean;
}

/**
 * skipApprovals outranks enabled, so a preference with both set gives "never".
 */
export function approvalModeFromPreference(preference: ApprovalPreference): ApprovalMode {
  if (preference.skipApprovals) return "never";
  return preference.enabled ? "auto" : "ask";
}

export const approvalPreferenceFromMode = (mode: ApprovalMode): ApprovalPreference => ({
  enabled: mode === "auto",
  skipApprovals: mode === "never",
});

/**
 * The order of the checks is the rule here: each one only sees calls that the earlier ones let
 * past, so moving a line changes the outcome.
 */
export function planActionGate(action: {
  resolved: Pick<ApprovalDetail, "decision" | "source">;
  mode: ApprovalMode;
  mandatory: boolean;
  steerable: boolean;
  checkerConfigured: boolean;
  newDestination: boolean;
  consequential: boolean;
  reviewOnly: boolean;
}): "allow" | "ask" | "judge" | "deny" {
  const { resolved, mode } = action;
  if (resolved.decision === "deny") return "deny";
  // This stands before the look at always_allow, so a standing rule can't spare the user a
  // mandatory question.
  if (action.mandatory && mode !== "never") return "ask";
  // Nobody is asked in this mode, so a rule that says "ask" doesn't hold the call up; apart from a
  // denying rule, only a mandatory call that is also steerable is refused.
  if (mode === "never") return action.mandatory && action.steerable ? "deny" : "allow";
  if (resolved.decision === "ask") return "ask";
  const review = mode === "auto" && action.checkerConfigured ? "judge" : "ask";
  // A new destination is checked before always_allow, so an allow rule for the tool doesn't cover
  // a site it hasn't reached before.
  if (action.newDestination) return review;
  if (resolved.source === "always_allow") return "allow";
  if (action.consequential) return review;
  // A call that is only reviewed goes to the checker or runs; where review would mean asking the
  // user, it just runs.
  return action.reviewOnly && review === "judge" ? "judge" : "allow";
}

export function applyJudgeDecision(judged: {
  decision: string;
  consequential: boolean;
}): "allow" | "ask" {
  if (judged.decision === "pass") return "allow";
  // A verdict other than "pass" or "ask" lets the call run only if it has no consequences.
  return judged.decision === "ask" || judged.consequential ? "ask" : "allow";
}

export function outboundSiteGate(destination: {
  trusted: boolean;
  rules: Parameters<typeof siteAlwaysAllowed>[0];
  site: string;
}): "allow" | "new" {
  const { trusted, rules, site } = destination;
  return trusted || siteAlwaysAllowed(rules, site) ? "allow" : "new";
}

export function newSiteOutcome(site: {
  decision: string;
  trigger: string;
}): "allow" | "ask" | "deny" {
  if (site.decision === "allow") return "allow";
  return site.trigger === "webhook" ? "deny" : "ask";
}

type Json = Readonly<Record<string, unknown>>;

/** The actions that a batch names, and whether it names one for each of its items. */
export function batchActions(
  members: { items: string; action: string },
  args: Json,
): { actions: string[]; complete: boolean } {
  const items = args[members.items];
  if (!Array.isArray(items)) return { actions: [], complete: false };
  const named = items
    .map((item) => textMember(item, members.action))
    .filter((action) => action !== "");
  return {
    actions: [...new Set(named)],
    complete: items.length > 0 && named.length === items.length,
  };
}

function textMember(item: unknown, name: string): string {
  const value = (item as Json | null | undefined)?.[name];
  return typeof value === "string" ? value.trim() : "";
}

const MULTI_TOOL = "COMPOSIO_MULTI_EXECUTE_TOOL";

/** Whether a call tries again what the user has refused in this run. */
export function repeatsDeniedAction(call: {
  toolName: string;
  args: Json;
  denied: readonly Json[];
}): boolean {
  // Other tools aren't compared by name: after one refusal in the run, each of their calls counts
  // as a repeat.
  if (call.toolName !== MULTI_TOOL) return call.denied.length > 0;
  const slugs = (args: Json) =>
    batchActions({ items: "tools", action: "tool_slug" }, args).actions.map((slug) =>
      slug.toUpperCase(),
    );
  const wanted = new Set(slugs(call.args));
  // One shared slug is enough, so a batch that mixes a refused action with new ones is a repeat as
  // a whole.
  return call.denied.some((args) => slugs(args).some((slug) => wanted.has(slug)));
}
