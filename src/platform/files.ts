import { Directory, File, Paths } from "expo-file-system";
import { foreignFiles } from "./foreignFiles";
import { fileNameIn, fileNames, type Place, plainType, within } from "./place";
import { TransportFailure } from "./transport";

/**
 * The app's own files. "documents" stays until the app is removed; the system may empty "cache"
 * whenever it needs room. Folders on the way to a new file are made as needed.
 */
export type Files = {
  /** How much room is left on the device, in bytes. */
  room: () => number;
  /** Whether a file or a folder is there. */
  exists: (place: Place) => boolean;
  /** In bytes; a folder's is that of all files under it, and what is missing has 0. */
  size: (place: Place) => number;
  /** What lies directly in a folder. A missing folder is empty. */
  list: (folder: Place) => FolderEntry[];
  /** All files under a folder, at any depth. */
  listTree: (folder: Place) => StoredFile[];
  readText: (file: Place) => string;
  readBase64: (file: Place) => Promise<string>;
  /** An address for images, players and other apps. */
  uri: (place: Place) => string;
  makeDirectory: (folder: Place) => void;
  writeText: (file: Place, text: string) => void;
  writeBase64: (file: Place, content: string) => void;
  /** A file or a folder with all it holds. A missing one is no failure. */
  remove: (place: Place) => void;
  /** Replaces the target. Not in one step: the target is deleted first. */
  move: (from: Place, to: Place) => void;
  /** Replaces the target. */
  copyFile: (from: Place, to: Place) => void;
  /** What another app or a picker points at with an address. */
  describe: (uri: string) => Promise<ForeignFile>;
  copyIn: (uri: string, to: Place) => Promise<void>;
  /**
   * Fetches an address into a new file, and leaves nothing behind when that fails. When the server
   * refuses, the message names its status.
   */
  download: (url: string, to: Place, headers?: Record<string, string>) => Promise<void>;
};

export type FolderEntry = { name: string; isDirectory: boolean };
export type StoredFile = { place: Place; size: number; modifiedAt: number };
export type ForeignFile = { name: string; mimeType: string | null; size: number | null };

/** The system's own folders never move. */
const roots: { [Root in Place["root"]]?: string } = {};

/** The library leaves brackets and the like as they are, which Android refuses in an address. */
function addressOf(place: Place): string {
  const { root } = place;
  roots[root] ??= (root === "documents" ? Paths.document : Paths.cache).uri.replace(/\/$/, "");
  return [roots[root], ...fileNames(place).map(encodeURIComponent)].join("/");
}

const MOST_KEPT = 200;

/**
 * Makes the library's object for a place only once. It takes an address apart in script for each new
 * one, and a phone spends longer on that than on most of what is then done with the file.
 */
function madeOnce<T>(make: (address: string) => T): (place: Place) => T {
  const kept = new Map<string, T>();
  return (place) => {
    const address = addressOf(place);
    const object = kept.get(address) ?? make(address);
    if (kept.size >= MOST_KEPT) kept.clear();
    kept.set(address, object);
    return object;
  };
}

const fileAt = madeOnce((address) => new File(address));
const directoryAt = madeOnce((address) => new Directory(address));

function size(place: Place): number {
  const file = fileAt(place);
  if (file.exists) return file.size;
  const directory = directoryAt(place);
  return directory.exists ? (directory.size ?? 0) : 0;
}

function entriesOf(folder: Place): (File | Directory)[] {
  const directory = directoryAt(folder);
  return directory.exists ? directory.list() : [];
}

const nameOf = ({ uri }: File | Directory) => fileNameIn(uri.replace(/\/$/, ""));

function listTree(folder: Place): StoredFile[] {
  return entriesOf(folder).flatMap((entry) => {
    const place = within(folder, nameOf(entry));
    if (entry instanceof Directory) return listTree(place);
    const { size, modificationTime } = entry.info();
    return [{ place, size: size ?? 0, modifiedAt: modificationTime ?? 0 }];
  });
}

function writableFile(place: Place): File {
  const file = fileAt(place);
  if (!file.exists) file.create({ intermediates: true });
  return file;
}

function remove(place: Place) {
  const file = fileAt(place);
  if (file.exists) return file.delete();
  const directory = directoryAt(place);
  if (directory.exists) directory.delete();
}

/** The library makes no folders on the way. */
function makeParent({ root, segments }: Place) {
  makeDirectory({ root, segments: segments.slice(0, -1) });
}

function makeDirectory(folder: Place) {
  directoryAt(folder).create({ intermediates: true, idempotent: true });
}

async function describe(uri: string): Promise<ForeignFile> {
  const { name, type, size } = new File(uri);
  const given = uri.startsWith("content:") ? await foreignFiles?.nameOf(uri) : undefined;
  return { name: given ?? name, mimeType: plainType(type), size: size ?? null };
}

async function download(url: string, to: Place, headers: Record<string, string> = {}) {
  if (fileAt(to).exists) throw new Error("The file to download to exists already");
  makeParent(to);
  try {
    // Without anyone to report to, the library keeps all its other modules waiting meanwhile.
    await File.downloadFileAsync(url, fileAt(to), { headers, onProgress: () => {} });
  } catch (failure) {
    remove(to);
    const refused = failure instanceof Error && /\bstatus: \d{3}\b/.test(failure.message);
    throw refused ? failure : new TransportFailure("unreachable", failure);
  }
}

export const files: Files = {
  room: () => Paths.availableDiskSpace,
  exists: (place) => fileAt(place).exists || directoryAt(place).exists,
  size,
  list: (folder) =>
    entriesOf(folder).map((entry) => ({
      name: nameOf(entry),
      isDirectory: entry instanceof Directory,
    })),
  listTree,
  readText: (file) => fileAt(file).textSync(),
  readBase64: (file) => fileAt(file).base64(),
  uri: (place) => fileAt(place).uri,
  makeDirectory,
  writeText: (file, text) => writableFile(file).write(text),
  writeBase64: (file, content) => writableFile(file).write(content, { encoding: "base64" }),
  remove,
  move: (from, to) => {
    makeParent(to);
    // What has been moved stands for its new place from then on.
    new File(addressOf(from)).moveSync(fileAt(to), { overwrite: true });
  },
  copyFile: (from, to) => {
    makeParent(to);
    fileAt(from).copySync(fileAt(to), { overwrite: true });
  },
  describe,
  copyIn: async (uri, to) => {
    makeParent(to);
    await new File(uri).copy(fileAt(to), { overwrite: true });
  },
  download,
};
