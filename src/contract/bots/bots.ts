/** A bot, the inputs that create and change it, and the secrets that an account gives its agents. */
import { z } from "zod";
import { Id, MemoryScopeSchema, ThinkingLevelSchema } from "../base/records";
import { text } from "../base/text";
import { BotAvatarSetSchema, BotAvatarValueSchema } from "./avatarSchemas";
import {
  AGENT_SECRET_NAME_PATTERN,
  BOT_DESCRIPTION_MAX_LENGTH,
  BOT_INSTRUCTIONS_MAX_LENGTH,
  BOT_NAME_MAX_LENGTH,
} from "./botValues";
import { DisabledBuiltinToolsSchema } from "./builtinTools";
import { ComputerModeSchema } from "./computer";
import { TEAM_CHAT_RULES_MAX_LENGTH } from "./groupValues";

export const InstructionVersionSchema = z.object({
  id: Id,
  instructions: z.string(),
  /** Why the version was saved. */
  reason: z.string(),
  createdAt: z.string(),
});

/** A call with which the bot is ringing the user. */
const IncomingCallSchema = z.object({
  callId: z.string(),
  reason: z.string(),
  opening: z.string(),
  expiresAt: z.string(),
});

export const BotSchema = z.object({
  id: Id,
  spaceId: Id,
  name: z.string(),
  title: z.string(),
  description: z.string(),
  instructions: z.string(),
  instructionHistory: z.array(InstructionVersionSchema).optional(),
  /** An avatar value. Stored ones may have an older form, so it is not checked here. */
  color: z.string(),
  avatarSet: BotAvatarSetSchema.optional(),
  notifyOnFinish: z.boolean(),
  pinned: z.boolean(),
  sectionId: Id.nullable(),
  archivedAt: z.string().nullable(),
  unread: z.boolean(),
  /** The bot that spawned this one; null when the user made it. */
  parentBotId: Id.nullable(),
  /** Null when the bot follows its space. */
  memoryScope: MemoryScopeSchema.nullable(),
  threadId: Id,
  preview: z.string(),
  /** Of the current or latest run: a run status, or another word of the service's. */
  status: z.string(),
  runErrorId: Id.nullable().default(null),
  computerMode: ComputerModeSchema,
  updatedAt: z.string(),
  createdAt: z.string(),
  voiceId: z.string().nullable(),
  autoSpeak: z.boolean(),
  modelProvider: z.string().nullable(),
  modelId: z.string().nullable(),
  thinkingLevel: ThinkingLevelSchema.nullable(),
  /** In team chats the bot hears every message, not only those that mention it. */
  teamChatAmbientEnabled: z.boolean(),
  teamChatRules: z.string(),
  crossSpaceCommunication: z.boolean().optional(),
  fleetManagement: z.boolean().default(false),
  disabledBuiltinTools: z.array(z.string()).default([]),
  webhookConfigured: z.boolean(),
  spawnKey: z.string().nullable(),
  incomingCall: IncomingCallSchema.nullish(),
});
/** As the service sends it: members with a default may be missing. */
export type Bot = z.input<typeof BotSchema>;

export const BotNameSchema = text({ trim: true, min: 1, max: BOT_NAME_MAX_LENGTH });

export const CreateBotInput = z.object({
  id: z
    .string()
    .regex(/^c[a-z0-9]{24}$/)
    .optional(),
  name: BotNameSchema,
  description: text({ max: BOT_DESCRIPTION_MAX_LENGTH }).default(""),
  instructions: text({ max: BOT_INSTRUCTIONS_MAX_LENGTH }).default(""),
  notifyOnFinish: z.boolean().default(true),
  fleetManagement: z.boolean().optional(),
  color: BotAvatarValueSchema.optional(),
  avatarSet: BotAvatarSetSchema.optional(),
  avatarFamily: z.int().min(0).max(9).optional(),
  computerMode: ComputerModeSchema.default("team"),
  spawnKey: text({ trim: true, min: 1, max: 120 }).optional(),
});

/** The two halves of a model choice, for a bot or for one of its routines. */
export const ModelChoiceFields = {
  modelProvider: text({ trim: true, min: 1, max: 80 }).nullable(),
  modelId: text({ trim: true, min: 1, max: 200 }).nullable(),
};

export const MODEL_PAIR_MESSAGE = "Model provider and model id must both be set or both cleared";

/** A member that is left out stays as it is. */
export const UpdateBotInput = z
  .object({
    name: BotNameSchema,
    description: text({ trim: true, max: BOT_DESCRIPTION_MAX_LENGTH }),
    instructions: text({ trim: true, max: BOT_INSTRUCTIONS_MAX_LENGTH }),
    /** The instructions that the caller last read, so that a stale change can be refused. */
    expectedInstructions: text({ max: BOT_INSTRUCTIONS_MAX_LENGTH }),
    selfUpdateInstructions: z.boolean(),
    notifyOnFinish: z.boolean(),
    color: BotAvatarValueSchema,
    avatarSet: BotAvatarSetSchema,
    pinned: z.boolean(),
    memoryScope: MemoryScopeSchema.nullable(),
    sectionId: Id.nullable(),
    voiceId: text({ max: 120 }).nullable(),
    autoSpeak: z.boolean(),
    ...ModelChoiceFields,
    thinkingLevel: ThinkingLevelSchema.nullable(),
    teamChatAmbientEnabled: z.boolean(),
    teamChatRules: text({ max: TEAM_CHAT_RULES_MAX_LENGTH }),
    crossSpaceCommunication: z.boolean(),
    fleetManagement: z.boolean(),
    disabledBuiltinTools: DisabledBuiltinToolsSchema,
  })
  .partial()
  .extend({ botId: Id })
  .refine(hasWholeModelChoice, { path: ["modelId"], error: MODEL_PAIR_MESSAGE });

/** Both halves left out, both cleared, or both set. */
function hasWholeModelChoice(input: { modelProvider?: string | null; modelId?: string | null }) {
  const kind = (half?: string | null) => half && "set";
  return kind(input.modelProvider) === kind(input.modelId);
}

export const DistinctBotIds = z
  .array(Id)
  .refine((ids) => new Set(ids).size === ids.length, "botIds must be distinct");

/** The list is the new order. */
export const ReorderBotsInput = z.object({ botIds: DistinctBotIds.min(1) });

/** The value can be written, and is never given back. */
export const AgentSecretSchema = z.object({
  id: Id,
  name: z.string().regex(AGENT_SECRET_NAME_PATTERN),
  createdAt: z.string(),
  updatedAt: z.string(),
});

export const AgentSecretInputSchema = z.object({
  name: z.string().trim().regex(AGENT_SECRET_NAME_PATTERN),
  value: text({ min: 1, max: 16_384 }),
});
