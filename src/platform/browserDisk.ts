/**
 * What `files` keeps in a browser: a map from path to content, mirrored to localStorage. That is
 * small, but it is written before the call returns, so a message that was accepted is there after a
 * reload; a database would be read too late for the start of the app and written too late for its
 * end. When it is full, files under "cache/" leave it, oldest first, and stay in memory only, as a
 * phone empties its cache. Two open tabs don't see each other's changes.
 */
export type DiskFile = { content: string; modifiedAt: number };

export type BrowserDisk = {
  get: (path: string) => DiskFile | undefined;
  has: (path: string) => boolean;
  /** Throws when there is no room for a file that must last. */
  set: (path: string, file: DiskFile) => void;
  delete: (path: string) => void;
  paths: () => Iterable<string>;
};

const PREFIX = "tuvi.file:";

/** A larger cached file, such as a picture, would push out everything else. */
const LARGEST_CACHED = 1_048_576;

export function browserDisk(
  storage: Storage | null = typeof document === "undefined" ? null : localStorage,
): BrowserDisk {
  const files = new Map(storage ? storedFiles(storage) : []);
  return {
    get: (path) => files.get(path),
    has: (path) => files.has(path),
    paths: () => files.keys(),
    delete: (path) => {
      files.delete(path);
      storage?.removeItem(PREFIX + path);
    },
    set: (path, file) => {
      if (storage) store(storage, path, file);
      files.set(path, file);
    },
  };
}

function storedPaths(storage: Storage): string[] {
  return Array.from({ length: storage.length }, (_, at) => storage.key(at) ?? "")
    .filter((key) => key.startsWith(PREFIX))
    .map((key) => key.slice(PREFIX.length));
}

function storedFiles(storage: Storage): [string, DiskFile][] {
  return storedPaths(storage).map((path) => {
    const stored = storage.getItem(PREFIX + path) ?? "";
    const end = stored.indexOf(":");
    return [path, { modifiedAt: Number(stored.slice(0, end)), content: stored.slice(end + 1) }];
  });
}

function store(storage: Storage, path: string, file: DiskFile) {
  const cached = isCached(path);
  if (cached && file.content.length > LARGEST_CACHED) return storage.removeItem(PREFIX + path);
  while (!trySet(storage, path, file)) {
    const oldest = oldestCached(storage, path);
    if (oldest) storage.removeItem(PREFIX + oldest);
    else if (cached) return storage.removeItem(PREFIX + path);
    else throw new Error("No room is left in the browser's storage");
  }
}

function trySet(storage: Storage, path: string, { content, modifiedAt }: DiskFile): boolean {
  try {
    storage.setItem(PREFIX + path, `${modifiedAt}:${content}`);
    return true;
  } catch {
    return false;
  }
}

const isCached = (path: string) => path.startsWith("cache/");

function oldestCached(storage: Storage, except: string): string | undefined {
  const [oldest] = storedFiles(storage)
    .filter(([path]) => isCached(path) && !path.endsWith("/") && path !== except)
    .sort(([, a], [, b]) => a.modifiedAt - b.modifiedAt);
  return oldest?.[0];
}
