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

/** The index that counts. A backup takes the place of one that is missing or broken. */
export function committedIndex(folder: Place): unknown[] | undefined {
  const index = readIndex(within(folder, INDEX_NAME));
  if (index) return index;
  const backup = readIndex(within(folder, INDEX_BACKUP));
  if (backup) files.move(within(folder, INDEX_BACKUP), within(folder, INDEX_NAME));
  return backup;
}
