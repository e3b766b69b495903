/** Runs outside their chat: a routine's history, the activity of a space, and what models used. */
import { z } from "zod";
import { Id, IsoDate, RunStatus } from "../base/records";
import { text } from "../base/text";
import { RUN_TRIGGERS } from "./runValues";

export const RunTriggerSchema = z.enum(RUN_TRIGGERS);

export const RoutineRunSchema = z.object({
  id: Id,
  botId: Id,
  groupId: Id.nullable(),
  status: RunStatus,
  error: z.string().nullable(),
  createdAt: IsoDate,
  startedAt: IsoDate.nullable(),
  completedAt: IsoDate.nullable(),
  /** The message that the run wrote. */
  messageId: Id.nullable(),
});
export type RoutineRun = z.infer<typeof RoutineRunSchema>;

/** The last run of a page; the next page goes on after it. */
export const RoutineRunCursorSchema = z.object({ id: Id, createdAt: IsoDate });

/** Newest first. */
export const RoutineHistorySchema = z.object({
  runs: z.array(RoutineRunSchema),
  nextCursor: RoutineRunCursorSchema.nullable(),
});

export const RunActivityRowSchema = z.object({
  runId: Id,
  botId: Id,
  botName: z.string(),
  groupId: Id.nullable(),
  groupName: z.string().nullable(),
  threadId: Id,
  status: RunStatus,
  trigger: RunTriggerSchema,
  notificationsEnabled: z.boolean(),
  /** The start of the prompt. */
  promptSnippet: z.string(),
  /** The message of another bot that started the run. */
  agentMessage: z
    .discriminatedUnion("kind", [
      z.strictObject({
        kind: z.enum(["update", "request"]),
        fromBotName: z.string(),
        text: text({ max: 120 }),
      }),
      z.strictObject({ kind: z.literal("unknown") }),
    ])
    .nullable(),
  updatedAt: z.string(),
});
export type RunActivityRow = z.infer<typeof RunActivityRowSchema>;

export const RunsListOutputSchema = z.object({ runs: z.array(RunActivityRowSchema) });

const tokens = z.int().nullable();

/** What one call of a model used. */
export const UsageRecordSchema = z.object({
  id: Id,
  botId: Id.nullable(),
  runId: Id.nullable(),
  provider: z.string(),
  model: z.string(),
  inputTokens: tokens,
  outputTokens: tokens,
  cacheReadTokens: tokens.optional(),
  cacheWriteTokens: tokens.optional(),
  cacheWrite1hTokens: tokens.optional(),
  reasoningTokens: tokens.optional(),
  totalTokens: tokens.optional(),
  /** An estimate of what the provider charges. */
  costUsd: z.number().min(0).nullish(),
  costSource: z.string().nullish(),
  /** The price list behind the estimate. */
  pricingVersion: z.string().nullish(),
  usageSource: z.string().nullish(),
  callId: z.string().nullish(),
  operationId: z.string().nullish(),
  operationKind: z.enum(["answer", "setup", "retrieval", "subagent", "compaction"]).optional(),
  parentRunId: z.string().nullish(),
  agentId: z.string().nullish(),
  createdAt: z.string(),
});

const UsageTotalsSchema = z.object({
  inputTokens: z.number().nullable(),
  outputTokens: z.number().nullable(),
  totalTokens: z.number().nullish(),
  costUsd: z.number().nullish(),
  modelCalls: z.number().optional(),
});

const ModelUsageSchema = UsageTotalsSchema.extend({
  provider: z.string(),
  model: z.string(),
  totalTokens: z.number().nullable(),
  costUsd: z.number().nullable(),
  modelCalls: z.number(),
});

export const UsageSummarySchema = UsageTotalsSchema.extend({
  runs: z.number(),
  models: z.array(ModelUsageSchema).optional(),
});
