/*
 * Opens real and forged archives and checks which paths and contents come out, and which archives
 * are refused with which message. The real ones are packed by the system's programs in a temporary
 * folder that each test gets afresh. The forged ones are made by overwriting bytes of a packed
 * archive, or from tar blocks that the helpers at the end put together. Most cases go through
 * openAgentImportArchive; those about the tar format alone call tarEntries or TarStream directly.
 */
import { execFileSync } from "node:child_process";
import { mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { gzipSync, zipSync } from "fflate";
import { AGENT_IMPORT_ARCHIVE_LIMITS, type ArchiveEntry, safeArchivePath } from "./entryNames";
import { openAgentImportArchive } from "./openArchive";
import { TarStream, tarEntries } from "./tarEntries";

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "agent-archive-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

/**
 * 201 characters, more than the 100 bytes that a tar header has for a name, so the path must be
 * stored in another way.
 */
const LONG_FOLDER = `${"long/".repeat(40)}x`;

/** Packs the files with the system's own program. */
function pack(program: "zip" | "tar" | "pax", files: Record<string, string>): Uint8Array {
  for (const [path, content] of Object.entries(files)) {
    mkdirSync(join(folder, "in", dirname(path)), { recursive: true });
    writeFileSync(join(folder, "in", path), content);
  }
  // Every packed archive also holds a symbolic link that leads out of the folder. Because creating
  // a link that exists fails, pack can run only once in a test.
  symlinkSync("/etc/passwd", join(folder, "in", "link.md"));
  const archive = join(folder, "archive");
  const tar = ["tar", `--format=${program === "pax" ? "pax" : "gnu"}`, "-czf", archive, "."];
  // The "y" stores the link as a link, where zip would otherwise pack the file behind it. tar does
  // so by default.
  const zip = ["zip", "-qry", `${archive}.zip`, "."];
  const [command = "", ...args] = program === "zip" ? zip : tar;
  execFileSync(command, args, { cwd: join(folder, "in") });
  // The copy has a buffer of its own that starts at its first byte. The tests below write and
  // search through bytes.buffer and would miss their offsets in a shared one.
  return new Uint8Array(readFileSync(program === "zip" ? `${archive}.zip` : archive));
}

test.each(["zip", "tar", "pax"] as const)("opens what %s packs", (program) => {
  const archive = openAgentImportArchive(
    pack(program, {
      "x/openclaw.json": "{}",
      "x/workspace/SOUL.md": "\uFEFFBe kind. ".repeat(500),
      "x/inner.zip": "PK",
      [`x/${LONG_FOLDER}/SKILL.md`]: "Read.",
      "notes.md": "dropped",
    }),
  );
  const skill = `.openclaw/${LONG_FOLDER}/SKILL.md`;
  expect(archive.paths.filter((path) => !path.endsWith(".zip")).sort()).toEqual([
    skill,
    ".openclaw/openclaw.json",
    ".openclaw/workspace/SOUL.md",
  ]);
  expect(archive.read(skill)).toBe("Read.");
  // The file starts with a byte order mark, so this match also shows that reading drops it.
  expect(archive.read(".openclaw/workspace/SOUL.md")).toMatch(/^Be kind\. /);
  expect(archive.size(".openclaw/openclaw.json")).toBe(2);
  // The file lies beside the folder of openclaw.json and gets no path in the home folder. Asking
  // for it ends in the "too large" error.
  expect(() => archive.read("notes.md")).toThrow("The backup is too large.");
});

test("a backup's manifest says where the agent lies", () => {
  // One asset path leaves out the top folder and ends in a slash, the other names the folder; they
  // come to b/state and b/work. b/other.md lies in neither and is dropped.
  const manifest = {
    schemaVersion: 1,
    archiveRoot: "b",
    assets: [
      { kind: "state", archivePath: "state/" },
      { kind: "workspace", archivePath: "b/work" },
    ],
  };
  const files = { "b/state/openclaw.json": "{}", "b/work/SOUL.md": "Hi", "b/other.md": "no" };
  const archive = openAgentImportArchive(
    pack("tar", { ...files, "b/manifest.json": JSON.stringify(manifest) }),
  );
  expect(archive.paths.sort()).toEqual([".openclaw/openclaw.json", ".openclaw/workspace/SOUL.md"]);
});

// The top folder is "b". The root "c" contradicts it, "gone" becomes b/gone, where no entry lies,
// and "../state" is refused by safeArchivePath.
test.each([
  ["names another folder", { archiveRoot: "c" }],
  [
    "names a folder that isn't there",
    {
      assets: [
        { kind: "state", archivePath: "gone" },
        { kind: "x", archivePath: "b" },
      ],
    },
  ],
  ["leaves the archive", { assets: [{ kind: "state", archivePath: "../state" }] }],
])("a manifest that %s makes the backup unreadable", (_, change) => {
  const manifest = {
    schemaVersion: 1,
    assets: [{ kind: "state", archivePath: "state" }],
    ...change,
  };
  const tar = gzipSync(
    concat(
      file("b/manifest.json", JSON.stringify(manifest)),
      file("b/state/openclaw.json", "{}"),
      new Uint8Array(512),
    ),
  );
  expect(() => openAgentImportArchive(tar)).toThrow("The backup could not be read.");
});

describe("a ZIP archive that was tampered with", () => {
  const SOUL = "Be kind. ".repeat(20);
  const zip = () => pack("zip", { "SOUL.md": SOUL });

  // A ZIP archive names each file twice: in the header before its data, which indexOf finds, and
  // in the directory at the end, which lastIndexOf finds. In a directory entry the name starts at
  // byte 46 and the unpacked size at byte 24, hence the 22. The content has 180 bytes, but the
  // entry then says 20.
  test.each<[string, (bytes: Uint8Array) => void]>([
    [
      "holds another content",
      (bytes) => void bytes.set([0xff, 0xff], indexOf(bytes, "SOUL.md") + 40),
    ],
    [
      "has two names for one file",
      (bytes) => bytes.set(ascii("soul.md"), indexOf(bytes, "SOUL.md")),
    ],
    [
      "unpacks to more than it says",
      (bytes) =>
        void new DataView(bytes.buffer).setUint32(lastIndexOf(bytes, "SOUL.md") - 22, 20, true),
    ],
  ])("%s", (_, tamper) => {
    const bytes = zip();
    tamper(bytes);
    // Opening still succeeds; these contradictions come to light only when the file is read.
    const archive = openAgentImportArchive(bytes);
    expect(() => archive.read(".hermes/SOUL.md")).toThrow("The backup could not be read.");
  });

  test.each<[string, string, (bytes: Uint8Array) => Uint8Array]>([
    ["leads out of its folder", "could not be read", (bytes) => put(bytes, "SOUL.md", "../l.md")],
    ["ends early", "could not be read", (bytes) => bytes.subarray(0, -1)],
    ["is too short", "could not be read", () => ascii("PK")],
    [
      "announces too many files",
      "too large",
      (bytes) => {
        // The closing record is 22 bytes long and holds the number of entries at byte 10. The
        // limit is 50,000, so this is one too many.
        new DataView(bytes.buffer).setUint16(bytes.length - 12, 50_001, true);
        return bytes;
      },
    ],
  ])("%s", (_, message, tamper) => {
    expect(() => openAgentImportArchive(tamper(zip()))).toThrow(message);
  });
});

describe("a tar archive", () => {
  const end = new Uint8Array(512);

  test("is read the same in pieces of one byte", () => {
    const tar = concat(file("memories/notes.md", "Tea"), file("docs/notes.md", "no"), end);
    const entries: ArchiveEntry[] = [];
    const stream = new TarStream(entries, AGENT_IMPORT_ARCHIVE_LIMITS);
    // Each header and each content is split over many calls here, so the stream has to carry its
    // state from one push to the next.
    for (const byte of tar) stream.push(Uint8Array.of(byte));
    stream.finish();
    expect(entries).toEqual([
      { path: "memories/notes.md", size: 3, data: ascii("Tea") },
      { path: "docs/notes.md", size: 2 },
    ]);
  });

  // The size that starts with \x80 is in tar's binary form, for sizes that octal digits can't
  // hold. The three million zeros stay below inflatedBytes, but go beyond the first MiB that the
  // ratio leaves free.
  test.each<[string, string, Uint8Array]>([
    ["leads out of its folder", "could not be read", concat(file("../x.md", "a"), end)],
    [
      "hides such a name in a record",
      "could not be read",
      concat(file("x", "17 path=a/../b.md\n", "x"), file("b", ""), end),
    ],
    ["holds nothing", "could not be read", end],
    ["has no end", "could not be read", file("a.md", "a")],
    [
      "has a wrong checksum",
      "could not be read",
      concat(file("a.md", "a").fill(0x61, 0, 1).fill(0x62, 1, 2), end),
    ],
    [
      "says a size that no number holds",
      "too large",
      concat(file("a.md", "", "0", `\x80${"\x7f".repeat(11)}`), end),
    ],
    [
      "unpacks to 200 times its size",
      "too large",
      concat(file("a.bin", "\0".repeat(3_000_000)), end),
    ],
  ])("that %s is refused", (_, message, tar) => {
    expect(() => tarEntries(gzipSync(tar), AGENT_IMPORT_ARCHIVE_LIMITS)).toThrow(message);
  });

  test("that was cut off is refused", () => {
    const packed = gzipSync(concat(file("a.md", "a"), end));
    expect(() => tarEntries(packed.subarray(0, 40), AGENT_IMPORT_ARCHIVE_LIMITS)).toThrow(
      "could not be read",
    );
  });
});

describe("packed data that is longer than its content is refused", () => {
  test("when empty blocks stand before a tar archive", () => {
    const tar = gzipSync(concat(file("a.md", "a"), new Uint8Array(512)));
    const headerBytes = 10;
    // Five bytes make one stored block of length zero: a header byte, the length, and its
    // complement. The 200,000 bytes add nothing to the content, so the data stays valid gzip and
    // only its length gives it away.
    const emptyBlocks = ascii("\0\0\0\xff\xff".repeat(40_000));
    const padded = concat(tar.subarray(0, headerBytes), emptyBlocks, tar.subarray(headerBytes));
    expect(() => tarEntries(padded, AGENT_IMPORT_ARCHIVE_LIMITS)).toThrow("could not be read");
  });

  test("when a file in a ZIP archive reaches over the next one", () => {
    const bytes = zipSync({
      "SOUL.md": ascii("Hi"),
      "x.bin": [new Uint8Array(5_000), { level: 0 }],
    });
    // The compressed size is at byte 20 of the directory entry, 26 before the name. The 5,000
    // stored bytes of x.bin leave room for the 4,000 claimed, so the range doesn't run past the
    // archive's end.
    const compressedSize = lastIndexOf(bytes, "SOUL.md") - 26;
    new DataView(bytes.buffer).setUint32(compressedSize, 4_000, true);
    const archive = openAgentImportArchive(bytes);
    expect(() => archive.read(".hermes/SOUL.md")).toThrow("could not be read");
  });
});

test("all reads of one import share a limit", () => {
  const limits = { ...AGENT_IMPORT_ARCHIVE_LIMITS, readBytes: 5 };
  const archive = openAgentImportArchive(pack("zip", { "SOUL.md": "1234", "a.md": "12" }), limits);
  // The second read of the same file costs nothing: 4 of 5 bytes are used after both. The 2 bytes
  // of a.md would make 6.
  expect([archive.read(".hermes/SOUL.md"), archive.read(".hermes/SOUL.md")]).toEqual([
    "1234",
    "1234",
  ]);
  expect(() => archive.read(".hermes/a.md")).toThrow("too large");
});

test("names are tidied, and refused when they lead out", () => {
  expect(["a/./b//c", "dir/", "./"].map(safeArchivePath)).toEqual(["a/b/c", undefined, undefined]);
  // "a/../b/" would end up inside again and is a folder, yet any ".." is refused before either
  // matters.
  for (const name of ["../x", "a/../b/", "/etc/x", "C:x", "a\\b", "a\0"]) {
    expect(() => safeArchivePath(name)).toThrow("The backup could not be read.");
  }
});

function file(name: string, content: string, type = "0", size?: string): Uint8Array {
  const header = new Uint8Array(512);
  header.set(ascii(name));
  header.set(ascii(size ?? content.length.toString(8).padStart(11, "0")), 124);
  // A tar checksum counts its own eight bytes as spaces, so they are filled in before the sum is
  // taken. The type follows right behind them.
  header.set(ascii(`        ${type}`), 148);
  const sum = header.reduce((total, byte) => total + byte, 0);
  header.set(ascii(`${sum.toString(8).padStart(6, "0")}\0 `), 148);
  // Content is padded to whole blocks of 512 bytes: one letter takes a block, empty content none.
  const data = new Uint8Array(Math.ceil(content.length / 512) * 512);
  data.set(ascii(content));
  return concat(header, data);
}

function ascii(text: string): Uint8Array {
  // One byte for each character up to \xff, where UTF-8 would make two of those above \x7f.
  return Uint8Array.from(text, (letter) => letter.charCodeAt(0));
}

function concat(...parts: Uint8Array[]): Uint8Array {
  return new Uint8Array(Buffer.concat(parts));
}

const indexOf = (bytes: Uint8Array, text: string) => Buffer.from(bytes.buffer).indexOf(text);
const lastIndexOf = (bytes: Uint8Array, text: string) =>
  Buffer.from(bytes.buffer).lastIndexOf(text);

/**
 * Changes the name in the directory only. Both texts must be equally long, or the bytes behind the
 * name are overwritten or part of it remains.
 */
function put(bytes: Uint8Array, from: string, to: string): Uint8Array {
  bytes.set(ascii(to), lastIndexOf(bytes, from));
  return bytes;
}
