/** Letters between a user and the support team. */
import { z } from "zod";
import { Id, IsoDate } from "../base/records";

export const SupportTicketStatusSchema = z.enum(["open", "pending", "solved"]);

/**
 * The author is a role, not a person's name or id.
 */
export const SupportMessageSchema = z.object({
  id: Id,
  author: z.enum(["customer", "operator"]),
  body: z.string(),
  createdAt: IsoDate,
});

/**
 * Carries no messages, so a list of tickets can do without them.
 */
export const SupportTicketSchema = z.object({
  id: Id,
  subject: z.string(),
  status: SupportTicketStatusSchema,
  createdAt: IsoDate,
  updatedAt: IsoDate,
  unread: z.boolean(),
});
export type SupportTicket = z.infer<typeof SupportTicketSchema>;

/**
 * Adds to the plain ticket, so code that takes a SupportTicket accepts this too. The message list
 * may be empty.
 */
export const SupportTicketDetailSchema = SupportTicketSchema.extend({
  messages: z.array(SupportMessageSchema),
  senderVerified: z.boolean(),
});
export type SupportTicketDetail = z.infer<typeof SupportTicketDetailSchema>;
