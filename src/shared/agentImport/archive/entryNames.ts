/**
 * What an uploaded archive may hold: limits on its sizes, and names that stay inside its folder.
 * The archive comes from anywhere, so nothing it says of itself is believed.
 */

/** Sizes in bytes. */
export const AGENT_IMPORT_ARCHIVE_LIMITS = {
  archiveBytes: 268_435_456,
  entries: 50_000,
  /** One file that may be read. */
  fileBytes: 1_048_576,
  /** Everything that one import reads. */
  readBytes: 8_388_608,
  /** Everything that a tar stream keeps in memory. */
  retainedBytes: 67_108_864,
  inflatedBytes: 536_870_912,
  /** How many times larger the content may be than its compressed form, beyond the first MiB. */
  ratio: 200,
};
export type ArchiveLimits = typeof AGENT_IMPORT_ARCHIVE_LIMITS;

/** Below this, content may be compressed as well as it likes. */
export const RATIO_FREE_BYTES = 1_048_576;

/**
 * Archivers add less than this to what they can't compress. Packed data can also be made of nothing
 * but empty blocks, which take a second a megabyte, and no limit on the content would notice them.
 */
export const MAX_PACKING_OVERHEAD = 1.04;

/** In pieces of this size the input goes to the decompressor, so that a bomb is noticed early. */
export const INFLATE_PIECE_BYTES = 16_384;

export class AgentImportArchiveError extends Error {
  override name = "AgentImportArchiveError";

  constructor(readonly reason: "unreadable" | "too_large") {
    super(reason === "too_large" ? "The backup is too large." : "The backup could not be read.");
  }
}

export interface ArchiveEntry {
  /** As `safeArchivePath` gives it. */
  path: string;
  size: number;
  /** Only where the content was kept while the archive streamed past. */
  data?: Uint8Array;
}

/** Nothing for a folder. A name that could lead out of the archive makes all of it unreadable. */
export function safeArchivePath(name: string): string | undefined {
  if (/[\0\\]|^\/|^[A-Za-z]:/.test(name)) throw new AgentImportArchiveError("unreadable");
  const segments = name.split("/").filter((segment) => segment !== "" && segment !== ".");
  if (segments.includes("..")) throw new AgentImportArchiveError("unreadable");
  return name.endsWith("/") || segments.length === 0 ? undefined : segments.join("/");
}

export const isNestedArchive = (path: string): boolean =>
  /\.(zip|tar|tgz|gz|bz2|xz|7z|rar)$/i.test(path);
