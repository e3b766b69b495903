/** What the user's standing rules say about a tool call, and what a changed rule would say. */
import type { ActionApprovalRule } from "@/contract/integrations/approvals";
import { connectorToolRequiresApproval } from "./toolRisk";

type Rule = ActionApprovalRule;

interface Tool {
  name: string;
  connectorKind?: string;
  readOnly?: boolean;
}

interface ToolCall {
  toolName: string;
  connectorKind?: string | undefined;
  readOnly?: boolean | undefined;
  /** The web site that the call reaches: a host name in lower case. */
  site?: string | undefined;
  rules: readonly Rule[];
}

interface ToolBatch {
  tools: readonly Tool[];
  /** The tool that carries the batch. Only a rule that blocks it counts. */
  wrapper?: Tool;
  site?: string;
  rules: readonly Rule[];
}

/**
 * decisiveRules holds the rules behind a refusal or a question and stays empty when the call is
 * allowed.
 */
export interface ApprovalDetail {
  decision: "allow" | "ask" | "deny";
  source: "default" | Rule["effect"];
  matchingRules: readonly Rule[];
  decisiveRules: readonly Rule[];
}

/**
 * The higher number wins when several rules fit. A kind that isn't listed ranks as 0, below all of
 * these.
 */
const SPECIFICITY: Record<string, number> = { site: 4, tool: 3, connector: 2, category: 1 };
const specificity = (rule: Rule) => SPECIFICITY[rule.matchKind] ?? 0;

/**
 * The longest known kind that starts the name wins. With "google_drive" known,
 * "google_drive_delete_file" gives "google_drive"; without it, the text before the first
 * underscore is taken, which is "google".
 */
export function connectorKindFromToolName(
  toolName: string,
  knownKinds: readonly string[] = [],
): string {
  const name = toolName.toLowerCase();
  const kinds = knownKinds
    .map((kind) => kind.toLowerCase())
    .filter((kind) => name === kind || name.startsWith(`${kind}_`));
  const longest = kinds.reduce((best, kind) => (kind.length > best.length ? kind : best), "");
  return longest || (name.split("_", 1)[0] ?? name);
}

/**
 * A denial wins at whatever level it stands, so it is looked for before specificity counts. Only
 * then do the most specific rules decide between asking and allowing, and a tie goes to asking.
 */
export function resolveActionApprovalDetail(call: ToolCall): ApprovalDetail {
  const matchingRules = call.rules.filter((rule) => matches(rule, call));
  const denying = mostSpecific(matchingRules.filter(({ effect }) => effect === "deny"));
  if (denying.length > 0) return detail("deny", matchingRules, denying);
  if (matchingRules.length === 0) return detail("default");
  // The order of the two filters matters: taking the asking rules first would let a connector's
  // rule override an always_allow for the tool itself.
  const asking = mostSpecific(matchingRules).filter(({ effect }) => effect === "require_approval");
  return asking.length > 0
    ? detail("require_approval", matchingRules, asking)
    : detail("always_allow", matchingRules);
}

export const resolveActionApproval = (call: ToolCall) => resolveActionApprovalDetail(call).decision;

function detail(
  source: ApprovalDetail["source"],
  matchingRules: readonly Rule[] = [],
  decisiveRules: readonly Rule[] = [],
): ApprovalDetail {
  const decision = source === "deny" ? "deny" : source === "require_approval" ? "ask" : "allow";
  return { decision, source, matchingRules, decisiveRules };
}

function mostSpecific(rules: readonly Rule[]): Rule[] {
  // For an empty list the maximum is -Infinity, and the filter then returns an empty list, which
  // the caller reads as no denial.
  const highest = Math.max(...rules.map(specificity));
  return rules.filter((rule) => specificity(rule) === highest);
}

/** They run anything inside a connector, so no blocked connector or tool may be reached by them. */
const REMOTE_WORKBENCHES = ["composio_remote_workbench", "composio_remote_bash_tool"];

function matches(rule: Rule, call: ToolCall): boolean {
  const toolName = call.toolName.toLowerCase();
  const value = rule.matchValue.toLowerCase();
  // A denial by site is left out because it is about where a call goes; the site case below
  // compares it instead.
  const everywhere = rule.effect === "deny" && rule.matchKind !== "site";
  if (everywhere && REMOTE_WORKBENCHES.includes(toolName)) return true;
  // The kind that the call brings comes first. The fallback gets no known kinds, so it finds only
  // the first word of the name; a connector with an underscore in its name has to be passed in.
  const connector = (call.connectorKind ?? connectorKindFromToolName(toolName)).toLowerCase();
  switch (rule.matchKind) {
    case "site":
      // A call without a site fits no site rule. Only the rule's value is put in lower case here,
      // so the call's site must be so already.
      return call.site === value;
    case "tool":
      return toolName === value;
    case "connector":
      return connector === value;
    case "category":
      return (
        connectorToolRequiresApproval(toolName, call.readOnly) &&
        isInCategory(value, toolName, connector)
      );
    default:
      return false;
  }
}

