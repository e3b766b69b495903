/**
 * What another app has shared into this one: at most one share, for five minutes. Whoever takes it
 * can give it back as long as no newer one has come.
 */
import { appInfo } from "@/platform/appInfo";
import { files } from "@/platform/files";
import { type Place, passingFile } from "@/platform/place";
import { type IncomingItem, share } from "@/platform/share";
import { createListeners } from "@/shared/state/store";

export interface SharedFile {
  uri: string;
  name: string;
  mimeType: string | null;
}

export interface IncomingShare {
  text: string;
  files: SharedFile[];
  arrivedAt: number;
  generation: number;
  /** Whom it is for, once the user has chosen: a chat's group, else its bot. */
  chat?: string;
}

const VALID_MS = 300_000;

const listeners = createListeners();
let pending: IncomingShare | undefined;
let generation = 0;
let expiry: ReturnType<typeof setTimeout> | undefined;

export const subscribeIncomingShare = listeners.add;
export const getIncomingShare = () => pending;
export const hasIncomingShare = () => pending !== undefined;

const remaining = ({ arrivedAt }: IncomingShare) => arrivedAt + VALID_MS - Date.now();

function publish(next: IncomingShare | undefined) {
  clearTimeout(expiry);
  if (next) expiry = setTimeout(cancelIncomingShare, Math.max(0, remaining(next)));
  pending = next;
  listeners.tell();
}

/** Also called for links that are no share: the one that starts the app ends what an earlier run left. */
export function receiveIncomingShare(isShare: boolean, isStart: boolean) {
  if (!isShare) {
    if (isStart) cancelIncomingShare();
    return;
  }
  const items = share.incoming();
  const text = items
    .filter(({ kind }) => kind !== "file")
    .map(({ value }) => value.trim())
    .filter(Boolean)
    .join("\n");
  const shared = items.filter(isForeignContent).map(sharedFile);
  generation += 1;
  const next = { text, files: shared, arrivedAt: Date.now(), generation };
  publish(text || shared.length > 0 ? next : undefined);
  void nameFiles(next);
}

/** For files that belong to a chat already. What the user shares meanwhile comes first. */
export function receiveFilesFor(chat: string, shared: SharedFile[]) {
  if (pending) return;
  generation += 1;
  publish({ text: "", files: shared, arrivedAt: Date.now(), generation, chat });
}

/**
 * An address mostly ends with a number. The other app knows what it calls the file, but may take so
 * long to say it that a chat has some of the files by then.
 */
async function nameFiles({ files: shared, generation }: IncomingShare) {
  const names = new Map<string, string>();
  const ask = async ({ uri }: SharedFile) => names.set(uri, (await files.describe(uri)).name);
  await Promise.allSettled(shared.map(ask));
  if (pending?.generation !== generation || names.size === 0) return;
  const named = pending.files.map((file) => ({ ...file, name: names.get(file.uri) || file.name }));
  publish({ ...pending, files: named });
}

/** With the number of the device's user that Android may put before the name. */
const PROVIDER = /^content:\/\/(?:\d+@)?([\w.-]+)\//i;

/**
 * The other app names what will be copied, and this app can read files that the other one can't. So
 * only what a content provider hands out counts, and never this app's own provider. Android also
 * understands a name with escapes in it, which no real provider has and which could hide our own.
 */
function isForeignContent({ kind, value }: IncomingItem): boolean {
  const provider = PROVIDER.exec(value)?.[1]?.toLowerCase();
  const own = appInfo.applicationId?.toLowerCase() ?? "";
  return kind === "file" && !!provider && provider !== own && !provider.startsWith(`${own}.`);
}

const sharedFile = ({ value, mimeType }: IncomingItem): SharedFile => ({
  uri: value,
  name: lastName(value) || "file",
  mimeType,
});

function lastName(uri: string): string | undefined {
  try {
    return decodeURIComponent(uri.split(/[?#]/, 1)[0] ?? "")
      .split("/")
      .at(-1);
  } catch {
    return undefined;
  }
}

export function cancelIncomingShare() {
  generation += 1;
  share.clearIncoming();
  publish(undefined);
}

/** Nothing but the chosen chat gets it, however long that takes. */
export function addressIncomingShare(chat: string) {
  if (pending) publish({ ...pending, chat });
}

/** Gives what waits for this chat. */
export function takeIncomingShare(chat?: string): IncomingShare | undefined {
  const taken = pending;
  if (taken?.chat !== chat) return undefined;
  share.clearIncoming();
  publish(undefined);
  return taken && remaining(taken) > 0 ? taken : undefined;
}

export const isIncomingShareCurrent = (record: IncomingShare) =>
  record.generation === generation && remaining(record) > 0;

/** Gives back a share, or what is left of it. */
export function retryIncomingShare(record: IncomingShare) {
  if (!hasIncomingShare() && isIncomingShareCurrent(record)) publish(record);
}

/** Reads a shared file through a copy of our own. Gives nothing when it is larger than allowed. */
export async function readIncomingShareFile<T>(
  uri: string,
  maxBytes: number,
  read: (copy: Place, name: string, mimeType: string | null) => Promise<T>,
): Promise<T | undefined> {
  const { name, mimeType, size } = await files.describe(uri);
  if (size === null || !(size >= 0) || !Number.isFinite(size)) {
    throw new Error("Shared file size is unavailable");
  }
  if (size > maxBytes) return undefined;
  const copy = passingFile("shared");
  try {
    await files.copyIn(uri, copy);
    return await read(copy, name || "file", mimeType);
  } finally {
    if (files.exists(copy)) files.remove(copy);
  }
}
