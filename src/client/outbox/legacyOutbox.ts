/**
 * Earlier versions kept one outbox for all who used the app, at first in the cache folder. Each of them
 * takes over what they wrote; what others wrote stays there for them.
 */
import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";
import { committedIndex, removeIndex, replaceIndex } from "./outboxIndex";
import { OUTBOXES, type OutboxOwner, ownerFolder } from "./outboxOwner";
import { OUTBOX_MAX_ENTRIES } from "./outboxStore";
import { readyToSend, type StoredSend } from "./storedSend";

const IN_CACHE: Place = { root: "cache", segments: ["outbox"] };
/** An earlier version has done with the outbox in the cache, and could not delete it. */
const IS_DONE: Place = { root: "documents", segments: ["outbox-legacy-done"] };

export function moveLegacyOutbox(owner: OutboxOwner) {
  if (!files.exists(IS_DONE)) takeOver(IN_CACHE, owner);
  takeOver(OUTBOXES, owner);
}

/** The old index names a send until the new one does, so that the app may end at any moment. */
function takeOver(from: Place, owner: OutboxOwner) {
  const all = (committedIndex(from) ?? []) as (StoredSend | null)[];
  const to = ownerFolder(owner);
  const own = (committedIndex(to) ?? []) as (StoredSend | null)[];
  const nonces = new Set(own.map((send) => send?.clientNonce));
  const isOurs = (send: StoredSend | null): send is StoredSend =>
    send !== null && readyToSend(send, owner) !== undefined;
  const moved = all.filter(isOurs).slice(0, OUTBOX_MAX_ENTRIES - own.length);
  if (moved.length === 0) return;
  for (const { clientNonce } of moved) {
    const folder = within(from, clientNonce);
    for (const { name } of files.list(folder)) {
      files.move(within(folder, name), within(to, clientNonce, name));
    }
    files.remove(folder);
  }
  const added = moved.filter(({ clientNonce }) => !nonces.has(clientNonce));
  replaceIndex(to, JSON.stringify([...added, ...own]));
  const left = all.filter((send) => !moved.some((each) => each === send));
  if (left.length > 0) replaceIndex(from, JSON.stringify(left));
  else removeIndex(from);
}
