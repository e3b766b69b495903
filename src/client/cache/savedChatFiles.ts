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

/**
 * The saved files, the oldest first; undefined after a failure. Nobody else writes there, and
 * listing the folder takes a phone longer than writing a chat.
 */
let kept: StoredFile[] | undefined;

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
  const all = kept ?? files.listTree(ROOT).sort((a, b) => a.modifiedAt - b.modifiedAt);
  const others = all.filter(({ place }) => !isSame(place, file));
  kept = undefined;
  if (!makeRoom(others, file, size)) return;
  files.writeText(file, text);
  kept = [...others, { place: file, size, modifiedAt: Date.now() }];
}

const isSame = (a: Place, b: Place) => a.segments.join("/") === b.segments.join("/");
const isInbox = ({ segments }: Place) => segments.at(-1) === INBOX_FILE;

/** Deletes what was written longest ago. Inboxes give way only to other inboxes. */
function makeRoom(others: StoredFile[], file: Place, size: number): boolean {
  const dropOldest = (ofInboxes: boolean) => {
    const at = others.findIndex(({ place }) => isInbox(place) === ofInboxes);
    const [oldest] = at < 0 ? [] : others.splice(at, 1);
    if (oldest) files.remove(oldest.place);
    return oldest !== undefined;
  };
  const writesInbox = isInbox(file);
  const alike = others.filter(({ place }) => isInbox(place) === writesInbox).length;
  const most = writesInbox ? SAVED_INBOXES : SAVED_CHATS;
  for (let count = alike; count >= most; count -= 1) dropOldest(writesInbox);
  const total = () => others.reduce((bytes, other) => bytes + other.size, size);
  while (total() > SAVED_CHATS_MAX_BYTES) if (!dropOldest(false)) return false;
  return true;
}

export function clearSavedChats() {
  kept = undefined;
  removeOldLayout();
  try {
    files.remove(ROOT);
  } catch {}
}
