/**
 * Undelivered sends in the documents folder: for each owner one index, and a folder for each send
 * with the contents of its attachments.
 */
import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";
import { byteLength } from "@/shared/text/byteLength";
import { moveLegacyOutbox } from "./legacyOutbox";
import { committedIndex, INDEX_BACKUP, INDEX_NAME, INDEX_NEXT, replaceIndex } from "./outboxIndex";
import { type OutboxOwner, ownerFolder } from "./outboxOwner";
import { OUTBOX_MAX_ENTRIES } from "./outboxStore";
import { readyToSend, type StoredSend, storedSend } from "./storedSend";
import type { OutboxDisk, SendAttachment, UnsentSend } from "./unsentSend";

export const OUTBOX_MAX_BYTES = 52_428_800;

const unavailable = (cause?: unknown) => new Error("OUTBOX_STORAGE_UNAVAILABLE", { cause });

const folderOf = (send: UnsentSend) =>
  within(ownerFolder(send), encodeURIComponent(send.clientNonce));
const contentOf = (send: UnsentSend, at: number) => within(folderOf(send), String(at));

/** What the folder holds, without the indexes that are only passing through. */
function diskBytes(folder: Place): number {
  const sizeOf = (name: string) => files.size(within(folder, name));
  return files.size(folder) - sizeOf(INDEX_NEXT) - sizeOf(INDEX_BACKUP);
}

function tryTo(work: () => void) {
  try {
    work();
  } catch {}
}

function onDisk(send: UnsentSend, attachment: SendAttachment, at: number): SendAttachment {
  const isImage = attachment.mimeType.startsWith("image/");
  const previewUri = isImage ? files.uri(contentOf(send, at)) : undefined;
  return { ...attachment, contentBase64: "", previewUri };
}

const withAttachments = (send: UnsentSend, attachments: SendAttachment[]): UnsentSend => ({
  ...send,
  payload: { ...send.payload, attachments },
});

function admit(send: UnsentSend): UnsentSend | null {
  const { attachments } = send.payload;
  try {
    if (files.exists(folderOf(send))) return null;
    const contents = attachments.reduce(
      (bytes, { contentBase64 }) => bytes + Math.floor((contentBase64.length * 3) / 4),
      0,
    );
    const record = byteLength(JSON.stringify(storedSend(send))) + 2;
    if (diskBytes(ownerFolder(send)) + contents + record > OUTBOX_MAX_BYTES) return null;
    files.makeDirectory(folderOf(send));
    for (const [at, { contentBase64 }] of attachments.entries()) {
      files.writeBase64(contentOf(send, at), contentBase64);
    }
    return withAttachments(
      send,
      attachments.map((attachment, at) => onDisk(send, attachment, at)),
    );
  } catch (cause) {
    forget(send);
    throw unavailable(cause);
  }
}

function save(owner: OutboxOwner, sends: readonly UnsentSend[]) {
  const folder = ownerFolder(owner);
  try {
    files.makeDirectory(folder);
    const index = JSON.stringify(sends.slice(0, OUTBOX_MAX_ENTRIES).map(storedSend));
    const others = diskBytes(folder) - files.size(within(folder, INDEX_NAME));
    if (others + byteLength(index) > OUTBOX_MAX_BYTES) throw new Error("Outbox full");
    replaceIndex(folder, index);
    // Otherwise the backup stays: an empty battery may cost a phone what it has just written.
    if (sends.length === 0) tryTo(() => files.remove(within(folder, INDEX_BACKUP)));
  } catch (cause) {
    throw unavailable(cause);
  }
}

function load(owner: OutboxOwner): UnsentSend[] {
  moveLegacyOutbox(owner);
  const folder = ownerFolder(owner);
  const index = committedIndex(folder) ?? [];
  const sends = index.slice(0, OUTBOX_MAX_ENTRIES).flatMap((stored) => {
    try {
      const send = readyToSend(stored as StoredSend, owner);
      if (!send) return [];
      const attachments = send.payload.attachments.map((each, at) => onDisk(send, each, at));
      return [withAttachments(send, attachments)];
    } catch {
      // One damaged record must not cost the other messages.
      return [];
    }
  });
  sweep(folder, sends);
  return sends;
}

/** Deletes everything that no kept send names. */
function sweep(folder: Place, sends: readonly UnsentSend[]) {
  const kept = new Set([
    INDEX_NAME,
    INDEX_BACKUP,
    ...sends.map((send) => folderOf(send).segments.at(-1)),
  ]);
  for (const { name } of files.list(folder)) {
    if (!kept.has(name)) tryTo(() => files.remove(within(folder, name)));
  }
}

/** Reads one file after another: large attachments should not fill the memory together. */
async function hydrate(send: UnsentSend): Promise<UnsentSend> {
  const attachments: SendAttachment[] = [];
  for (const [at, attachment] of send.payload.attachments.entries()) {
    if (attachment.contentBase64 || send.artifactIds.has(attachment.id)) {
      attachments.push(attachment);
      continue;
    }
    const file = contentOf(send, at);
    if (!files.exists(file)) throw new Error("ATTACHMENT_UNAVAILABLE");
    attachments.push({ ...attachment, contentBase64: await files.readBase64(file) });
  }
  return withAttachments(send, attachments);
}

const forget = (send: UnsentSend) => tryTo(() => files.remove(folderOf(send)));

export const outboxDisk: OutboxDisk = { admit, save, load, hydrate, forget };
