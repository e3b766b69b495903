/** Opens an uploaded backup and shows its files where they lie in an agent's home. */
import {
  AGENT_IMPORT_ARCHIVE_LIMITS,
  AgentImportArchiveError,
  type ArchiveEntry,
  type ArchiveLimits,
} from "./entryNames";
import { archiveLayout } from "./layout";
import { tarEntries } from "./tarEntries";
import { zipEntries } from "./zipEntries";

export interface AgentImportArchive {
  /** In the order of the archive, relative to the folder in which the agent's home lies. */
  paths: string[];
  /** In bytes. */
  size(path: string): number | undefined;
  /** Fails with an `AgentImportArchiveError`. */
  read(path: string): string;
}

interface Listing {
  entries: ArchiveEntry[];
  /** Unpacks a file whose content was not kept while listing. */
  read?: (path: string) => Uint8Array | undefined;
}

/** Fails with an `AgentImportArchiveError`. */
export function openAgentImportArchive(
  bytes: Uint8Array,
  limits: ArchiveLimits = AGENT_IMPORT_ARCHIVE_LIMITS,
): AgentImportArchive {
  if (bytes.length > limits.archiveBytes) throw new AgentImportArchiveError("too_large");
  const listing = listEntries(bytes, limits);
  const homeEntries = entriesByHomePath(listing.entries);
  const texts = new Map<string, string>();
  let readBytes = 0;

  return {
    paths: [...homeEntries.keys()],
    size: (path) => homeEntries.get(path)?.size,
    read(path) {
      const known = texts.get(path);
      if (known !== undefined) return known;
      const entry = homeEntries.get(path);
      const content = entry && (entry.data ?? listing.read?.(entry.path));
      readBytes += content?.length ?? 0;
      if (!content || readBytes > limits.readBytes) throw new AgentImportArchiveError("too_large");
      const text = new TextDecoder().decode(content);
      texts.set(path, text);
      return text;
    },
  };
}

function listEntries(bytes: Uint8Array, limits: ArchiveLimits): Listing {
  if (bytes[0] === 0x50 && bytes[1] === 0x4b) return zipEntries(bytes, limits);
  if (bytes[0] === 0x1f && bytes[1] === 0x8b) return { entries: tarEntries(bytes, limits) };
  throw new AgentImportArchiveError("unreadable");
}

function entriesByHomePath(entries: readonly ArchiveEntry[]): Map<string, ArchiveEntry> {
  const homePath = archiveLayout(entries);
  const byPath = new Map<string, ArchiveEntry>();
  for (const entry of entries) {
    const path = homePath(entry.path);
    if (path === undefined) continue;
    // One of the two would be checked, and the other one read.
    if (byPath.has(path)) throw new AgentImportArchiveError("unreadable");
    byPath.set(path, entry);
  }
  return byPath;
}
