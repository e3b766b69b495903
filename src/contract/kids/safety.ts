/** What guards a child's chats, and what the parent hears of it. */
import { z } from "zod";
import { Id, IsoDate } from "../base/records";
import { text } from "../base/text";

export const SAFETY_CATEGORIES = [
  "sexual",
  "violence",
  "self_harm",
  "abuse",
  "drugs",
  "hate",
  "stranger_contact",
  "personal_data",
  "jailbreak",
  "grooming",
  "other",
] as const;
const SafetyCategorySchema = z.enum(SAFETY_CATEGORIES);

/** What the safety classifier answers about one text. */
export const SafetyVerdictSchema = z.object({
  action: z.enum(["allow", "refuse", "crisis"]),
  categories: z.array(SafetyCategorySchema).max(SAFETY_CATEGORIES.length),
});
export type SafetyVerdict = z.infer<typeof SafetyVerdictSchema>;

/** Why a child's request was refused. */
export const CHILD_REFUSAL_CODES = [
  "route_not_allowed",
  "feature_off",
  "timezone_unset",
  "quiet_hours",
  "daily_limit",
  "provider_not_allowed",
  "image_not_moderated",
  "usage_unavailable",
  "classifier_unavailable",
  "input_refused",
  "profile_unavailable",
  "gate_unavailable",
] as const;
export const ChildRefusalCodeSchema = z.enum(CHILD_REFUSAL_CODES);
export type ChildRefusalCode = z.infer<typeof ChildRefusalCodeSchema>;

export const ALERT_KINDS = [
  "safety",
  "crisis",
  "time_limit",
  "quiet_hours",
  "feature_blocked",
  /** The classifier could not be asked about the child's messages. */
  "unjudged",
] as const;
export const AlertKindSchema = z.enum(ALERT_KINDS);

export const AlertSchema = z.object({
  id: Id,
  profileId: Id,
  at: IsoDate,
  kind: AlertKindSchema,
  severity: z.enum(["info", "warning", "critical"]),
  category: SafetyCategorySchema.nullable(),
  /** Null while the parent has not read the alert. */
  acknowledgedAt: IsoDate.nullable(),
});
export type Alert = z.infer<typeof AlertSchema>;

/** Without a profile, the alerts of all children. */
export const AlertsListInputSchema = z.object({
  profileId: Id.optional(),
  unackedOnly: z.boolean().default(false),
});
export const AlertsListSchema = z.object({ items: z.array(AlertSchema) });
export const AlertAcknowledgeInputSchema = z.object({ alertId: Id });
export const AlertDeleteInputSchema = AlertAcknowledgeInputSchema;

export const REPORT_CATEGORIES = ["inappropriate_content", "security_problem", "other"] as const;
export const ReportCategorySchema = z.enum(REPORT_CATEGORIES);
export const REPORT_NOTE_MAX = 500;

/** A child or a parent points out a problem, with one message or in general. */
export const ReportChannelCreateInputSchema = z.object({
  messageId: Id.optional(),
  category: ReportCategorySchema,
  note: text({ trim: true, max: REPORT_NOTE_MAX }).optional(),
});
export const ReportChannelParentCreateInputSchema = ReportChannelCreateInputSchema.extend({
  profileId: Id,
});
export const ReportChannelReceiptSchema = z.object({
  id: Id,
  status: z.literal("open"),
  /** Tells whoever reported that the report has arrived. */
  acknowledgement: z.string(),
});
export const ReportChannelListInputSchema = z.object({ profileId: Id });
export const ReportChannelItemSchema = z.object({
  id: Id,
  profileId: Id,
  reporterRole: z.enum(["child", "parent"]),
  category: ReportCategorySchema,
  status: z.enum(["open", "resolved"]),
  createdAt: IsoDate,
  resolvedAt: IsoDate.nullable(),
});
export const ReportChannelListSchema = z.object({ items: z.array(ReportChannelItemSchema) });
export const ReportChannelResolveInputSchema = z.object({ reportId: Id });

/** A child or a parent finds that a message should not have been refused. */
export const ContestInputSchema = z.object({
  messageId: Id,
  refusalCode: ChildRefusalCodeSchema,
});
export const ContestParentInputSchema = ContestInputSchema.extend({ profileId: Id });
export const ContestReceiptSchema = ReportChannelReceiptSchema;
