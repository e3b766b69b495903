/** How risky a tool call looks from its name, its read-only mark and what started the run. */

const FREE_TOOLS = new Set([
  "computer_observe",
  "computer_act",
  "browser_navigate",
  "browser_snapshot",
  "browser_act",
  "list_files",
  "read_file",
  "read_history",
  "search_history",
  "write_file",
  "shell",
  "open_path",
  "launch_app",
  "remember",
  "request_takeover",
  "request_secret",
  "generate_secret",
  "run_subagent",
  "spawn_bot",
  "schedule_create",
  "schedule_list",
  "schedule_update",
  "schedule_cancel",
  "list_fleet",
  "organize_bot",
  "request_purchase",
]);
/**
 * These names need approval even when the tool isn't a connector's and whatever its read-only mark
 * says.
 */
const ALWAYS_APPROVED_TOOLS = new Set([
  "generate_image",
  "generate_video",
  "delete_bot",
  "archive_bot",
  "secret_request",
  "forget_secret",
  "forget_memory",
  "cloud_agent_launch",
  "cloud_agent_reply",
  "cloud_agent_cancel",
  "user_computer_shell",
]);
/**
 * They need approval like the set above, but only these also answer true to
 * toolRequiresExplicitApproval, so the choice of set matters.
 */
const EXPLICITLY_APPROVED_TOOLS = new Set([
  "respond_agent_connection",
  "create_space",
  "propose_instructions_update",
  "create_group",
  "update_group",
  "set_child_instructions",
  "set_child_bot_model",
  "create_child_routine",
]);
/**
 * Kept apart from FREE_TOOLS on purpose of strictness: "shell" and "write_file" are free in other
 * runs but need approval in a webhook's run. A built-in tool that isn't listed here needs approval
 * there.
 */
const WEBHOOK_SAFE_TOOLS = new Set([
  "browser_snapshot",
  "cloud_agent_status",
  "computer_observe",
  "list_files",
  "list_fleet",
  "list_secrets",
  "purchase_status",
  "read_file",
  "recall_memory",
  "request_takeover",
  "run_subagent",
  "task_catalog",
  "schedule_list",
  "scratchpad_list",
  "skill_read",
  "web_fetch",
  "web_search",
]);
/**
 * The results of these tools don't taint a run. A tool that isn't listed does, such as "read_file"
 * or "web_fetch", so a new tool taints until it is added.
 */
const BOOKKEEPING_TOOLS = new Set([
  "ask_user",
  "connect_app",
  "attach_file",
  "create_document",
  "end_call",
  "generate_secret",
  "list_fleet",
  "list_secrets",
  "message_user",
  "read_history",
  "recall_memory",
  "remember",
  "render_plot",
  "request_secret",
  "save_memory",
  "save_shared_memory",
  "schedule_cancel",
  "schedule_create",
  "schedule_list",
  "schedule_update",
  "scratchpad_add",
  "scratchpad_complete",
  "scratchpad_list",
  "scratchpad_remove",
  "scratchpad_update",
  "search_history",
  "skill_read",
  "task_catalog",
  "write_file",
]);

/**
 * Compared with whole words between underscores, so "add" doesn't fit "address", and a plural or
 * another form of a verb needs its own entry.
 */
const WRITE_VERBS = new Set([
  "accept",
  "add",
  "approve",
  "archive",
  "assign",
  "buy",
  "cancel",
  "charge",
  "checkout",
  "clear",
  "close",
  "commit",
  "copy",
  "create",
  "delete",
  "deploy",
  "disable",
  "drop",
  "enable",
  "erase",
  "execute",
  "forward",
  "grant",
  "invite",
  "link",
  "mark",
  "merge",
  "modify",
  "move",
  "patch",
  "pay",
  "post",
  "publish",
  "purchase",
  "purge",
  "put",
  "register",
  "reject",
  "remove",
  "rename",
  "replace",
  "reply",
  "reset",
  "revoke",
  "run",
  "schedule",
  "send",
  "set",
  "share",
  "start",
  "stop",
  "submit",
  "subscribe",
  "trigger",
  "unassign",
  "unlink",
  "unsubscribe",
  "update",
  "upload",
  "upsert",
  "write",
]);
const READ_VERBS = new Set(["get", "list", "search", "find", "read"]);

