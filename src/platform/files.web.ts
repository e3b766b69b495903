/*
 * Keeps the app's files as entries of one flat map from path to content, where folders are entries
 * too, with empty content. Content is a string with one character for each byte: text, base64 and
 * downloads are converted to that form on the way in, and back on the way out. Writing passes
 * through `write`, which keeps a file and a folder from sharing a name and makes the folders
 * above. Listing, sizes and removal work by comparing the beginnings of paths.
 */
import { http } from "@/platform/http";
import { browserDisk, type DiskFile } from "./browserDisk";
import type { Files, FolderEntry, ForeignFile, StoredFile } from "./files";
import { fileNameIn, fileNames, type Place } from "./place";

/**
 * A small file system for browsers and tests. Every call is answered from memory, and `browserDisk`
 * lets the files survive a reload. A path is the names joined by "/", with a "/" after a folder's.
 */
const disk = browserDisk();
/**
 * Kept by file object and not by path: `write` stores a new object, so replaced content gets a new
 * address, while an object already known keeps its own.
 */
const addresses = new WeakMap<DiskFile, string>();

const pathOf = (place: Place) => [place.root, ...fileNames(place)].join("/");
const folderPath = (place: Place) => `${pathOf(place)}/`;
/**
 * The "/" at the end keeps "documents/old/" from matching "documents/older/a". A folder's own
 * entry is included. The result is a separate array, so `remove` can delete while going through
 * it.
 */
const pathsUnder = (place: Place) =>
  [...disk.paths()].filter((path) => path.startsWith(folderPath(place)));

function read(place: Place): DiskFile {
  const file = disk.get(pathOf(place));
  if (!file) throw new Error("There is no such file");
  return file;
}

function write(place: Place, content: string) {
  if (disk.has(folderPath(place))) throw new Error("A folder has this name");
  makeDirectory({ root: place.root, segments: place.segments.slice(0, -1) });
  disk.set(pathOf(place), { content, modifiedAt: Date.now() });
}

function makeDirectory({ root, segments }: Place) {
  // Goes from the top down: for "a" and "b" it adds "documents/a/", then "documents/a/b/". The
  // root gets no entry, and folders that exist stay as they are.
  segments.forEach((_, at) => {
    const folder = { root, segments: segments.slice(0, at + 1) };
    if (disk.has(pathOf(folder))) throw new Error("A file has this name");
    if (!disk.has(folderPath(folder))) disk.set(folderPath(folder), { content: "", modifiedAt: 0 });
  });
}

function list(folder: Place): FolderEntry[] {
  const from = folderPath(folder).length;
  // Under "documents/old/", the folder itself leaves "" and a deeper file "a/b", which the pattern
  // both drops. "a" passes as a file and "a/" as a folder.
  return pathsUnder(folder)
    .map((path) => path.slice(from))
    .filter((rest) => /^[^/]+\/?$/.test(rest))
    .map((rest) => ({ name: rest.replace("/", ""), isDirectory: rest.endsWith("/") }));
}

function listTree(folder: Place): StoredFile[] {
  return pathsUnder(folder).flatMap((path) => {
    const file = disk.get(path);
    if (!file || path.endsWith("/")) return [];
    // The first part of a path is the root, so "documents/old/0" gives the segments "old" and "0".
    const place = { root: folder.root, segments: path.split("/").slice(1) };
    return [{ place, size: file.content.length, modifiedAt: file.modifiedAt }];
  });
}

function remove(place: Place) {
  for (const path of [pathOf(place), folderPath(place), ...pathsUnder(place)]) disk.delete(path);
}

/** Pages show a file by an address of its own; one that isn't there has an address that fails. */
function uri(place: Place): string {
  const file = disk.get(pathOf(place));
  if (!file)
    return `tuvi-file:///${[place.root, ...fileNames(place)].map(encodeURIComponent).join("/")}`;
  // Asking again must not make another blob and address for the same content.
  const known = addresses.get(file);
  if (known) return known;
  const blob = new Blob([bytesOf(file.content)], { type: typeOf(place) });
  // The name behind the "#" is for those who save or describe the file.
  const name = encodeURIComponent(place.segments.at(-1) ?? "");
  const address = `${URL.createObjectURL(blob)}#${name}`;
  addresses.set(file, address);
  return address;
}

/** Browsers recognise pictures and sound by their content, but not these. */
function typeOf({ segments }: Place): string {
  const types: Record<string, string> = {
    svg: "image/svg+xml",
    pdf: "application/pdf",
    html: "text/html",
  };
  return types[segments.at(-1)?.split(".").at(-1) ?? ""] ?? "";
}

/**
 * Undoes `contentOf`. Right only for characters up to 255, since a byte would cut off the rest of
 * larger ones.
 */
const bytesOf = (content: string) => Uint8Array.from(content, (char) => char.charCodeAt(0));

/** One character a byte, so that a length is a size. In pieces, since arguments are limited. */
function contentOf(bytes: Uint8Array): string {
  const pieces: string[] = [];
  // 20000 bytes become pieces of 8192, 8192 and 3616.
  for (let at = 0; at < bytes.length; at += 8192) {
    pieces.push(String.fromCharCode(...bytes.subarray(at, at + 8192)));
  }
  return pieces.join("");
}

async function fetchFile(uri: string): Promise<{ content: string; described: ForeignFile }> {
  // The part behind "#" is a name and not needed for fetching; the name is read from the whole
  // address.
  const [address = ""] = uri.split("#");
  const blob = await (await fetch(address)).blob();
  const content = contentOf(new Uint8Array(await blob.arrayBuffer()));
  const name = fileNameIn(uri);
  return { content, described: { name, mimeType: blob.type || null, size: blob.size } };
}

async function download(url: string, to: Place, headers: Record<string, string> = {}) {
  if (disk.has(pathOf(to))) throw new Error("The file to download to exists already");
  const response = await http.fetch(url, { headers });
  if (!response.ok) throw new Error(`Unable to download a file: status: ${response.status}`);
  // Written only once the whole body has arrived, so a refused or broken download leaves no file.
  write(to, contentOf(new Uint8Array(await response.arrayBuffer())));
}

export const files: Files = {
  room: () => Number.POSITIVE_INFINITY,
  exists: (place) => disk.has(pathOf(place)) || disk.has(folderPath(place)),
  // An empty file has length 0, which `??` keeps. Only where no file is found are the files below
  // added up, which gives 0 for a missing place.
  size: (place) =>
    disk.get(pathOf(place))?.content.length ??
    listTree(place).reduce((sum, file) => sum + file.size, 0),
  list,
  listTree,
  readText: (file) => new TextDecoder().decode(bytesOf(read(file).content)),
  // `btoa` refuses characters above 255, which stored content never has, as it comes from bytes.
  readBase64: async (file) => btoa(read(file).content),
  uri,
  makeDirectory,
  // Encoded first, so that "ação" is stored as six characters, one for each byte of its UTF-8
  // form.
  writeText: (file, text) => write(file, contentOf(new TextEncoder().encode(text))),
  writeBase64: (file, content) => write(file, atob(content)),
  remove,
  move: (from, to) => {
    // `read` throws for a missing file or a folder before the target is touched. The source is
    // removed last, so it is still there when writing fails.
    write(to, read(from).content);
    remove(from);
  },
  copyFile: (from, to) => write(to, read(from).content),
  describe: async (uri) => (await fetchFile(uri)).described,
  copyIn: async (uri, to) => write(to, (await fetchFile(uri)).content),
  download,
};
