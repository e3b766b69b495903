/**
 * Lists the files of a ZIP archive by its central directory, and unpacks one when it is asked for.
 * Reads regular files, stored or deflated. Everything else in the archive is passed over.
 */
import { Inflate } from "fflate";
import { crc32 } from "./crc32";
import {
  AgentImportArchiveError,
  type ArchiveEntry,
  type ArchiveLimits,
  INFLATE_PIECE_BYTES,
  isNestedArchive,
  MAX_PACKING_OVERHEAD,
  RATIO_FREE_BYTES,
  safeArchivePath,
} from "./entryNames";

const END_RECORD = { signature: 0x06054b50, bytes: 22, maxComment: 0xffff };
const CENTRAL_HEADER = { signature: 0x02014b50, bytes: 46 };
const LOCAL_HEADER = { signature: 0x04034b50, bytes: 30 };

/** For the frame around a small or empty file. */
const FRAME_BYTES = 1_024;

const STORED = 0;
const DEFLATED = 8;
const ENCRYPTED_FLAG = 1;
const FILE_TYPE_BITS = 0xf000;
const REGULAR_FILE = 0x8000;

interface ZipEntry extends ArchiveEntry {
  method: number;
  compressed: number;
  crc: number;
  /** Where its local header begins. */
  local: number;
  rawName: Uint8Array;
}

interface CentralDirectory {
  start: number;
  end: number;
  total: number;
}

export interface ZipListing {
  entries: ZipEntry[];
  /** Nothing for a file that isn't listed, or is too large to be read. */
  read(path: string): Uint8Array | undefined;
}

/** The bytes must stay as they are for as long as files are read. */
export function zipEntries(bytes: Uint8Array, limits: ArchiveLimits): ZipListing {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const directory = findDirectory(view, limits);
  const entries = listEntries(bytes, view, directory);
  const byPath = new Map<string, ZipEntry>();
  for (const entry of entries) if (!byPath.has(entry.path)) byPath.set(entry.path, entry);

  return {
    entries,
    read(path) {
      const entry = byPath.get(path);
      if (!entry || entry.size > limits.fileBytes) return undefined;
      if (entry.size > RATIO_FREE_BYTES && entry.size > entry.compressed * limits.ratio) {
        throw new AgentImportArchiveError("too_large");
      }
      if (entry.compressed > entry.size * MAX_PACKING_OVERHEAD + FRAME_BYTES) throw unreadable();
      const packed = packedData(bytes, view, entry, directory.start);
      const content = entry.method === STORED ? packed : inflate(packed, entry.size);
      if (content.length !== entry.size || crc32(content) !== entry.crc) throw unreadable();
      return content;
    },
  };
}

function findDirectory(view: DataView, limits: ArchiveLimits): CentralDirectory {
  const last = view.byteLength - END_RECORD.bytes;
  const first = Math.max(last - END_RECORD.maxComment, 0);
  let at = last;
  while (at >= first && view.getUint32(at, true) !== END_RECORD.signature) at--;
  if (at < first) throw unreadable();

  const total = view.getUint16(at + 10, true);
  const size = view.getUint32(at + 12, true);
  const start = view.getUint32(at + 16, true);
  // These values say that a ZIP64 record holds the real ones.
  if (total === 0xffff || size === 0xffffffff || start === 0xffffffff) throw unreadable();
  if (total > limits.entries) throw new AgentImportArchiveError("too_large");
  if (start + size > at) throw unreadable();
  return { start, end: start + size, total };
}

function listEntries(bytes: Uint8Array, view: DataView, directory: CentralDirectory): ZipEntry[] {
  const utf8 = new TextDecoder("utf-8", { ignoreBOM: true });
  const entries: ZipEntry[] = [];
  let at = directory.start;
  for (let count = 0; count < directory.total; count++) {
    if (at + CENTRAL_HEADER.bytes > directory.end) throw unreadable();
    if (view.getUint32(at, true) !== CENTRAL_HEADER.signature) throw unreadable();
    const nameStart = at + CENTRAL_HEADER.bytes;
    const nameEnd = nameStart + view.getUint16(at + 28, true);
    const next = nameEnd + view.getUint16(at + 30, true) + view.getUint16(at + 32, true);
    const local = view.getUint32(at + 42, true);
    if (next > directory.end || local + LOCAL_HEADER.bytes > directory.start) throw unreadable();

    const rawName = bytes.subarray(nameStart, nameEnd);
    const path = safeArchivePath(utf8.decode(rawName));
    const method = view.getUint16(at + 10, true);
    if (path !== undefined && !isNestedArchive(path) && isPlainFile(view, at, method)) {
      entries.push({
        path,
        method,
        crc: view.getUint32(at + 16, true),
        compressed: view.getUint32(at + 20, true),
        size: view.getUint32(at + 24, true),
        local,
        rawName,
      });
    }
    at = next;
  }
  if (at !== directory.end) throw unreadable();
  return entries;
}

/** Archivers of systems without Unix modes record no file type. */
function isPlainFile(view: DataView, header: number, method: number): boolean {
  const type = view.getUint16(header + 40, true) & FILE_TYPE_BITS;
  const isEncrypted = (view.getUint16(header + 8, true) & ENCRYPTED_FLAG) !== 0;
  const isFile = type === 0 || type === REGULAR_FILE;
  return isFile && !isEncrypted && (method === STORED || method === DEFLATED);
}

/** The local header must tell of the same file as the directory, or two readers would see two. */
function packedData(bytes: Uint8Array, view: DataView, entry: ZipEntry, end: number): Uint8Array {
  const { local, rawName } = entry;
  const nameStart = local + LOCAL_HEADER.bytes;
  const nameLength = view.getUint16(local + 26, true);
  const localName = bytes.subarray(nameStart, nameStart + nameLength);
  const isSame =
    view.getUint32(local, true) === LOCAL_HEADER.signature &&
    view.getUint16(local + 8, true) === entry.method &&
    nameLength === rawName.length &&
    rawName.every((byte, index) => byte === localName[index]);
  const start = nameStart + nameLength + view.getUint16(local + 28, true);
  if (!isSame || start + entry.compressed > end) throw unreadable();
  return bytes.subarray(start, start + entry.compressed);
}

function inflate(packed: Uint8Array, size: number): Uint8Array {
  const content = new Uint8Array(size);
  let length = 0;
  const decompressor = new Inflate((piece) => {
    if (length + piece.length > size) throw unreadable();
    content.set(piece, length);
    length += piece.length;
  });
  try {
    let at = 0;
    do {
      const end = at + INFLATE_PIECE_BYTES;
      decompressor.push(packed.subarray(at, end), end >= packed.length);
      at = end;
    } while (at < packed.length);
  } catch {
    throw unreadable();
  }
  return content.subarray(0, length);
}

const unreadable = () => new AgentImportArchiveError("unreadable");
