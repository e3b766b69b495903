/** The console in which the service's own staff help customers and watch over the service. */
import { oc } from "@orpc/contract";
import { z } from "zod";
import { SupportMessageSchema, SupportTicketStatusSchema } from "../account/support";
import { Id, IsoDate } from "../base/records";
import { text } from "../base/text";
import {
  InferencePinOverridesSchema,
  InferenceRoutesSchema,
  InferenceTierOverridesSchema,
  RegionCodeSchema,
} from "../models/routingPolicy";

const Count = z.int().min(0);
const Tokens = z.number().min(0);
const OkResult = z.object({ ok: z.literal(true) });

/** Every action that weighs on a customer or on everyone needs a stated reason. */
const ReasonInput = z.object({ reason: text({ trim: true, min: 3, max: 500 }) });
const OrganizationInput = z.object({ organizationId: Id });
const AccountActionInput = OrganizationInput.extend(ReasonInput.shape);

const CursorInput = z.object({ cursor: z.string().optional() });
const pageOf = <Item extends z.ZodType>(item: Item) =>
  z.object({ items: z.array(item), nextCursor: z.string().nullable() });

export const AdminCustomerSummarySchema = z.object({
  organizationId: Id,
  ownerUserId: Id,
  email: z.string(),
  name: z.string(),
  createdAt: IsoDate,
});

export const AdminAuditEntrySchema = z.object({
  id: Id,
  at: IsoDate,
  operatorEmail: z.string(),
  action: z.string(),
  organizationId: Id.nullable(),
  reason: z.string().nullable(),
});

export const AdminCustomerDetailSchema = AdminCustomerSummarySchema.extend({
  notes: z.array(z.object({ id: Id, at: IsoDate, operatorEmail: z.string(), body: z.string() })),
  audit: z.array(AdminAuditEntrySchema),
  suspended: z.boolean(),
  members: Count,
});

export const AdminSupportTicketSchema = z.object({
  id: Id,
  organizationId: Id,
  customerEmail: z.string(),
  subject: z.string(),
  status: SupportTicketStatusSchema,
  senderVerified: z.boolean(),
  createdAt: IsoDate,
  updatedAt: IsoDate,
  messages: z.array(SupportMessageSchema),
});

/** One host of the pool that runs the remote computers. */
export const AdminHostSchema = z.object({
  id: Id,
  name: z.string(),
  status: z.enum(["online", "draining", "offline"]),
  computersRunning: Count,
  capacity: Count.nullable(),
  lastSeenAt: IsoDate.nullable(),
});

const AbuseFlagSchema = z.object({
  id: Id,
  organizationId: Id,
  email: z.string(),
  kind: z.enum(["mining", "smtp"]),
  detail: z.string(),
  at: IsoDate,
});

export const AdminModelConnectionSchema = z.object({
  configured: z.boolean(),
  provider: z.string().nullable(),
  model: z.string().nullable(),
  endpoint: z.string().nullable(),
  /** Masked: an operator recognises the key by it, and cannot use it. */
  apiKey: z.string().nullable(),
  override: z.object({ provider: z.string().nullable(), model: z.string().nullable() }).nullable(),
});

export const AdminRoutingPolicyInputSchema = z.object({
  residency: RegionCodeSchema.nullish(),
  allowCrossBorder: z.boolean().optional(),
  routes: InferenceRoutesSchema,
  tiers: InferenceTierOverridesSchema.optional(),
  pins: InferencePinOverridesSchema.optional(),
});

export const AdminModelsOverviewSchema = z.object({
  connection: AdminModelConnectionSchema,
  policy: AdminRoutingPolicyInputSchema.extend({ updatedAt: IsoDate }).nullable(),
});

export const AdminModelUsageSchema = z.object({
  byModel: z.array(
    z.object({
      provider: z.string(),
      model: z.string(),
      calls: Count,
      inputTokens: Tokens,
      outputTokens: Tokens,
    }),
  ),
  recent: z.array(
    z.object({
      at: IsoDate,
      provider: z.string(),
      model: z.string(),
      operationKind: z.string(),
      inputTokens: Tokens.nullable(),
      outputTokens: Tokens.nullable(),
    }),
  ),
});

const WaitlistEntrySchema = z.object({
  id: Id,
  email: z.string(),
  name: z.string().nullable(),
  profession: z.string().nullable(),
  source: z.string().nullable(),
  createdAt: IsoDate,
  /** When this person was told of the launch. */
  notifiedAt: IsoDate.nullable(),
});

const pageSize = (most: number, usual: number) => z.int().min(1).max(most).default(usual);

const customers = {
  search: oc
    .input(
      CursorInput.extend({
        query: text({ trim: true, max: 200 }).default(""),
        limit: pageSize(100, 25),
      }),
    )
    .output(pageOf(AdminCustomerSummarySchema)),
  get: oc.input(OrganizationInput).output(AdminCustomerDetailSchema),
  addNote: oc
    .input(OrganizationInput.extend({ body: text({ trim: true, min: 1, max: 2000 }) }))
    .output(OkResult),
};

const TicketIdInput = z.object({ ticketId: Id });

const support = {
  list: oc
    .input(CursorInput.extend({ status: SupportTicketStatusSchema.optional() }))
    .output(pageOf(AdminSupportTicketSchema)),
  get: oc.input(TicketIdInput).output(AdminSupportTicketSchema),
  reply: oc
    .input(
      TicketIdInput.extend({
        body: text({ trim: true, min: 1, max: 10_000 }),
        status: SupportTicketStatusSchema.optional(),
      }),
    )
    .output(AdminSupportTicketSchema),
};

const models = {
  overview: oc.output(AdminModelsOverviewSchema),
  usage: oc.output(AdminModelUsageSchema),
  setPolicy: oc.input(AdminRoutingPolicyInputSchema.extend(ReasonInput.shape)).output(OkResult),
  clearPolicy: oc.input(ReasonInput).output(OkResult),
};

const waitlist = {
  list: oc
    .input(CursorInput.extend({ limit: pageSize(200, 50) }))
    .output(pageOf(WaitlistEntrySchema).extend({ total: Count, notified: Count })),
  exportCsv: oc.output(z.object({ csv: z.string() })),
  notifyLaunch: oc.input(ReasonInput).output(z.object({ queued: z.boolean(), pending: Count })),
};

export const adminContract = {
  customers,
  suspend: oc.input(AccountActionInput).output(OkResult),
  restore: oc.input(AccountActionInput).output(OkResult),
  /** The customer's address is typed once more. */
  deleteAccount: oc.input(AccountActionInput.extend({ confirmEmail: z.email() })).output(OkResult),
  support,
  hostPool: oc.output(z.array(AdminHostSchema)),
  abuseFlags: oc.input(z.object({ limit: pageSize(200, 50) })).output(z.array(AbuseFlagSchema)),
  models,
  audit: oc
    .input(CursorInput.extend({ organizationId: Id.optional() }))
    .output(pageOf(AdminAuditEntrySchema)),
  waitlist,
};
