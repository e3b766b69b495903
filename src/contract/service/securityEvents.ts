/** The log of what touches an account's safety. */
import { z } from "zod";
import { text } from "../base/text";

/**
 * "as const" keeps the strings as literal types, from which the enum below gets its exact set. The
 * same enum checks stored events and the list's filter, so removing a name makes both refuse it.
 */
export const SECURITY_EVENT_TYPES = [
  "auth.sign_up",
  "auth.sign_up.failed",
  "auth.sign_in",
  "auth.sign_in.failed",
  "auth.sign_out",
  "auth.session.revoked",
  "auth.password.changed",
  "auth.passkey.added",
  "auth.passkey.changed",
  "auth.passkey.removed",
  "auth.account.deleted",
  "auth.identity.confirmed",
  "credential.created",
  "credential.changed",
  "credential.deleted",
  "credential.revealed",
  "device.paired",
  "device.revoked",
  "deployment.settings.changed",
  "approval.decided",
  "approval.policy.changed",
  "egress.refused",
  "rate_limit.hit",
  "kids.consent.recorded",
  "kids.profile.deleted",
  "kids.activity.cleared",
  "kids.report.deleted",
  "kids.alert.deleted",
  "kids.review.notified",
] as const;
export const SecurityEventTypeSchema = z.enum(SECURITY_EVENT_TYPES);

/**
 * Flat by rule: a nested object or a list as a value is refused.
 */
export const SecurityEventMetadataSchema = z.record(
  z.string(),
  z.union([z.string(), z.number(), z.boolean(), z.null()]),
);

/**
 * The nullable fields must still be present: null passes, a missing key doesn't.
 */
export const SecurityEventSchema = z.object({
  id: z.string(),
  type: SecurityEventTypeSchema,
  userId: z.string().nullable(),
  spaceId: z.string().nullable(),
  ip: z.string().nullable(),
  userAgent: z.string().nullable(),
  metadata: SecurityEventMetadataSchema,
  createdAt: z.string(),
});

/**
 * A missing limit becomes 100. One of 0, 501 or 2.5 is refused, not rounded or clamped, and so is
 * the string "50", since nothing here converts it to a number.
 */
export const SecurityEventListInputSchema = z.object({
  type: SecurityEventTypeSchema.optional(),
  ip: text({ max: 64 }).optional(),
  userId: text({ max: 128 }).optional(),
  cursor: text({ max: 128 }).optional(),
  limit: z.int().min(1).max(500).default(100),
});
