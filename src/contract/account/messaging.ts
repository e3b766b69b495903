/** Where a user talks with bots outside the app: linked accounts, workspaces, channels. */
import { z } from "zod";
import { Id } from "../base/records";

/**
 * The provider is open text, so a name unknown to this code still parses.
 */
export const MessagingLinkedIdentitySchema = z.object({
  id: Id,
  provider: z.string(),
  address: z.string(),
  botId: Id,
  botName: z.string(),
});
export type MessagingLinkedIdentity = z.infer<typeof MessagingLinkedIdentitySchema>;

/**
 * Unlike a linked identity, an installation may come without a bot name.
 */
export const MessagingInstallationSummarySchema = z.object({
  id: Id,
  provider: z.string(),
  workspaceName: z.string(),
  botId: Id,
  botName: z.string().optional(),
});

/**
 * The list is required even when nothing is available; an empty one passes.
 */
export const MessagingInstallationsStatusSchema = z.object({
  available: z.boolean(),
  personalLinkAvailable: z.boolean().optional(),
  installations: z.array(MessagingInstallationSummarySchema),
});

/**
 * The keys of addresses are not checked against providers, so a listed provider may have no
 * address here.
 */
export const MessagingStatusSchema = z.object({
  enabled: z.boolean(),
  providers: z.array(z.string()),
  /** The service's own address on each app. */
  addresses: z.record(z.string(), z.string()).optional(),
  openSignup: z.boolean(),
  identities: z.array(MessagingLinkedIdentitySchema),
});

/**
 * A name has to be present but may be null, and a status outside these four fails the whole parse.
 */
export const MessagingChannelMembershipSchema = z.object({
  id: Id,
  channelId: Id,
  identityId: Id,
  provider: z.string(),
  name: z.string().nullable(),
  status: z.enum(["invited", "approved", "declined", "left"]),
  memberCount: z.int().min(0),
});

/**
 * A connection ends as revoked, where a channel membership ends as left.
 */
export const MessagingAgentConnectionSchema = z.object({
  id: Id,
  peerBotName: z.string(),
  peerOwnerLabel: z.string(),
  status: z.enum(["pending", "approved", "declined", "revoked"]),
  /** The other side asked for it. */
  incoming: z.boolean(),
});
