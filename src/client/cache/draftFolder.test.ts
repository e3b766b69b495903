import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";
import { draftFolder, moveDraftsFromCache } from "./draftFolder";

test("texts that an earlier version left in the cache are taken along", () => {
  const folder = draftFolder({ apiBase: "https://a.example", userId: "ada" });
  const old: Place = { ...folder, root: "cache" };
  files.writeText(within(old, "bot%3A1.json"), "Hello");
  files.writeText(within(old, "bot%3A2.json.tmp"), "Half");
  moveDraftsFromCache();
  expect(files.readText(within(folder, "bot%3A1.json"))).toBe("Hello");
  expect(files.readText(within(folder, "bot%3A2.json.tmp"))).toBe("Half");
  expect(files.exists(old)).toBe(false);
  moveDraftsFromCache();
  expect(files.list(folder)).toHaveLength(2);
});
