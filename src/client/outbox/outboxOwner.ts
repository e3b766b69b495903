/**
 * Whose an unsent message is: one person's on one server. It waits for them over any number of
 * sessions, and nobody else ever finds it.
 */
import type { Place } from "@/platform/place";

export interface OutboxOwner {
  apiBase: string;
  userId: string;
}

export const isSameOwner = (one: OutboxOwner, other: OutboxOwner) =>
  one.apiBase === other.apiBase && one.userId === other.userId;

export const ownerFolder = ({ apiBase, userId }: OutboxOwner): Place => ({
  root: "documents",
  segments: ["outbox", encodeURIComponent(apiBase), `user-${encodeURIComponent(userId)}`],
});
