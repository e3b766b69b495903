/**
 * Bringing an agent from another tool: its files come in, a plan of what they hold goes back,
 * the user chooses, and a new bot is made of the choice.
 */
import { z } from "zod";
import { text } from "../base/text";
import { BotAvatarSetSchema, BotAvatarValueSchema } from "./avatarSchemas";
import { BotNameSchema } from "./bots";
import { BOT_DESCRIPTION_MAX_LENGTH } from "./botValues";
import { ComputerModeSchema } from "./computer";

export const AGENT_IMPORT_MAX_FILES = 500;
export const AGENT_IMPORT_MAX_FILE_LENGTH = 100_000;
export const AGENT_IMPORT_MAX_TOTAL_LENGTH = 4_000_000;
export const AGENT_IMPORT_MAX_PATH_LENGTH = 300;

/** A folder of either agent tool, or one agent document in Markdown. */
export const AgentImportSourceSchema = z.enum(["openclaw", "hermes", "document"]);

export const AgentImportWarningSchema = z.enum([
  "needs_setup",
  "bundled_files",
  "runs_code",
  "unsupported_command",
  "local_path",
  "dropped_settings",
  "changed_schedule",
]);

/** Who the agent is, or how it works. */
export const AgentImportInstructionRoleSchema = z.enum(["persona", "working"]);

export const AgentImportSkipReasonSchema = z.enum([
  "runtime",
  "invalid_skill",
  "builtin",
  "unsupported",
  "connected",
  "invalid_file",
  "default",
]);

/** The new bot's own memory, or the one that its space shares. */
export const AgentImportMemoryDestinationSchema = z.enum(["bot", "space"]);

/** What the user must do before an item works. */
export const AgentImportNeedSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("api_key"), provider: z.string() }),
  z.object({ kind: z.literal("credentials"), names: z.array(z.string()) }),
  z.object({ kind: z.literal("env"), names: z.array(z.string()) }),
  z.object({ kind: z.literal("program"), name: z.string() }),
  z.object({ kind: z.literal("local_paths") }),
  z.object({ kind: z.literal("requires"), names: z.array(z.string()) }),
  z.object({ kind: z.literal("turn_on") }),
  z.object({ kind: z.literal("bundled_files") }),
]);
export type AgentImportNeed = z.infer<typeof AgentImportNeedSchema>;

export const AgentImportStatusSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("ready") }),
  z.object({ kind: z.literal("needs_setup"), needs: z.array(AgentImportNeedSchema).min(1) }),
  z.object({ kind: z.literal("needs_review"), reason: z.literal("runs_code") }),
  z.object({
    kind: z.literal("unsupported"),
    reason: z.enum(["unsupported_command", "not_in_catalog", "other_platform"]),
  }),
]);
export type AgentImportStatus = z.infer<typeof AgentImportStatusSchema>;

const planItem = { id: z.string(), title: z.string() };

/** Whether the file is the other tool's own, never changed by the user, and seems to hold a key. */
const textOrigin = { stock: z.boolean().default(false), containsKey: z.boolean().optional() };

const readiness = {
  warnings: z.array(AgentImportWarningSchema).default([]),
  status: AgentImportStatusSchema.default({ kind: "ready" }),
};

export const AgentImportInstructionSchema = z.object({
  ...planItem,
  ...textOrigin,
  content: z.string(),
  role: AgentImportInstructionRoleSchema.default("working"),
  /** References to the other tool's runtime, which mean nothing here. */
  mentions: z.array(z.string()).default([]),
});

export const AgentImportMemorySchema = z.object({
  ...planItem,
  ...textOrigin,
  content: z.string(),
  /** Where the document goes in the bot's memory, and a free place in the space's. */
  path: z.string(),
  spacePath: z.string(),
});

export const AgentImportSkillSchema = z.object({
  ...planItem,
  ...readiness,
  name: z.string(),
  description: z.string(),
  content: z.string(),
  containsKey: z.boolean().optional(),
});

export const AgentImportModelSchema = z.object({
  ...planItem,
  provider: z.string(),
  modelId: z.string(),
  providerName: z.string().optional(),
  status: z.enum(["ready", "needs_key", "unknown"]),
});

export const AgentImportMcpServerSchema = z.object({
  ...planItem,
  ...readiness,
  name: z.string(),
  content: z.string(),
});

export const AgentImportRoutineSchema = z.object({
  ...planItem,
  ...readiness,
  content: z.string(),
});

export const AgentImportApiKeySchema = z.object({ ...planItem, provider: z.string() });

export const AgentImportPlanSchema = z.object({
  source: AgentImportSourceSchema,
  suggestedName: z.string(),
  suggestedDescription: z.string().default(""),
  instructions: z.array(AgentImportInstructionSchema),
  memory: z.array(AgentImportMemorySchema),
  skills: z.array(AgentImportSkillSchema),
  model: AgentImportModelSchema.nullable(),
  mcpServers: z.array(AgentImportMcpServerSchema),
  routines: z.array(AgentImportRoutineSchema),
  apiKeys: z.array(AgentImportApiKeySchema),
  skipped: z.array(z.object({ path: z.string(), reason: AgentImportSkipReasonSchema })),
});
export type AgentImportPlan = z.infer<typeof AgentImportPlanSchema>;

