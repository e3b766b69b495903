/** How a self-hosted server brings itself up to date from its source repository. */
import { z } from "zod";
import { text } from "../base/text";

export const ServerUpdateStrategySchema = z.enum(["pull", "build", "checkout"]);
/**
 * Some words recur across these three enums, but the sets differ: "checkout" is a mode and a
 * strategy, while "compose" is an install kind only.
 */
export const ServerUpdateModeSchema = z.enum(["sidecar", "checkout", "unavailable"]);
export const ServerUpdateInstallKindSchema = z.enum(["sidecar", "compose", "source"]);

/**
 * Shared by the source, the run record and the request, so a change of this limit reaches all
 * three.
 */
const RepoUrl = text({ max: 400 });
const Branch = text({ max: 200 });
/**
 * By default zod accepts only times that end in Z here; one with an offset such as +02:00 is
 * refused.
 */
const UtcTime = z.iso.datetime();

export const ServerUpdateSourceSchema = z.object({
  repoUrl: RepoUrl,
  branch: Branch,
  official: z.boolean(),
});

/**
 * Success is told by ok, since exitCode may be null and then says nothing.
 */
export const ServerUpdateStepSchema = z.object({
  id: text({ max: 40 }),
  label: text({ max: 200 }),
  ok: z.boolean(),
  /** Nothing when no command ran. */
  exitCode: z.int().nullable(),
  /** One more than the 8000 characters that are kept, for the mark of a cut. */
  output: text({ max: 8001 }),
});

/**
 * A run without an end is valid: finishedAt may be null, but ok must be a boolean even then. Read
 * finishedAt before ok is taken for a final result. Fields that may be null still have to be
 * present.
 */
export const ServerUpdateRunSchema = z.object({
  startedAt: UtcTime,
  finishedAt: UtcTime.nullable(),
  ok: z.boolean(),
  fromCommit: z.string().nullable(),
  toCommit: z.string().nullable(),
  fromTag: z.string().nullable(),
  toTag: z.string().nullable(),
  strategy: ServerUpdateStrategySchema.nullable(),
  repoUrl: RepoUrl,
  branch: Branch,
  restart: z.enum(["recreated", "supervised", "manual", "not-required"]),
  restartAdvice: z.string(),
  error: z.string().nullable(),
  steps: z.array(ServerUpdateStepSchema),
});

/**
 * The last run is embedded whole, or null if there is none to tell of. A required field added to
 * the run record is therefore required in this answer too. No key is optional: what isn't known is
 * sent as null, or as an empty list for paths and commands.
 */
export const ServerUpdateStatusSchema = z.object({
  supported: z.boolean(),
  unsupportedReason: z.string().nullable(),
  installKind: ServerUpdateInstallKindSchema,
  /** What the owner can run by hand instead. */
  manualCommands: z.array(z.string()),
  mode: ServerUpdateModeSchema,
  strategy: ServerUpdateStrategySchema.nullable(),
  strategyNote: z.string().nullable(),
  version: z.string(),
  revision: z.string().nullable(),
  commit: z.string().nullable(),
  branch: z.string().nullable(),
  remoteUrl: z.string().nullable(),
  dirty: z.boolean(),
  dirtyPaths: z.array(z.string()),
  image: z.string().nullable(),
  imageTag: z.string().nullable(),
  previousImageTag: z.string().nullable(),
  canRollback: z.boolean(),
  source: ServerUpdateSourceSchema,
  officialRepoUrl: z.string(),
  restartSupervisor: z.enum(["systemd", "pm2", "declared", "none"]),
  restartAdvice: z.string(),
  running: z.boolean(),
  lastRun: ServerUpdateRunSchema.nullable(),
});

/**
 * Commits, tag and reason may be null, but behindBy may not: a whole number from 0 up is needed
 * even when the status is "unavailable".
 */
export const ServerUpdateCheckSchema = z.object({
  status: z.enum(["unavailable", "dirty", "up-to-date", "available"]),
  reason: z.string().nullable(),
  changed: z.array(z.string()),
  commit: z.string().nullable(),
  targetCommit: z.string().nullable(),
  targetTag: z.string().nullable(),
  behindBy: z.int().min(0),
});

/** What is left out comes from the configured source. */
export const ServerUpdateRequestSchema = z.object({
  repoUrl: RepoUrl.optional(),
  branch: Branch.optional(),
});
