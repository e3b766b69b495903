/**
 * Spaces with everything that they hold, and the conversations in messaging apps in which a bot
 * takes part, with what it does about the automated senders there.
 */
import { z } from "zod";
import { Id } from "../base/records";
import { text } from "../base/text";
import { BotSchema } from "./bots";
import { BotSectionSchema, GroupSchema } from "./groups";
import { TEAM_CHAT_RULES_MAX_LENGTH } from "./groupValues";

export const SpaceBotSchema = BotSchema.pick({
  id: true,
  spaceId: true,
  name: true,
  title: true,
  color: true,
  avatarSet: true,
  notifyOnFinish: true,
  pinned: true,
  sectionId: true,
  unread: true,
  parentBotId: true,
  preview: true,
  status: true,
  runErrorId: true,
  updatedAt: true,
});
export type SpaceBot = z.input<typeof SpaceBotSchema>;

export const SpaceGroupSchema = GroupSchema.pick({
  id: true,
  spaceId: true,
  name: true,
  pinned: true,
  sectionId: true,
  members: true,
  preview: true,
  unread: true,
  updatedAt: true,
});
export type SpaceGroup = z.infer<typeof SpaceGroupSchema>;

/** Messages are ignored, gathered for a while, acted on one by one, or read like a person's. */
export const AutomatedSenderPolicyModeSchema = z.enum(["ignore", "rollup", "action", "user"]);

export const AutomatedSenderPolicySchema = z
  .object({
    name: text({ trim: true, min: 1, max: 120 }),
    mode: AutomatedSenderPolicyModeSchema,
    rollupHours: z.int().min(1).max(720).optional(),
  })
  .refine((policy) => policy.mode !== "rollup" || policy.rollupHours !== undefined, {
    path: ["rollupHours"],
    error: "Rollup policies require a frequency",
  });
export type AutomatedSenderPolicy = z.infer<typeof AutomatedSenderPolicySchema>;

/** By the sender's id. */
export const AutomatedSenderPoliciesSchema = z
  .record(text({ trim: true, min: 1, max: 200 }), AutomatedSenderPolicySchema)
  .refine(
    (policies) => Object.keys(policies).length <= 50,
    "At most 50 automated sender policies are allowed",
  );

export const AutomatedSenderSchema = z.object({
  id: text({ min: 1, max: 200 }),
  name: text({ min: 1, max: 120 }),
});

export const ExternalConversationPolicySchema = z.object({
  /** Whether the bot hears every message or only mentions; null follows the bot's own setting. */
  teamChatAmbientEnabled: z.boolean().nullable(),
  teamChatRules: text({ max: TEAM_CHAT_RULES_MAX_LENGTH }).nullable(),
  automatedSenderPolicies: AutomatedSenderPoliciesSchema,
});

export const UpdateExternalConversationPolicyInput = ExternalConversationPolicySchema.extend({
  externalConversationId: Id,
});

export const ExternalConversationSchema = ExternalConversationPolicySchema.extend({
  id: Id,
  spaceId: Id,
  botId: Id,
  /** The messaging app, and the conversation's name there. */
  provider: z.string(),
  displayName: z.string().nullable(),
  participantNames: z.array(z.string()),
  /** Rules from before the limit are still shown. */
  teamChatRules: z.string().nullable(),
  automatedSenders: z.array(AutomatedSenderSchema),
  threadId: Id,
  preview: z.string(),
  unread: z.boolean(),
  updatedAt: z.string(),
});
export type ExternalConversation = z.infer<typeof ExternalConversationSchema>;

export const SpaceSchema = z.object({
  id: Id,
  name: z.string(),
  isDefault: z.boolean(),
  hasContent: z.boolean(),
  canRename: z.boolean().optional(),
  canDelete: z.boolean().optional(),
  /** When the service counts other bots than those it lists. */
  botCount: z.int().min(0).optional(),
  bots: z.array(SpaceBotSchema),
  groups: z.array(SpaceGroupSchema),
  externalConversations: z.array(ExternalConversationSchema),
  botSections: z.array(BotSectionSchema),
});
export type Space = z.input<typeof SpaceSchema>;

/** The selected space in full, and all of the user's spaces in short. */
export const SpaceNavigationSchema = z.object({
  current: z.object({
    id: Id,
    name: z.string(),
    bots: z.array(BotSchema),
    groups: z.array(GroupSchema),
    externalConversations: z.array(ExternalConversationSchema),
    botSections: z.array(BotSectionSchema),
  }),
  spaces: z.array(SpaceSchema),
});
export type SpaceNavigation = z.input<typeof SpaceNavigationSchema>;
