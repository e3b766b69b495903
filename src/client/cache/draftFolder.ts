/** Where the unsent texts of one person on one server lie, and the files that were attached to them. */
import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";
import type { OutboxOwner } from "../outbox/outboxOwner";

const DRAFTS: Place = { root: "documents", segments: ["composer-drafts-v1"] };

export const draftFolder = ({ apiBase, userId }: OutboxOwner): Place =>
  within(DRAFTS, encodeURIComponent(apiBase), `user-${encodeURIComponent(userId)}`);

/** Earlier versions kept them in the cache, which a full phone empties first. */
export function moveDraftsFromCache() {
  const old: Place = { ...DRAFTS, root: "cache" };
  if (!files.exists(old)) return;
  for (const { place } of files.listTree(old)) {
    files.move(place, { ...place, root: DRAFTS.root });
  }
  files.remove(old);
}
