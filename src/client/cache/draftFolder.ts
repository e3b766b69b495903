/** Where the unsent texts of one person on one server lie, and the files that were attached to them. */
import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";
import { createStore } from "@/shared/state/store";
import { type OutboxOwner, ownPart, serversOf } from "../outbox/outboxOwner";

const DRAFTS: Place = { root: "documents", segments: ["composer-drafts-v1"] };

export const draftFolder = (owner: OutboxOwner) => ownPart(DRAFTS, owner);
export const draftServers = (userId: string) => serversOf(userId, DRAFTS);

/** Earlier versions kept drafts in the cache, which a full phone empties first. */
export function moveDraftsFromCache() {
  const old: Place = { ...DRAFTS, root: "cache" };
  if (!files.exists(old)) return;
  for (const { place } of files.listTree(old)) {
    files.move(place, { ...place, root: DRAFTS.root });
  }
  files.remove(old);
}

/** How often drafts have come to chats that may be open. */
export const draftMoves = createStore(0);

/** A draft that was begun anew at the new address stays, and its older text at the old one. */
export function moveDrafts(from: OutboxOwner, to: OutboxOwner) {
  const [old, next] = [draftFolder(from), draftFolder(to)];
  for (const { place } of files.listTree(old)) {
    const target = within(next, ...place.segments.slice(old.segments.length));
    const text = { ...target, segments: target.segments.map((name) => name.replace(/\.tmp$/, "")) };
    if (!files.exists(text)) files.move(place, target);
  }
  draftMoves.set(draftMoves.get() + 1);
}
