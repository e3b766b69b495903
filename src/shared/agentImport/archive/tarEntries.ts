/**
 * Lists the files of a gzip-compressed tar archive while it streams past, and keeps the contents
 * of the few that an import can use. The archive is never unpacked as a whole.
 */
import { Gunzip } from "fflate";
import { AGENT_IMPORT_CONFIG_FILES } from "../config/configNames";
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

const BLOCK_BYTES = 512;
/** The decompressor gives a stored block, of 64 KiB at most, once all of it has arrived. */
const WAITING_BYTES = 131_072;
const CHECKSUM = { start: 148, end: 156 };
/** Of a record that names the next file. */
const NAME_RECORD_MAX_BYTES = 65_536;

const FOREIGN_FOLDERS = new Set(["node_modules", ".git", ".venv", "venv", "site-packages"]);
const USEFUL_FILES = new Set([
  "SKILL.md",
  "SOUL.md",
  "AGENTS.md",
  "IDENTITY.md",
  "MEMORY.md",
  "USER.md",
  "TOOLS.md",
  "HEARTBEAT.md",
  "BOOTSTRAP.md",
  "BOOT.md",
  "HERMES.md",
  ".hermes.md",
  "manifest.json",
  "jobs.json",
  ".bundled_manifest",
  ...AGENT_IMPORT_CONFIG_FILES,
]);

export function tarEntries(bytes: Uint8Array, limits: ArchiveLimits): ArchiveEntry[] {
  const entries: ArchiveEntry[] = [];
  const tar = new TarStream(entries, limits);
  let inflated = 0;
  const decompressor = new Gunzip((piece) => {
    inflated += piece.length;
    const isBomb = inflated > RATIO_FREE_BYTES && inflated > bytes.length * limits.ratio;
    if (isBomb || inflated > limits.inflatedBytes) throw tooLarge();
    tar.push(piece);
  });
  try {
    for (let at = 0; at < bytes.length; at += INFLATE_PIECE_BYTES) {
      const end = at + INFLATE_PIECE_BYTES;
      decompressor.push(bytes.subarray(at, end), end >= bytes.length);
      if (at > inflated * MAX_PACKING_OVERHEAD + WAITING_BYTES) throw unreadable();
    }
  } catch (error) {
    throw error instanceof AgentImportArchiveError ? error : unreadable();
  }
  tar.finish();
  return entries;
}

/** Takes the bytes of a tar archive in pieces of any size, and adds its files to the list. */
export class TarStream {
  private readonly header = new Uint8Array(BLOCK_BYTES);
  private headerFill = 0;
  /** Bytes of the current entry that are still to come, and of the filling behind them. */
  private remaining = 0;
  private padding = 0;
  /** Takes the current entry's data. Without it the data is skipped. */
  private data: { bytes: Uint8Array; onComplete: (bytes: Uint8Array) => void } | undefined;
  /** Given by a record of its own, because it is too long for the next header. */
  private nextName: string | undefined;
  private count = 0;
  private retained = 0;
  private ended = false;

  constructor(
    private readonly entries: ArchiveEntry[],
    private readonly limits: ArchiveLimits,
  ) {}

  push(piece: Uint8Array): void {
    let at = 0;
    while (at < piece.length && !this.ended) {
      if (this.remaining > 0) {
        const part = piece.subarray(at, at + this.remaining);
        this.data?.bytes.set(part, this.data.bytes.length - this.remaining);
        this.remaining -= part.length;
        at += part.length;
        if (this.remaining === 0) this.endData();
      } else if (this.padding > 0) {
        const skipped = Math.min(this.padding, piece.length - at);
        this.padding -= skipped;
        at += skipped;
      } else {
        const part = piece.subarray(at, at + BLOCK_BYTES - this.headerFill);
        this.header.set(part, this.headerFill);
        this.headerFill += part.length;
        at += part.length;
        if (this.headerFill === BLOCK_BYTES) this.readHeader();
      }
    }
  }

  finish(): void {
    if (!this.ended) throw unreadable();
  }

  private readHeader(): void {
    const { header, limits } = this;
    this.headerFill = 0;
    if (header.every((byte) => byte === 0)) {
      if (this.count === 0) throw unreadable();
      this.ended = true;
      return;
    }
    checkHeader(header);
    this.count++;
    if (this.count > limits.entries) throw tooLarge();

    const size = entrySize(header);
    const name = this.nextName ?? headerName(header);
    this.remaining = size;
    this.padding = (BLOCK_BYTES - (size % BLOCK_BYTES)) % BLOCK_BYTES;
    this.readEntry(String.fromCharCode(header[156] ?? 0), name, size);
    if (size === 0) this.endData();
  }

