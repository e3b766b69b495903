/** The tools that every bot has from the start, and the list of those that are switched off. */
import { z } from "zod";
import { text } from "../base/text";

/** Changes to the user's other bots. */
export const FLEET_WRITE_TOOL_NAMES = [
  "create_group",
  "update_group",
  "organize_bot",
  "set_child_instructions",
  "set_child_bot_model",
  "create_child_routine",
] as const;

/**
 * Spread into BUILTIN_TOOL_NAMES below, so a name added to either fleet list becomes a built-in
 * tool as well.
 */
export const FLEET_TOOL_NAMES = ["list_fleet", ...FLEET_WRITE_TOOL_NAMES] as const;

/**
 * The enum, the BuiltinToolName type, the lookup set and the length limit all derive from this
 * list. Once a name is removed, DisabledBuiltinToolsSchema refuses it, while
 * disabledBuiltinToolSet silently drops it.
 */
export const BUILTIN_TOOL_NAMES = [
  "computer_observe",
  "computer_act",
  "browser_navigate",
  "browser_snapshot",
  "browser_act",
  "list_files",
  "read_file",
  "write_file",
  "attach_file",
  "create_document",
  "shell",
  "user_computer_shell",
  "open_path",
  "launch_app",
  "request_takeover",
  "ask_user",
  "connect_app",
  "message_user",
  "request_secret",
  "generate_secret",
  "list_secrets",
  "secret_request",
  "forget_secret",
  "render_plot",
  "generate_image",
  "generate_video",
  "add_mcp_server",
  "remember",
  "save_shared_memory",
  "web_search",
  "web_fetch",
  "cloud_agent_launch",
  "cloud_agent_status",
  "cloud_agent_reply",
  "cloud_agent_cancel",
  "request_purchase",
  "purchase_status",
  "paid_request",
  "search_history",
  "read_history",
  "save_memory",
  "recall_memory",
  "forget_memory",
  "task_catalog",
  "scratchpad_list",
  "scratchpad_add",
  "scratchpad_update",
  "scratchpad_complete",
  "scratchpad_remove",
  "board_tickets",
  "ticket_get",
  "ticket_create",
  "ticket_update",
  "ticket_comment",
  "schedule_create",
  "schedule_list",
  "schedule_update",
  "schedule_cancel",
  "end_call",
  "call_user",
  "skill_read",
  "skill_create",
  "skill_update",
  "skill_delete",
  "run_subagent",
  "propose_instructions_update",
  "create_space",
  "spawn_bot",
  "update_bot",
  ...FLEET_TOOL_NAMES,
  "archive_bot",
  "message_bot",
  "handoff_to_bot",
  "connect_agent",
  "respond_agent_connection",
  "message_agent",
] as const;

export const BuiltinToolNameSchema = z.enum(BUILTIN_TOOL_NAMES);
export type BuiltinToolName = z.infer<typeof BuiltinToolNameSchema>;

/**
 * Typed as a set of plain strings, because has() on a set of the literal names would not accept an
 * arbitrary string.
 */
const builtinTools: ReadonlySet<string> = new Set(BUILTIN_TOOL_NAMES);

export function isBuiltinToolName(name: string): name is BuiltinToolName {
  return builtinTools.has(name);
}

/** Reads a stored list, in which names may stand that are no tools any more. */
export function disabledBuiltinToolSet(names: readonly string[] | null | undefined): Set<string> {
  // For null or undefined the chain yields undefined, and new Set(undefined) is empty. Trimming
  // comes before the filter, so " web_fetch " still counts.
  return new Set(names?.map((name) => name.trim()).filter(isBuiltinToolName));
}

/**
 * The name is trimmed before the check, and case matters: " shell " passes as "shell", but "
 * Shell" is refused as "Shell".
 */
const ToolEntry = text({ trim: true, min: 1, max: 64 }).refine(isBuiltinToolName, {
  error: (issue) => `Unknown built-in tool: ${issue.input}`,
});

/**
 * The limit counts entries before duplicates are removed, so 83 times "shell" is refused although
 * it would shrink to one name. The set keeps first occurrences in order: "shell", "web_fetch",
 * "shell" becomes "shell", "web_fetch".
 */
export const DisabledBuiltinToolsSchema = z
  .array(ToolEntry)
  .max(BUILTIN_TOOL_NAMES.length)
  .transform((names) => [...new Set(names)]);
