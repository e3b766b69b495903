/**
 * Routines: prompts that a bot runs whenever a schedule, a webhook, a Git event, a message or a
 * change that it watches for sets them off.
 */
import { z } from "zod";
import { Id, IsoDate, ThinkingLevelSchema, TimeZoneSchema } from "../base/records";
import { text } from "../base/text";
import { MODEL_PAIR_MESSAGE, ModelChoiceFields } from "./bots";

export const ROUTINE_WATCH_KINDS = ["files", "command", "tool"] as const;
export const ROUTINE_WATCH_DEFAULT_MINUTES = 15;
export const ROUTINE_WATCH_MIN_MINUTES = 5;
const ROUTINE_WATCH_MAX_MINUTES = 1440;

/** "baseline" is the first check, against which later ones are compared. */
export const ROUTINE_WATCH_OUTCOMES = ["baseline", "unchanged", "changed", "failed"] as const;

/** What is checked for changes. Members that belong to another kind are kept, but not used. */
export const RoutineWatchSchema = z
  .object({
    kind: z.enum(ROUTINE_WATCH_KINDS),
    paths: z
      .array(text({ trim: true, min: 1, max: 500 }))
      .min(1)
      .max(20)
      .optional(),
    command: text({ trim: true, min: 1, max: 2000 }).optional(),
    tool: text({ trim: true, min: 1, max: 200 }).optional(),
    args: z.record(z.string(), z.unknown()).optional(),
    /** Only these fields of the result are compared. */
    track: z
      .array(text({ trim: true, min: 1, max: 100 }))
      .min(1)
      .max(5)
      .optional(),
    everyMinutes: z
      .int()
      .min(ROUTINE_WATCH_MIN_MINUTES)
      .max(ROUTINE_WATCH_MAX_MINUTES)
      .default(ROUTINE_WATCH_DEFAULT_MINUTES),
    loud: z.boolean().default(false),
  })
  .refine((watch) => watch.kind !== "files" || watch.paths?.length, {
    path: ["paths"],
    error: "Add a file or folder to watch",
  })
  .refine((watch) => watch.kind !== "command" || watch.command, {
    path: ["command"],
    error: "Add a command to run",
  })
  .refine((watch) => watch.kind !== "files" || watch.track === undefined, {
    path: ["track"],
    error: "Tracked fields apply to a command or tool",
  })
  .refine((watch) => watch.kind !== "tool" || watch.tool !== undefined, {
    path: ["tool"],
    error: "Pick a tool to check",
  });
export type RoutineWatch = z.input<typeof RoutineWatchSchema>;

/** What the last check saw. */
export const RoutineWatchStateSchema = z.object({
  checkedAt: z.string(),
  outcome: z.enum(ROUTINE_WATCH_OUTCOMES),
  fingerprint: z.string().nullable(),
  entries: z.record(z.string(), z.string()).optional(),
  detail: z.string().nullable(),
});

/** The chat app whose messages start a run. */
const MessageProvider = z
  .string()
  .regex(/^[A-Za-z0-9._-]{1,50}$/)
  .nullable();

export const RoutineSchema = z.object({
  id: Id,
  botId: Id,
  name: z.string(),
  prompt: z.string(),
  /** Five-field cron expressions, or the single text "@once". */
  crons: z.array(z.string()),
  timezone: z.string(),
  active: z.boolean(),
  notify: z.boolean(),
  webhookEnabled: z.boolean(),
  githubEnabled: z.boolean(),
  messageProvider: MessageProvider,
  modelProvider: z.string().nullable(),
  modelId: z.string().nullable(),
  thinkingLevel: ThinkingLevelSchema.nullable(),
  watch: RoutineWatchSchema.nullable(),
  watchState: RoutineWatchStateSchema.nullable(),
  lastRunAt: z.string().nullable(),
  nextRunAt: z.string().nullable(),
  createdAt: z.string(),
  /** False when the user may neither switch nor delete it. */
  editable: z.boolean().optional(),
});
export type Routine = z.input<typeof RoutineSchema>;

interface ModelChoice {
  modelProvider?: string | null;
  modelId?: string | null;
  thinkingLevel?: string | null;
}

/** Reports half a model choice, or a thinking level without a model. */
export function routineModelIssues(value: ModelChoice, context: z.RefinementCtx): void {
  const { modelProvider, modelId, thinkingLevel } = value;
  const report = (path: keyof ModelChoice, message: string) =>
    context.addIssue({ code: "custom", path: [path], message });

  if ((modelProvider == null) !== (modelId == null)) {
    report("modelId", MODEL_PAIR_MESSAGE);
  } else if (thinkingLevel != null && modelProvider == null) {
    report("thinkingLevel", "Pick a model for this routine first");
  }
}

const Crons = z.array(text({ min: 1 }));

const NO_TRIGGER = {
  path: ["crons"],
  error: "Add a schedule, webhook, GitHub, message, or change trigger",
};

export const CreateRoutineInput = z
  .object({
    botId: Id,
    name: text({ min: 1, max: 80 }),
    prompt: text({ min: 1 }),
    crons: Crons.default([]),
    timezone: TimeZoneSchema.optional(),
    notify: z.boolean().default(true),
    active: z.boolean().default(false),
    webhookEnabled: z.boolean().default(false),
    githubEnabled: z.boolean().default(false),
    messageProvider: MessageProvider.default(null),
    modelProvider: ModelChoiceFields.modelProvider.default(null),
    modelId: ModelChoiceFields.modelId.default(null),
    thinkingLevel: ThinkingLevelSchema.nullable().default(null),
    watch: RoutineWatchSchema.nullable().default(null),
  })
  .superRefine(routineModelIssues)
  .refine((routine) => !removesEveryTrigger(routine), NO_TRIGGER)
  .refine((routine) => !routine.watch || routine.crons.length === 0, {
    path: ["watch"],
    error: "A change trigger checks on its own interval; remove the schedule",
  });

/** A member that is left out stays as it is. */
export const UpdateRoutineInput = z
  .object({
    name: z.string(),
    prompt: z.string(),
    crons: Crons,
    timezone: TimeZoneSchema,
    active: z.boolean(),
    notify: z.boolean(),
    webhookEnabled: z.boolean(),
    githubEnabled: z.boolean(),
    messageProvider: MessageProvider,
    ...ModelChoiceFields,
    thinkingLevel: ThinkingLevelSchema.nullable(),
    /** When a routine that runs only once is due. */
    runAt: IsoDate,
    watch: RoutineWatchSchema.nullable(),
  })
  .partial()
  .extend({ routineId: Id })
  .refine((changes) => !removesEveryTrigger(changes), NO_TRIGGER);

interface Triggers {
  crons?: string[];
  webhookEnabled?: boolean;
  githubEnabled?: boolean;
  messageProvider?: string | null;
  watch?: object | null;
}

/** A trigger that is left out may still be there. */
function removesEveryTrigger(routine: Triggers): boolean {
  return (
    routine.crons?.length === 0 &&
    routine.webhookEnabled === false &&
    routine.githubEnabled === false &&
    routine.messageProvider === null &&
    routine.watch === null
  );
}
