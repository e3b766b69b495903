/** The account and the service around the chats. */
import { oc } from "@orpc/contract";
import { z } from "zod";
import { AiConsentQuerySchema, AiConsentStatusSchema } from "../account/aiConsent";
import { ExportManifestSchema } from "../account/export";
import {
  MessagingAgentConnectionSchema,
  MessagingChannelMembershipSchema,
  MessagingInstallationsStatusSchema,
  MessagingLinkedIdentitySchema,
  MessagingStatusSchema,
} from "../account/messaging";
import { SupportTicketDetailSchema, SupportTicketSchema } from "../account/support";
import { Id, settingsScopeInput } from "../base/records";
import { text } from "../base/text";
import { AnalyticsScreenInput } from "../service/analytics";
import { DeploymentSettingsSchema } from "../service/deployment";
import { SecurityEventListInputSchema, SecurityEventSchema } from "../service/securityEvents";
import {
  ServerUpdateCheckSchema,
  ServerUpdateRequestSchema,
  ServerUpdateRunSchema,
  ServerUpdateStatusSchema,
} from "../service/updater";
import { BotIdInput, OkResultSchema } from "./sharedInputs";

export const analytics = { screen: oc.input(AnalyticsScreenInput).output(OkResultSchema) };

export const aiConsent = {
  status: oc.input(AiConsentQuerySchema).output(AiConsentStatusSchema),
  allow: oc
    .input(
      z.object({
        scope: z.string(),
        version: z.string(),
        keys: z.array(z.string()).min(1).max(200),
        settingsScope: settingsScopeInput.shape.scope,
      }),
    )
    .output(AiConsentStatusSchema),
  /** Without a key, every recipient loses its consent. */
  revoke: oc.input(z.object({ key: z.string().nullable() })).output(AiConsentStatusSchema),
};

export const health = oc.output(z.object({ ok: z.literal(true), version: z.string() }));

export const deployment = {
  get: oc.output(DeploymentSettingsSchema),
  update: oc
    .input(
      DeploymentSettingsSchema.pick({
        signupsEnabled: true,
        signupAllowlist: true,
        computerHost: true,
      }).partial(),
    )
    .output(DeploymentSettingsSchema),
};

export const security = {
  events: oc.input(SecurityEventListInputSchema).output(z.array(SecurityEventSchema)),
};

export const updater = {
  status: oc.output(ServerUpdateStatusSchema),
  check: oc.input(ServerUpdateRequestSchema).output(ServerUpdateCheckSchema),
  apply: oc.input(ServerUpdateRequestSchema).output(ServerUpdateRunSchema),
};

export const exportProcedures = {
  bot: oc.input(BotIdInput).output(ExportManifestSchema),
  /** Opens the address from which the whole account is downloaded. */
  accountToken: oc.output(z.object({ token: z.string() })),
};

export const notifications = {
  registerPush: oc
    .input(z.object({ token: text({ min: 8, max: 512 }).regex(/^\S+$/) }))
    .output(OkResultSchema),
  unregisterPush: oc.output(OkResultSchema),
};

const TicketIdInput = z.object({ ticketId: Id });
const TicketBody = text({ trim: true, min: 1, max: 10_000 });

export const support = {
  /** Other ways to reach the people who help. */
  channels: oc.output(z.object({ whatsappUrl: z.url().nullable(), email: z.email().nullable() })),
  createTicket: oc
    .input(z.object({ subject: text({ trim: true, min: 3, max: 200 }), body: TicketBody }))
    .output(SupportTicketDetailSchema),
  listTickets: oc.output(z.array(SupportTicketSchema)),
  getTicket: oc.input(TicketIdInput).output(SupportTicketDetailSchema),
  reply: oc.input(TicketIdInput.extend({ body: TicketBody })).output(SupportTicketDetailSchema),
};

const IdentityIdInput = z.object({ identityId: Id });
const MembershipIdInput = z.object({ membershipId: Id });
const ConnectionIdInput = z.object({ connectionId: Id });
const Answer = { accept: z.boolean() };

export const messaging = {
  installations: {
    list: oc.output(MessagingInstallationsStatusSchema),
    start: oc.input(BotIdInput.partial()).output(z.object({ url: z.string() })),
    complete: oc
      .input(z.object({ state: text({ max: 64 }), code: text({ max: 4096 }) }))
      .output(OkResultSchema),
    remove: oc.input(z.object({ id: Id })).output(OkResultSchema),
  },
  status: oc.output(MessagingStatusSchema),
  link: {
    start: oc.input(BotIdInput).output(z.object({ code: z.string(), expiresAt: z.string() })),
  },
  identities: {
    setBot: oc.input(IdentityIdInput.extend({ botId: Id })).output(MessagingLinkedIdentitySchema),
    unlink: oc.input(IdentityIdInput).output(OkResultSchema),
  },
  channels: {
    list: oc.output(z.array(MessagingChannelMembershipSchema)),
    respond: oc.input(MembershipIdInput.extend(Answer)).output(MessagingChannelMembershipSchema),
    leave: oc.input(MembershipIdInput).output(OkResultSchema),
  },
  connections: {
    list: oc.output(z.array(MessagingAgentConnectionSchema)),
    respond: oc.input(ConnectionIdInput.extend(Answer)).output(MessagingAgentConnectionSchema),
    revoke: oc.input(ConnectionIdInput).output(OkResultSchema),
  },
};
