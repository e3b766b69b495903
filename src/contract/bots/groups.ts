/** Chats of several bots with the user, and the inbox sections that gather bots and groups. */
import { z } from "zod";
import { Id } from "../base/records";
import { text } from "../base/text";
import { ThreadMessageSchema } from "../thread/messagesAndEvents";
import { BotAvatarSetSchema } from "./avatarSchemas";
import { DistinctBotIds } from "./bots";
import { GROUP_MEMBER_MAX, GROUP_MEMBER_MIN, GROUP_NAME_MAX_LENGTH } from "./groupValues";

export const GroupMemberSchema = z.object({
  botId: Id,
  name: z.string(),
  color: z.string(),
  avatarSet: BotAvatarSetSchema.optional(),
  status: z.string().optional(),
});
export type GroupMember = z.infer<typeof GroupMemberSchema>;

export const GroupSchema = z.object({
  id: Id,
  spaceId: Id,
  name: z.string(),
  pinned: z.boolean(),
  sectionId: Id.nullable(),
  archivedAt: z.string().nullable(),
  members: z.array(GroupMemberSchema),
  threadId: Id,
  preview: z.string(),
  unread: z.boolean(),
  updatedAt: z.string(),
  createdAt: z.string(),
});
export type Group = z.infer<typeof GroupSchema>;

export const GroupDetailSchema = GroupSchema.extend({
  messages: z.array(ThreadMessageSchema).optional(),
});

const GroupName = text({ trim: true, min: 1, max: GROUP_NAME_MAX_LENGTH });
const GroupBotIds = DistinctBotIds.min(GROUP_MEMBER_MIN).max(GROUP_MEMBER_MAX);

export const CreateGroupInput = z.object({ name: GroupName, botIds: GroupBotIds });

/** A member that is left out stays as it is. */
export const UpdateGroupInput = z.object({
  groupId: Id,
  name: GroupName.optional(),
  botIds: GroupBotIds.optional(),
  /** The members that the caller last read, so that a stale change can be refused. */
  expectedBotIds: z.array(Id).max(GROUP_MEMBER_MAX).optional(),
  pinned: z.boolean().optional(),
  sectionId: Id.nullish(),
});

export const BotSectionName = text({ trim: true, min: 1, max: 60 });

/** Bots and groups name their section; a section lists no members. */
export const BotSectionSchema = z.object({
  id: Id,
  name: z.string(),
  position: z.int().min(0),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type BotSection = z.infer<typeof BotSectionSchema>;
