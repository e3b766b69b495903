/**
 * Earlier versions kept the outbox in the cache folder, which the system may empty. Whoever wrote
 * its messages takes it over, once; a marker says that this has happened.
 */
import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";
import { INDEX_BACKUP, INDEX_NAME, readIndex } from "./outboxIndex";
import { isSameOwner, type OutboxOwner, ownerFolder } from "./outboxOwner";
import type { StoredSend } from "./storedSend";

const LEGACY: Place = { root: "cache", segments: ["outbox"] };
const MARKER: Place = { root: "documents", segments: ["outbox-legacy-done"] };
const INDEXES = [INDEX_NAME, INDEX_BACKUP];

const legacySends = (name: string) => (readIndex(within(LEGACY, name)) ?? []) as StoredSend[];

export function moveLegacyOutbox(owner: OutboxOwner) {
  if (files.exists(LEGACY) && !files.exists(MARKER)) {
    const isOurs = INDEXES.flatMap(legacySends).some((send) => send && isSameOwner(send, owner));
    if (!isOurs) return;
    const folder = ownerFolder(owner);
    // The app may have died while it copied.
    files.remove(folder);
    files.copyDirectory(LEGACY, folder);
    if (!isCopied(folder)) throw new Error("OUTBOX_STORAGE_UNAVAILABLE");
    files.writeText(MARKER, "");
    if (!files.exists(MARKER)) throw new Error("OUTBOX_STORAGE_UNAVAILABLE");
  }
  removeLegacy();
}

function isCopied(folder: Place): boolean {
  return INDEXES.every((name) => {
    const [before, after] = [within(LEGACY, name), within(folder, name)];
    if (!files.exists(before)) return true;
    if (!files.exists(after) || files.readText(after) !== files.readText(before)) return false;
    return legacySends(name).every((send) => isContentCopied(send, folder));
  });
}

function isContentCopied(send: Partial<StoredSend> | null, folder: Place): boolean {
  const { clientNonce, payload } = send ?? {};
  if (typeof clientNonce !== "string" || !Array.isArray(payload?.attachments)) return true;
  return payload.attachments.every((_, at) => {
    const names = [encodeURIComponent(clientNonce), String(at)];
    const [before, after] = [within(LEGACY, ...names), within(folder, ...names)];
    return (
      !files.exists(before) || (files.exists(after) && files.size(after) === files.size(before))
    );
  });
}

function removeLegacy() {
  for (const place of [LEGACY, MARKER]) {
    try {
      if (place === LEGACY || !files.exists(LEGACY)) files.remove(place);
    } catch {}
  }
}