const MARKDOWN = /\.md$/i;
const SETTINGS =
  /^(?:[^/]+\/)?(?:openclaw\.json|\.env|config\.yaml|auth\.json|cron\/jobs\.json|skills\/\.bundled_manifest)$/;
const DRIVE = /^[A-Za-z]:/;

/** Relative, inside the uploaded folder, and either Markdown or one of the known settings files. */
export function isAgentImportPath(path: string): boolean {
  if (!MARKDOWN.test(path) && !SETTINGS.test(path)) return false;
  if (path.includes("\\") || path.includes("\0") || DRIVE.test(path)) return false;
  return path.split("/").every((segment) => segment !== "" && segment !== "." && segment !== "..");
}

export const AgentImportFileSchema = z.strictObject({
  path: text({ min: 1, max: AGENT_IMPORT_MAX_PATH_LENGTH }).refine(
    isAgentImportPath,
    "Only relative Markdown and agent settings files can be imported.",
  ),
  content: text({ max: AGENT_IMPORT_MAX_FILE_LENGTH }),
});
export type AgentImportFile = z.infer<typeof AgentImportFileSchema>;

export const AgentImportFilesSchema = z
  .array(AgentImportFileSchema)
  .min(1)
  .max(AGENT_IMPORT_MAX_FILES)
  .refine(
    (files) =>
      files.reduce((sum, file) => sum + file.content.length, 0) <= AGENT_IMPORT_MAX_TOTAL_LENGTH,
    "The files are too large to import.",
  )
  .refine(
    (files) => new Set(files.map((file) => file.path)).size === files.length,
    "Each file can be sent once.",
  );

/** By the path of a SKILL.md: the other files in its folder, which stay behind. */
const SkillFiles = z
  .record(
    text({ max: AGENT_IMPORT_MAX_PATH_LENGTH }),
    z.array(text({ max: AGENT_IMPORT_MAX_PATH_LENGTH })).max(200),
  )
  .refine((folders) => Object.keys(folders).length <= AGENT_IMPORT_MAX_FILES);

const ItemId = text({ min: 1, max: 320 });
const ItemIds = z.array(ItemId).max(500);

export const AgentImportSelectionSchema = z.strictObject({
  instructions: ItemIds,
  memory: z
    .array(z.strictObject({ id: ItemId, destination: AgentImportMemoryDestinationSchema }))
    .max(500),
  skills: ItemIds,
  model: z.boolean().default(false),
  mcpServers: ItemIds.default([]),
  routines: ItemIds.default([]),
  apiKeys: ItemIds.default([]),
});
export type AgentImportSelection = z.infer<typeof AgentImportSelectionSchema>;

export const AgentImportPreviewInput = z.strictObject({
  files: AgentImportFilesSchema,
  /** Keeps the credentials found in settings files, which are removed otherwise. */
  includeSecrets: z.boolean().default(false),
  skillFiles: SkillFiles.default({}),
});

export const AgentImportCreateInput = AgentImportPreviewInput.extend({
  /** Names this attempt, so that repeating it makes no second bot. */
  importKey: text({ trim: true, min: 8, max: 100 }).optional(),
  name: BotNameSchema,
  description: text({ trim: true, max: BOT_DESCRIPTION_MAX_LENGTH }).default(""),
  computerMode: ComputerModeSchema.default("team"),
  color: BotAvatarValueSchema.optional(),
  avatarSet: BotAvatarSetSchema.optional(),
  selection: AgentImportSelectionSchema,
});

/** What still needs setting up after an import, as the chat lists it. */
export const AgentImportSetupItemSchema = z.discriminatedUnion("kind", [
  z.object({
    kind: z.literal("model"),
    title: z.string(),
    provider: z.string(),
    providerName: z.string().optional(),
  }),
  z.object({
    kind: z.literal("mcp"),
    serverId: z.string(),
    name: z.string(),
    needs: z.array(AgentImportNeedSchema),
  }),
  z.object({ kind: z.literal("routine"), routineId: z.string(), name: z.string() }),
  z.object({ kind: z.literal("skill"), name: z.string(), needs: z.array(AgentImportNeedSchema) }),
]);
export type AgentImportSetupItem = z.infer<typeof AgentImportSetupItemSchema>;

const SetupId = text({ max: 100 });

export const AgentImportSetupStateInput = z.strictObject({
  botId: text({ min: 1, max: 100 }),
  providers: z.array(SetupId).max(50),
  serverIds: z.array(SetupId).max(200),
  routineIds: z.array(SetupId).max(200),
});

/** Which of the items are ready. */
export const AgentImportSetupStateSchema = z.object({
  providers: z.record(z.string(), z.boolean()),
  serverIds: z.record(z.string(), z.union([z.boolean(), z.literal("unverifiable")])),
  routineIds: z.record(z.string(), z.boolean()),
});

export const AGENT_IMPORT_ERROR_REASONS = [
  "selection_mismatch",
  "cannot_run_here",
  "model_needs_key",
  "instructions_too_long",
  "import_reused",
  "name_just_taken",
  "key_rejected",
  "key_unverified",
  "key_check_failed",
] as const;

const FailedImport = z.object({
  data: z.object({ reason: z.enum(AGENT_IMPORT_ERROR_REASONS) }),
});

/** Why an import failed, when the failed call says so. */
export function agentImportErrorReason(error: unknown) {
  return FailedImport.safeParse(error).data?.data.reason;
}
