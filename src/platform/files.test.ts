/*
 * Checks the app's file functions and, beneath them, whether the browser's disk survives a reload.
 * A reload is played by making a second disk over the same storage: it knows only what the first
 * one managed to save. The file functions share one disk between tests, so it is emptied before
 * each.
 */
import { browserDisk } from "@/platform/browserDisk";
import { files } from "@/platform/files";
import type { Place } from "@/platform/place";

const at = (...segments: string[]): Place => ({ root: "documents", segments });

beforeEach(() => {
  // Without names, `at()` is the root folder itself. Removing what lies directly in it takes
  // everything deeper along.
  for (const { name } of files.list(at())) files.remove(at(name));
});

test("names are literal, whatever they look like in an address", () => {
  const server = "https%3A%2F%2Ftuvi.app";
  files.writeText(at(server, "a [1].json"), "ação");
  expect(files.list(at())).toEqual([{ name: server, isDirectory: true }]);
  expect(files.list(at(server))).toEqual([{ name: "a [1].json", isDirectory: false }]);
  expect(files.readText(at(server, "a [1].json"))).toBe("ação");
  // Four characters but six bytes, since "ç" and "ã" take two each in UTF-8. The folder's size is
  // that of its one file.
  expect(files.size(at(server))).toBe(6);
  // These would climb up, stay in place, vanish or split in two when joined into a path.
  for (const name of ["..", ".", "", "a/b"]) expect(() => files.exists(at(name))).toThrow();
});

test("moving replaces the target", async () => {
  // Stands for the three bytes 00, FF and 80. They are not valid UTF-8, so a detour through text
  // would damage them.
  files.writeBase64(at("old", "0"), "AP+A");
  files.writeText(at("old", "next"), "new");
  files.writeText(at("old", "index"), "old");
  files.move(at("old", "next"), at("old", "index"));
  expect(files.listTree(at("old")).map(({ place, size }) => [place.segments, size])).toEqual([
    [["old", "0"], 3],
    [["old", "index"], 3],
  ]);
  expect(files.readText(at("old", "index"))).toBe("new");
  expect(await files.readBase64(at("old", "0"))).toBe("AP+A");
  files.remove(at("old"));
  expect(files.exists(at("old"))).toBe(false);
});

describe("after a reload", () => {
  const file = (content: string, modifiedAt = 1) => ({ content, modifiedAt });

  test("everything is there again", () => {
    const storage = smallStorage(1000);
    browserDisk(storage).set("documents/outbox/sends", file('{"a":1}', 7));
    expect(browserDisk(storage).get("documents/outbox/sends")).toEqual(file('{"a":1}', 7));
  });

  test("a full storage gives up the oldest cached files, and never a document", () => {
    const storage = smallStorage(200);
    const disk = browserDisk(storage);
    disk.set("cache/older", file("x".repeat(50), 1));
    disk.set("cache/newer", file("x".repeat(50), 2));
    disk.set("documents/index", file("x".repeat(50), 3));
    // The first disk still has the file in memory. Only the storage gave it up, which the next
    // line sees through a new disk.
    expect(disk.has("cache/older")).toBe(true);
    expect([...browserDisk(storage).paths()]).toEqual(["cache/newer", "documents/index"]);

    // 300 characters exceed the room of 200 even with nothing else stored, so giving up cached
    // files can't help. The version saved before must remain.
    expect(() => disk.set("documents/index", file("x".repeat(300)))).toThrow("No room");
    expect(browserDisk(storage).get("documents/index")).toEqual(file("x".repeat(50), 3));
  });
});

/** Web storage that refuses a value beyond its room, as browsers do. */
function smallStorage(room: number): Storage {
  const values = new Map<string, string>();
  return {
    get length() {
      return values.size;
    },
    key: (at) => [...values.keys()][at] ?? null,
    getItem: (key) => values.get(key) ?? null,
    removeItem: (key) => values.delete(key),
    clear: () => values.clear(),
    setItem: (key, value) => {
      // The key's former value is left out, because the new one takes its place. Names count as
      // well as values: a key of 20 with a value of 100 uses 120.
      const others = [...values].filter(([name]) => name !== key);
      const used = others.reduce((sum, [name, text]) => sum + name.length + text.length, 0);
      if (used + key.length + value.length > room) throw new Error("QuotaExceededError");
      values.set(key, value);
    },
  };
}
