/**
 * Earlier versions kept the outbox in the cache folder, which the system may empty. It is taken
 * over once; a marker says that this has happened, or must not happen any more.
 */
import { files } from "@/platform/files";
import type { Place } from "@/platform/place";
import { INDEX_BACKUP, INDEX_NAME, OUTBOX, readIndex } from "./outboxIndex";
import type { StoredSend } from "./storedSend";

const LEGACY: Place = { root: "cache", segments: ["outbox"] };
const MARKER: Place = { root: "documents", segments: ["outbox-legacy-done"] };

const within = (folder: Place, ...names: string[]): Place => ({
  ...folder,
  segments: [...folder.segments, ...names],
});

export function moveLegacyOutbox() {
  if (files.exists(LEGACY) && !files.exists(MARKER)) {
    files.remove(OUTBOX);
    files.copyDirectory(LEGACY, OUTBOX);
    if (!isCopied()) throw new Error("OUTBOX_STORAGE_UNAVAILABLE");
    files.writeText(MARKER, "");
    if (!files.exists(MARKER)) throw new Error("OUTBOX_STORAGE_UNAVAILABLE");
  }
  removeLegacyOutbox();
}

function isCopied(): boolean {
  return [INDEX_NAME, INDEX_BACKUP].every((name) => {
    const [before, after] = [within(LEGACY, name), within(OUTBOX, name)];
    if (!files.exists(before)) return true;
    if (!files.exists(after) || files.readText(after) !== files.readText(before)) return false;
    return (readIndex(before) ?? []).every((send) => isContentCopied(send as StoredSend));
  });
}

function isContentCopied({ clientNonce, payload }: Partial<StoredSend>): boolean {
  if (typeof clientNonce !== "string" || !Array.isArray(payload?.attachments)) return true;
  return payload.attachments.every((_, at) => {
    const names = [encodeURIComponent(clientNonce), String(at)];
    const [before, after] = [within(LEGACY, ...names), within(OUTBOX, ...names)];
    return (
      !files.exists(before) || (files.exists(after) && files.size(after) === files.size(before))
    );
  });
}

/** What is cleared now must not be taken over later. */
export function retireLegacyOutbox() {
  try {
    if (files.exists(LEGACY) && !files.exists(MARKER)) files.writeText(MARKER, "");
  } catch {}
}

/** False when the old outbox stays and could still be taken over. */
export function removeLegacyOutbox(): boolean {
  for (const place of [LEGACY, MARKER]) {
    try {
      if (place === LEGACY || !files.exists(LEGACY)) files.remove(place);
    } catch {}
  }
  return !files.exists(LEGACY) || files.exists(MARKER);
}
