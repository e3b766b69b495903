/** Where the unsent texts of one person on one server lie. */
import type { Place } from "@/platform/place";
import type { OutboxOwner } from "../outbox/outboxOwner";

export const draftFolder = ({ apiBase, userId }: OutboxOwner): Place => ({
  root: "cache",
  segments: [
    "composer-drafts-v1",
    encodeURIComponent(apiBase),
    `user-${encodeURIComponent(userId)}`,
  ],
});
