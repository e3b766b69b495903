/** The small records and choices that every other record of the contract is built from. */
import { z } from "zod";
import { text } from "./text";
import { THINKING_LEVELS } from "./thinkingLevels";
import { isValidTimeZone } from "./timeZone";

/** Names a stored record, or refers to one. */
export const Id = text({ min: 1 });
export type Id = z.infer<typeof Id>;

/** A date-time that says its zone. Many records hold plain strings instead, of the same form. */
export const IsoDate = z.iso.datetime({ offset: true });

export const TimeZoneSchema = text({ min: 1, max: 64 }).refine(isValidTimeZone, "Unknown timezone");

/** The user on whose behalf the service answers one request. */
export const ActorSchema = z.object({
  userId: Id,
  spaceId: Id,
  email: z.email(),
  isDeploymentOwner: z.boolean(),
});

export const RunStatus = z.enum([
  "queued",
  "leased",
  "running",
  "waiting_input",
  "waiting_takeover",
  "completed",
  "failed",
  "cancelled",
]);
export type RunStatus = z.infer<typeof RunStatus>;

/** How far a side effect has come that a run has announced. */
export const EffectStatus = z.enum(["intended", "completed", "failed", "ambiguous", "reconciled"]);

/** Whose memory a document belongs to: one bot's, or that of all bots of the user. */
export const MemoryScope = z.enum(["bot", "user"]);
export type MemoryScope = z.infer<typeof MemoryScope>;

/** Whether a bot remembers for itself or with the others of its space. */
export const MemoryScopeSchema = z.enum(["isolated", "shared"]);
export type BotMemoryScope = z.infer<typeof MemoryScopeSchema>;

/** What a bot's remote computer runs in; "none" when the server has no provider for them. */
export const SandboxKind = z.enum([
  "none",
  "docker",
  "e2b",
  "novita",
  "daytona",
  "createos",
  "boat",
  "boxd",
  "railway",
  "kubernetes",
  "wuying",
  "desktop",
  "fake",
]);

export const ThinkingLevelSchema = z.enum(THINKING_LEVELS);
export type ThinkingLevel = z.infer<typeof ThinkingLevelSchema>;

/** Whether settings are the account's own or those with which one space departs from them. */
export const SettingsScopeSchema = z.enum(["account", "space"]);
export type SettingsScope = z.infer<typeof SettingsScopeSchema>;

export const settingsScopeInput = z.object({ scope: SettingsScopeSchema.optional() });

/** The areas in which a space may have settings of its own. */
export const SpaceSettingSchema = z.enum(["models", "voice", "confirmations", "credentials"]);
export type SpaceSetting = z.infer<typeof SpaceSettingSchema>;

/** The list is kept, and never empty, even while an item is available everywhere. */
export const SpaceAvailabilitySchema = z.object({
  allSpaces: z.boolean(),
  spaceIds: z.array(Id).min(1),
});
export type SpaceAvailability = z.infer<typeof SpaceAvailabilitySchema>;