function isInCategory(category: string, toolName: string, connector: string): boolean {
  if (category === "email") {
    const sends = /gmail_send|outlook_send/.test(toolName);
    const sendAt = toolName.indexOf("send");
    // "mail" has to come after the first "send": "x_send_email" fits, "x_mail_send" doesn't.
    const sendsMail = sendAt >= 0 && toolName.includes("mail", sendAt + 4);
    return ["gmail", "outlook", "microsoft_outlook"].includes(connector) || sends || sendsMail;
  }
  if (category === "purchase") {
    const shops = ["stripe", "shopify", "paypal", "square"];
    return shops.includes(connector) || /purchase|pay_|charge|checkout|buy_/.test(toolName);
  }
  return false;
}

/**
 * Each tool is resolved by itself against the same site and rules, and the strictest answer stands
 * for the whole batch: deny, then ask, then allow.
 */
export function resolveActionApprovalForTools(batch: ToolBatch): ApprovalDetail {
  const { site, rules } = batch;
  const resolve = ({ name, ...tool }: Tool) =>
    resolveActionApprovalDetail({ ...tool, toolName: name, site, rules });
  const results = batch.tools.map(resolve);
  const wrapper = batch.wrapper && resolve(batch.wrapper);
  // The wrapper joins the results only when it is denied. Otherwise its own rules would make a
  // batch ask, or keep it from counting as always allowed.
  if (wrapper?.decision === "deny") results.push(wrapper);

  // The set compares rule objects, so a rule that fits several tools is listed once.
  const matchingRules = [...new Set(results.flatMap((result) => result.matchingRules))];
  const decisive =
    results.find(({ decision }) => decision === "deny") ??
    results.find(({ decision }) => decision === "ask");
  // The source and the decisive rules come from the first tool with the strictest decision, while
  // matchingRules covers the batch.
  if (decisive) return { ...decisive, matchingRules };
  // One tool that is allowed merely by default makes the whole batch "default". The length check
  // is needed because every() is true for an empty list.
  const allowed = results.length > 0 && results.every(({ source }) => source === "always_allow");
  return detail(allowed ? "always_allow" : "default", matchingRules);
}

export function decisiveActionApprovalRules(approval: ApprovalDetail): readonly Rule[] {
  if (approval.source !== "require_approval" && approval.source !== "deny") return [];
  return approval.decisiveRules.filter(({ effect }) => effect === approval.source);
}

/** What decides about a sample call now, and what would after the change of one rule. */
export function previewActionApprovalRule(
  rules: readonly Rule[],
  rule: Rule,
  effect: "always_allow" | "deny" | "remove",
  sample: Omit<ToolBatch, "rules">,
): { before: ApprovalDetail["source"]; after: ApprovalDetail["source"] } {
  // Connector names in the rules serve as the known kinds, so a sample without a kind can still
  // fit a rule for "google_drive". They are read from the rules before the change, so that
  // removing the rule doesn't alter how the sample is understood.
  const connectors = rules
    .filter(({ matchKind }) => matchKind === "connector")
    .map(({ matchValue }) => matchValue);
  const tools = sample.tools.map((tool) => ({
    ...tool,
    connectorKind: tool.connectorKind ?? connectorKindFromToolName(tool.name, connectors),
  }));
  // Rules with the same kind and value are replaced whatever their effect or id; an old denial
  // left beside the new rule would still win in the preview.
  const saysSame = (other: Rule) =>
    other.matchKind === rule.matchKind &&
    other.matchValue.toLowerCase() === rule.matchValue.toLowerCase();
  const changed =
    effect === "remove"
      ? rules.filter(({ id }) => id !== rule.id)
      : [...rules.filter((other) => !saysSame(other)), { ...rule, effect }];
  const source = (these: readonly Rule[]) =>
    resolveActionApprovalForTools({ ...sample, tools, rules: these }).source;
  return { before: source(rules), after: source(changed) };
}

/** Why a check that runs on its own, with nobody to ask, can't use a tool. */
export function watchToolRefusal(call: Omit<ToolCall, "site">): string | null {
  const { toolName } = call;
  // An absent mark is refused like false: only an explicit true goes on to the rules.
  if (call.readOnly !== true) {
    return `${toolName} can change data, so a change trigger can't run it. Pick a read-only tool.`;
  }
  const decision = resolveActionApproval(call);
  if (decision === "deny") return `${toolName} is blocked, so a change trigger can't run it.`;
  if (decision === "ask") {
    return `${toolName} needs approval under this space's rules, and a change check cannot ask.`;
  }
  return null;
}

/**
 * The site must come in lower case, since only the rule's value is converted.
 */
export function siteAlwaysAllowed(rules: readonly Rule[], site: string): boolean {
  return rules.some(
    ({ effect, matchKind, matchValue }) =>
      effect === "always_allow" && matchKind === "site" && matchValue.toLowerCase() === site,
  );
}
