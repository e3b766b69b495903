/** The signed-in account, what its server offers, and everything that a first screen needs. */
import { z } from "zod";
import { Id } from "../base/records";
import { text } from "../base/text";
import { BotSchema } from "../bots/bots";
import { BotSectionSchema, GroupSchema } from "../bots/groups";
import { RoutineSchema } from "../bots/routines";
import { SpaceSchema } from "../bots/spaces";
import { ThreadSnapshotSchema } from "../thread/snapshots";
import { NavLinkSchema } from "./navLinks";
import { SIGNUP_SURVEY_TEAM_SIZES, SIGNUP_SURVEY_USES } from "./signupSurvey";

export const AvatarStyleSchema = z.enum(["robot", "organic"]);
export const ComputerHostSchema = z.enum(["docker", "this-mac"]);

export const MeSchema = z.object({
  /** Without these two the general limits of attachments hold. */
  maxUploadSizeBytes: z.int().positive().optional(),
  maxAttachmentsPerMessage: z.int().positive().optional(),
  ticketBoardEnabled: z.boolean(),
  phoneCallsEnabled: z.boolean().default(false),
  navLinks: z.array(NavLinkSchema).default([]),
  userId: Id,
  email: z.email(),
  name: z.string(),
  /** The space in which the request ran. */
  spaceId: Id,
  isDeploymentOwner: z.boolean(),
  isAdmin: z.boolean().default(false),
  operatorPasskeyRequired: z.boolean().optional(),
  needsModel: z.boolean(),
  /** The hosted service, and not a server of the user's own. */
  hosted: z.boolean().optional(),
  defaultProvider: z.string().nullable(),
  defaultModel: z.string().nullable(),
  hostCredentialProvider: z.string().nullable(),
  hostCredentialSource: z.string().nullable(),
  computerHost: ComputerHostSchema.nullable(),
  canChooseHostComputer: z.boolean(),
  /** "none" or nothing: no remote computers. */
  sandboxProvider: z.string(),
  localDevice: z
    .object({ deviceId: z.string(), name: z.string(), connected: z.boolean() })
    .nullable()
    .optional(),
  mcpStdioEnabled: z.boolean().default(false),
  avatarStyle: AvatarStyleSchema,
  timezone: z.string().nullable().optional(),
  needsSignupSurvey: z.boolean().optional(),
  paymentWalletProvider: z.object({ id: z.string(), name: z.string() }).nullable().optional(),
});
/** Some servers also send the account's picture. */
export type Me = z.input<typeof MeSchema> & { image?: string | null };

export const AppBootstrapSchema = z.object({
  me: MeSchema,
  bots: z.array(BotSchema),
  groups: z.array(GroupSchema),
  botSections: z.array(BotSectionSchema),
  archivedBots: z.array(BotSchema),
  archivedGroups: z.array(GroupSchema),
  thread: ThreadSnapshotSchema.nullable(),
  routines: z.array(RoutineSchema),
  spaces: z.array(SpaceSchema),
});

export const SignupSurveySchema = z.object({
  reason: text({ trim: true, max: 2000 }).optional(),
  use: z.enum(SIGNUP_SURVEY_USES).optional(),
  teamSize: z.enum(SIGNUP_SURVEY_TEAM_SIZES).optional(),
  source: text({ trim: true, max: 500 }).optional(),
});
