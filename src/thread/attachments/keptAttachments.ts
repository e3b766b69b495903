/** Attached files that were not sent. They lie beside the text that was written with them, and outlive the app's end. */
import { draftFolder } from "@/client/cache/draftFolder";
import type { SendAttachment } from "@/client/outbox/unsentSend";
import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";
import type { ComposerDraftScope } from "../composer/composerDrafts";

interface Kept {
  name: string;
  mimeType: string;
  /** Puts the files in the order in which they were attached. */
  attachedAt: number;
}

const folderOf = (scope: ComposerDraftScope) =>
  within(draftFolder(scope), `${encodeURIComponent(scope.threadKey)}.files`);
const contentOf = (folder: Place, id: string) => within(folder, id);
/** Written last, it says that the file beside it is whole. */
const recordOf = (folder: Place, id: string) => within(folder, `${id}.json`);

export function keepAttachment(scope: ComposerDraftScope, attachment: SendAttachment) {
  const { id, name, mimeType, contentBase64 } = attachment;
  const folder = folderOf(scope);
  const record: Kept = { name, mimeType, attachedAt: Date.now() };
  try {
    files.writeBase64(contentOf(folder, id), contentBase64);
    files.writeText(recordOf(folder, id), JSON.stringify(record));
  } catch {
    // On a full phone the file stays in memory, until the app ends.
    forgetAttachment(scope, id);
  }
}

export function forgetAttachment(scope: ComposerDraftScope, id: string) {
  const folder = folderOf(scope);
  for (const place of [recordOf(folder, id), contentOf(folder, id)]) {
    try {
      files.remove(place);
    } catch {}
  }
}

/** Leaves out the attachments that are `known`. */
export async function readKeptAttachments(
  scope: ComposerDraftScope,
  known: ReadonlySet<string>,
): Promise<SendAttachment[]> {
  const folder = folderOf(scope);
  const kept = files.list(folder).flatMap(({ name }) => {
    const id = /^(.+)\.json$/.exec(name)?.[1];
    const record = id && !known.has(id) && readRecord(recordOf(folder, id));
    return record ? [{ id, ...record }] : [];
  });
  const attachments: SendAttachment[] = [];
  for (const { id, name, mimeType } of kept.sort((a, b) => a.attachedAt - b.attachedAt)) {
    const content = contentOf(folder, id);
    const contentBase64 = await files.readBase64(content).catch(() => "");
    const previewUri = mimeType.startsWith("image/") ? files.uri(content) : undefined;
    if (contentBase64) attachments.push({ id, name, mimeType, contentBase64, previewUri });
  }
  return attachments;
}

function readRecord(file: Place): Kept | undefined {
  try {
    const { name, mimeType, attachedAt } = JSON.parse(files.readText(file));
    const isWhole = typeof name === "string" && typeof mimeType === "string";
    return isWhole ? { name, mimeType, attachedAt } : undefined;
  } catch {
    return undefined;
  }
}
