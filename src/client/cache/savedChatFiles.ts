/**
 * Where saved chats lie, and how much room they may take. Every file belongs to one login session,
 * server, user and space, and is never read under another.
 */
import { files, type StoredFile } from "@/platform/files";
import type { Place } from "@/platform/place";
import { byteLength } from "@/shared/text/byteLength";
import { type IntegrationsScope, isIntegrationsScopeCurrent } from "./integrationsScope";

export const SAVED_CHATS = 40;
export const SAVED_INBOXES = 10;
export const SAVED_CHAT_MAX_BYTES = 1_048_576;
export const SAVED_CHATS_MAX_BYTES = 20_971_520;

export interface SavedChatsScope extends IntegrationsScope {
  /** Names the login session. */
  namespace: string;
}

const ROOT: Place = { root: "cache", segments: ["saved-chats-v2"] };
const OLD_LAYOUT: Place = { root: "cache", segments: ["saved-chats-v1"] };
const INBOX_FILE = "inbox.json";

const fileOf = (
  { namespace, apiBase, userId, spaceId }: SavedChatsScope,
  target: string,
): Place => ({
  ...ROOT,
  segments: [
    ...ROOT.segments,
    namespace,
    encodeURIComponent(apiBase),
    `user-${encodeURIComponent(userId)}`,
    `space-${encodeURIComponent(spaceId)}`,
    `${encodeURIComponent(target)}.json`,
  ],
});

const keyOf = ({ namespace, apiBase, userId, spaceId }: SavedChatsScope, target: string) =>
  JSON.stringify([namespace, apiBase, userId, spaceId, target]);

export function removeOldLayout() {
  try {
    files.remove(OLD_LAYOUT);
  } catch {}
}

/** The record of a target, or null when there is none that may be read now. */
export function readSavedFile(
  scope: SavedChatsScope,
  target: string,
): Record<string, unknown> | null {
  if (!isIntegrationsScopeCurrent(scope)) return null;
  try {
    const file = fileOf(scope, target);
    if (!files.exists(file) || files.size(file) > SAVED_CHAT_MAX_BYTES) return null;
    const record = JSON.parse(files.readText(file));
    return record?.key === keyOf(scope, target) ? record : null;
  } catch {
    return null;
  }
}

/** A record too large is not written, and an older one of the same target stays. */
export function writeSavedFile(
  scope: SavedChatsScope,
  target: string,
  record: Record<string, unknown>,
) {
  if (!isIntegrationsScopeCurrent(scope)) return;
  const text = JSON.stringify({ key: keyOf(scope, target), ...record });
  const size = byteLength(text);
  if (size > SAVED_CHAT_MAX_BYTES) return;
  const file = fileOf(scope, target);
  removeOldLayout();
  if (makeRoom(file, size)) files.writeText(file, text);
}

const nameOf = ({ segments }: Place) => segments.at(-1);
const isSame = (a: Place, b: Place) => a.segments.join("/") === b.segments.join("/");

/** Deletes what was written longest ago. Inboxes give way only to other inboxes. */
function makeRoom(file: Place, size: number): boolean {
  const others = files
    .listTree(ROOT)
    .filter(({ place }) => !isSame(place, file))
    .sort((a, b) => a.modifiedAt - b.modifiedAt);
  const inboxes = others.filter(({ place }) => nameOf(place) === INBOX_FILE);
  const chats = others.filter(({ place }) => nameOf(place) !== INBOX_FILE);
  let total = others.reduce((bytes, other) => bytes + other.size, size);
  const dropOldest = (group: StoredFile[]) => {
    const oldest = group.shift();
    if (!oldest) return false;
    files.remove(oldest.place);
    total -= oldest.size;
    return true;
  };
  const writesInbox = nameOf(file) === INBOX_FILE;
  while (writesInbox && inboxes.length >= SAVED_INBOXES) dropOldest(inboxes);
  while (!writesInbox && chats.length >= SAVED_CHATS) dropOldest(chats);
  while (total > SAVED_CHATS_MAX_BYTES) if (!dropOldest(chats)) return false;
  return true;
}

export function clearSavedChats() {
  removeOldLayout();
  try {
    files.remove(ROOT);
  } catch {}
}