  private readEntry(type: string, name: string, size: number): void {
    if (type === "x" || type === "L") {
      if (size > NAME_RECORD_MAX_BYTES) return;
      this.keepData(size, (data) => {
        this.nextName = type === "L" ? textUpToNul(data) : paxPath(data);
      });
      return;
    }
    this.nextName = undefined;
    if (type === "5") safeArchivePath(name);
    if (type === "0" || type === "\0" || type === "7") this.addFile(safeArchivePath(name), size);
  }

  private addFile(path: string | undefined, size: number): void {
    if (path === undefined) return;
    const entry: ArchiveEntry = { path, size };
    this.entries.push(entry);
    if (size > this.limits.fileBytes || !isUseful(path)) return;
    this.retained += size;
    if (this.retained > this.limits.retainedBytes) throw tooLarge();
    this.keepData(size, (data) => {
      entry.data = data;
    });
  }

  /** Room is made at once: an archive can be cut into pieces that cost more than they hold. */
  private keepData(size: number, onComplete: (data: Uint8Array) => void): void {
    this.data = { bytes: new Uint8Array(size), onComplete };
  }

  private endData(): void {
    const { data } = this;
    this.data = undefined;
    data?.onComplete(data.bytes);
  }
}

function isUseful(path: string): boolean {
  const segments = path.split("/");
  const file = segments.at(-1) ?? "";
  const isMemory = file.endsWith(".md") && /^memor(y|ies)$/.test(segments.at(-2) ?? "");
  return (
    (isMemory || USEFUL_FILES.has(file)) &&
    !isNestedArchive(path) &&
    !segments.some((segment) => FOREIGN_FOLDERS.has(segment))
  );
}

/** The checksum counts its own eight bytes as blanks. */
function checkHeader(header: Uint8Array): void {
  const stored = fieldText(header, CHECKSUM.start, CHECKSUM.end).replace(/^ +| +$/g, "");
  const sum = header.reduce(
    (total, byte, at) => total + (at >= CHECKSUM.start && at < CHECKSUM.end ? 0x20 : byte),
    0,
  );
  if (!/^[0-7]+$/.test(stored) || Number.parseInt(stored, 8) !== sum) throw unreadable();
}

function entrySize(header: Uint8Array): number {
  const field = header.subarray(124, 136);
  const first = field[0] ?? 0;
  if (first < 0x80) {
    const text = fieldText(header, 124, 136).replace(/^ +| +$/g, "");
    if (!/^[0-7]*$/.test(text)) throw unreadable();
    return text ? Number.parseInt(text, 8) : 0;
  }
  const size = field.subarray(1).reduce((value, byte) => value * 256 + byte, first & 0x7f);
  if (size > Number.MAX_SAFE_INTEGER) throw tooLarge();
  return size;
}

function headerName(header: Uint8Array): string {
  const name = fieldText(header, 0, 100);
  const prefix = fieldText(header, 257, 262) === "ustar" ? fieldText(header, 345, 500) : "";
  return prefix ? `${prefix}/${name}` : name;
}

/** Each record reads "LENGTH KEY=VALUE\n", and its length counts all of it. */
function paxPath(data: Uint8Array): string | undefined {
  let path: string | undefined;
  for (let at = 0; at < data.length; ) {
    const blank = data.indexOf(0x20, at);
    // No length has so many digits, and an endless one must not be read again for each record.
    if (blank === -1 || blank - at > 16) throw unreadable();
    const length = fieldText(data, at, blank);
    const end = at + Number(length);
    if (!/^[1-9]\d*$/.test(length) || end > data.length || end <= blank) throw unreadable();
    if (data[end - 1] !== 0x0a) throw unreadable();
    const equals = data.subarray(blank + 1, end - 1).indexOf(0x3d);
    if (equals < 1) throw unreadable();
    const valueStart = blank + 1 + equals + 1;
    if (decode(data.subarray(blank + 1, valueStart - 1)) === "path") {
      path = decode(data.subarray(valueStart, end - 1));
    }
    at = end;
  }
  return path;
}

const fieldText = (bytes: Uint8Array, start: number, end: number) =>
  textUpToNul(bytes.subarray(start, end));

function textUpToNul(bytes: Uint8Array): string {
  const nul = bytes.indexOf(0);
  return decode(nul === -1 ? bytes : bytes.subarray(0, nul));
}

const utf8 = new TextDecoder("utf-8", { ignoreBOM: true });
const decode = (bytes: Uint8Array) => utf8.decode(bytes);

const unreadable = () => new AgentImportArchiveError("unreadable");
const tooLarge = () => new AgentImportArchiveError("too_large");
