/** Whom the user talks to, and where: the account, its spaces, bots, groups and inbox sections. */
import { oc } from "@orpc/contract";
import { z } from "zod";
import {
  AppBootstrapSchema,
  AvatarStyleSchema,
  ComputerHostSchema,
  MeSchema,
  SignupSurveySchema,
} from "../account/account";
import { Id, SpaceSettingSchema, TimeZoneSchema } from "../base/records";
import {
  AgentImportCreateInput,
  AgentImportPlanSchema,
  AgentImportPreviewInput,
  AgentImportSetupStateInput,
  AgentImportSetupStateSchema,
} from "../bots/agentImport";
import { BotSchema, CreateBotInput, ReorderBotsInput, UpdateBotInput } from "../bots/bots";
import { ComputerModeSchema } from "../bots/computer";
import {
  BotSectionName,
  BotSectionSchema,
  CreateGroupInput,
  GroupDetailSchema,
  GroupSchema,
  UpdateGroupInput,
} from "../bots/groups";
import {
  ExternalConversationPolicySchema,
  SpaceNavigationSchema,
  SpaceSchema,
  UpdateExternalConversationPolicyInput,
} from "../bots/spaces";
import {
  BotIdInput,
  GroupIdInput,
  OkResultSchema,
  SpaceNameSchema,
  ThreadTargetInput,
} from "./sharedInputs";

/** Answers without a selected space too, so that a client can find its way back to one. */
export const me = oc.output(MeSchema);

export const bootstrap = oc.input(z.object({ botId: Id.optional() })).output(AppBootstrapSchema);

const PreferencesInput = z
  .object({
    avatarStyle: AvatarStyleSchema.optional(),
    timezone: TimeZoneSchema.nullish(),
    computerHost: ComputerHostSchema.nullish(),
  })
  .refine(
    (changes) => Object.values(changes).some((change) => change !== undefined),
    "Nothing to update",
  );

export const preferences = {
  update: oc.input(PreferencesInput).output(MeSchema),
  adoptTimezone: oc.input(z.object({ timezone: TimeZoneSchema })).output(MeSchema),
};

export const spaces = {
  /** Answers without a selected space too. */
  list: oc.output(SpaceNavigationSchema),
  create: oc.input(z.object({ name: SpaceNameSchema })).output(SpaceSchema),
  rename: oc
    .input(z.object({ spaceId: Id, name: SpaceNameSchema }))
    .output(z.object({ id: Id, name: z.string() })),
  remove: oc.input(z.object({ spaceId: Id })).output(OkResultSchema.extend({ activeSpaceId: Id })),
};

/** The areas in which the selected space has settings of its own. */
export const spaceSettings = {
  overrides: oc.output(z.array(SpaceSettingSchema)),
  setOverride: oc
    .input(z.object({ setting: SpaceSettingSchema, enabled: z.boolean() }))
    .output(z.array(SpaceSettingSchema)),
};

export const externalConversations = {
  updatePolicy: oc
    .input(UpdateExternalConversationPolicyInput)
    .output(ExternalConversationPolicySchema),
};

const RestoreInstructionsInput = z.object({
  botId: Id,
  versionId: Id,
  /** The instructions that the user sees, so that a stale change can be refused. */
  expectedInstructions: z.string(),
  /** Takes back a change that the bot made itself. */
  undo: z.boolean().optional(),
});

const WebhookSecretSchema = z.object({
  secret: z.string(),
  path: z.string(),
  webhookConfigured: z.literal(true),
});

export const bots = {
  list: oc.output(z.array(BotSchema)),
  listArchived: oc.output(z.array(BotSchema)),
  get: oc.input(BotIdInput).output(BotSchema),
  create: oc.input(CreateBotInput).output(BotSchema),
  importPreview: oc.input(AgentImportPreviewInput).output(AgentImportPlanSchema),
  importCreate: oc.input(AgentImportCreateInput).output(BotSchema),
  importSetupState: oc.input(AgentImportSetupStateInput).output(AgentImportSetupStateSchema),
  duplicate: oc.input(BotIdInput).output(BotSchema),
  reorder: oc.input(ReorderBotsInput).output(OkResultSchema),
  update: oc.input(UpdateBotInput).output(BotSchema),
  restoreInstructions: oc.input(RestoreInstructionsInput).output(BotSchema),
  setComputer: oc.input(BotIdInput.extend({ mode: ComputerModeSchema })).output(BotSchema),
  archive: oc.input(BotIdInput).output(OkResultSchema),
  restore: oc.input(BotIdInput).output(OkResultSchema),
  remove: oc
    .input(BotIdInput.extend({ deleteMemories: z.boolean().default(false) }))
    .output(OkResultSchema),
  rotateWebhookSecret: oc.input(BotIdInput).output(WebhookSecretSchema),
};

export const groups = {
  create: oc.input(CreateGroupInput).output(GroupSchema),
  list: oc.output(z.array(GroupSchema)),
  listArchived: oc.output(z.array(GroupSchema)),
  get: oc.input(GroupIdInput).output(GroupDetailSchema),
  duplicate: oc.input(GroupIdInput).output(GroupSchema),
  update: oc.input(UpdateGroupInput).output(GroupSchema),
  archive: oc.input(GroupIdInput).output(OkResultSchema),
  restore: oc.input(GroupIdInput).output(OkResultSchema),
  remove: oc.input(GroupIdInput).output(OkResultSchema),
};

const ReleasedSectionSchema = z.object({
  id: Id,
  releasedBots: z.int().min(0),
  releasedGroups: z.int().min(0),
});

export const botSections = {
  list: oc.output(z.array(BotSectionSchema)),
  /** A section begins with its first chat. */
  create: oc.input(ThreadTargetInput.safeExtend({ name: BotSectionName })).output(BotSectionSchema),
  update: oc.input(z.object({ sectionId: Id, name: BotSectionName })).output(BotSectionSchema),
  remove: oc.input(z.object({ sectionId: Id })).output(ReleasedSectionSchema),
};

const AppConnectedInput = BotIdInput.extend({
  /** The chat and the card from which the app was connected, if it was one. */
  threadId: Id.optional(),
  messageId: Id.optional(),
  provider: z.string(),
  connectorId: z.string().default("composio"),
});

/** The sign-up survey, and the first steps of a new bot. */
export const onboarding = {
  signupSurvey: oc.input(SignupSurveySchema).output(OkResultSchema),
  start: oc.input(BotIdInput).output(OkResultSchema),
  promptFocus: oc.input(BotIdInput).output(OkResultSchema),
  choose: oc.input(BotIdInput.extend({ optionId: z.string() })).output(OkResultSchema),
  dismissFocus: oc.input(BotIdInput).output(OkResultSchema),
  appConnected: oc.input(AppConnectedInput).output(OkResultSchema),
};