/** Whether a connector's tool may change something. A name that tells nothing counts as a change. */
export function connectorToolRequiresApproval(toolName: string, readOnly?: boolean): boolean {
  const name = toolName.toLowerCase();
  const words = name.split("_");
  // A writing verb outweighs a read-only mark of true: "get_and_delete_item" counts as a change
  // even when it is marked.
  if (readOnly === false || words.some((word) => WRITE_VERBS.has(word))) return true;
  // A name that joins two actions counts as a change even if it only has reading verbs, as
  // "get_and_list_items" does. Otherwise one reading verb is enough to pass.
  return /_(?:and|or|then)_/.test(name) || !words.some((word) => READ_VERBS.has(word));
}

export const toolRequiresExplicitApproval = (toolName: string) =>
  EXPLICITLY_APPROVED_TOOLS.has(toolName);

export function toolRequiresApproval(
  toolName: string,
  fromConnector: boolean,
  readOnly?: boolean,
): boolean {
  // The free names come first and hold for connector tools too. Names are compared as written, so
  // "Shell" isn't free.
  if (FREE_TOOLS.has(toolName)) return false;
  if (EXPLICITLY_APPROVED_TOOLS.has(toolName) || ALWAYS_APPROVED_TOOLS.has(toolName)) return true;
  // A built-in tool that is in none of the tables runs without approval; only a connector's tool
  // is judged by its name.
  return fromConnector && connectorToolRequiresApproval(toolName, readOnly);
}

/** Anyone who knows the address can start a webhook's run, so little is free there. */
export function unattendedTriggerToolRequiresApproval(
  trigger: string,
  toolName: string,
  fromConnector: boolean,
  readOnly?: boolean,
): boolean {
  // False means only that this check asks for nothing; other triggers are left to the other
  // checks.
  if (trigger !== "webhook") return false;
  return fromConnector
    ? connectorToolRequiresApproval(toolName, readOnly)
    : !WEBHOOK_SAFE_TOOLS.has(toolName);
}

/** Whether a tool's result may carry instructions from outside into the run. */
export const toolResultTaintsRun = (toolName: string) => !BOOKKEEPING_TOOLS.has(toolName);

export const connectorReadRequiresApproval = (run: {
  tainted: boolean;
  connectorTrusted: boolean;
}) => run.tainted && !run.connectorTrusted;

export function isOwnerStartedRun(trigger: string, followUpIsOwners: boolean): boolean {
  // A follow-up says nothing of who began the run, so the caller's flag decides. Triggers other
  // than "user" and "call_end" don't count as the owner's.
  return trigger === "follow_up" ? followUpIsOwners : trigger === "user" || trigger === "call_end";
}

const LOOKING_ACTIONS = ["move", "scroll", "wait", "focus"];
const STORED_VALUE_FILLS = ["fill_secret", "fill_card", "fill_pay_token"];

const kindOf = (action: unknown) => (action as { kind?: unknown } | null | undefined)?.kind;
/**
 * A kind that isn't a string is in no list, so a malformed action counts as interacting in both
 * functions below.
 */
const isOneOf = (known: readonly string[], kind: unknown) =>
  typeof kind === "string" && known.includes(kind);

/**
 * The batch only looks if each action is a known looking one. An empty list, or a value that isn't
 * a list, counts as interacting; the length check is needed because every() is true for no
 * actions.
 */
export function computerActBatchInteracts({ actions }: { actions?: unknown }): boolean {
  const looksOnly =
    Array.isArray(actions) &&
    actions.length > 0 &&
    actions.every((action) => isOneOf(LOOKING_ACTIONS, kindOf(action)));
  return !looksOnly;
}

/** Filling in a stored value has an approval of its own. */
export function browserActStepInteracts(step: { actions?: unknown; kind?: unknown }): boolean {
  // Without a list, the step is itself the one action and is judged by its own kind.
  if (!Array.isArray(step.actions)) return !isOneOf(STORED_VALUE_FILLS, step.kind);
  const fillsOnly = step.actions.every((action) => isOneOf(STORED_VALUE_FILLS, kindOf(action)));
  // One other action among the fills makes the step interact: "fill_card" alone doesn't,
  // "fill_card" with "click" does. An empty list does too.
  return step.actions.length === 0 || !fillsOnly;
}
