/** The index of an outbox, and the copies through which a new one takes the place of the old. */
import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";

export const INDEX_NAME = "sends-v4.json";
export const INDEX_NEXT = `${INDEX_NAME}.tmp`;
export const INDEX_BACKUP = `${INDEX_NAME}.bak`;

/** Nothing when the file is missing or holds no list. */
export function readIndex(file: Place): unknown[] | undefined {
  if (!files.exists(file)) return undefined;
  const text = files.readText(file);
  try {
    const index = JSON.parse(text);
    return Array.isArray(index) ? index : undefined;
  } catch {
    return undefined;
  }
}

/** The library replaces a file by deleting it first. Here, one of the two can be read at every moment. */
export function replaceIndex(folder: Place, index: string) {
  const current = within(folder, INDEX_NAME);
  const next = within(folder, INDEX_NEXT);
  const backup = within(folder, INDEX_BACKUP);
  if (files.exists(backup)) committedIndex(folder);
  files.writeText(next, index);
  if (files.exists(current)) files.move(current, backup);
  try {
    files.move(next, current);
  } catch (failure) {
    // The file may have arrived although the move says that it failed.
    if (!files.exists(current) || files.readText(current) !== index) throw failure;
    try {
      files.remove(next);
    } catch {}
  }
}

/** The backup first: alone it would take the place of the index. */
export function removeIndex(folder: Place) {
  for (const name of [INDEX_BACKUP, INDEX_NAME]) files.remove(within(folder, name));
}

/** The index that counts. A backup takes the place of one that is missing or broken. */
export function committedIndex(folder: Place): unknown[] | undefined {
  const index = readIndex(within(folder, INDEX_NAME));
  if (index) return index;
  const backup = readIndex(within(folder, INDEX_BACKUP));
  if (backup) files.move(within(folder, INDEX_BACKUP), within(folder, INDEX_NAME));
  return backup;
}
