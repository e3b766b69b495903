/*
 * Fills the cache with passing files and lasting ones, then checks that removePassingFiles leaves
 * just the lasting ones.
 */
import { files } from "@/platform/files";
import { PASSING_FILES, type Place, within } from "@/platform/place";
import { removePassingFiles } from "./passingFiles";

test("copies that were needed for a moment go, also those of earlier versions, and nothing else", () => {
  const cache: Place = { root: "cache", segments: [] };
  const copies = ["homework-1766500000000.jpg", "attachment-1766500000000-1"];
  // homework-plan shares a prefix with the old copies, but no digit follows its hyphen, so the
  // pattern passes it over.
  const others = ["saved-chats-v2", "homework-plan"].map((name) => within(cache, name, "kept"));
  for (const place of [...copies.map((name) => within(cache, name)), ...others]) {
    files.writeText(place, "x");
  }
  files.writeText(within(PASSING_FILES, "voice.mp3"), "x");
  removePassingFiles();
  expect(files.listTree(cache).map(({ place }) => place)).toEqual(others);
});
