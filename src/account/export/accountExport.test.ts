import { files } from "@/platform/files";
import { within } from "@/platform/place";
import { accountExportFilename, accountExportUrl, sweepStaleExportFiles } from "./accountExport";

test("the name carries the day in UTC", () => {
  const lateInTheEast = new Date("2026-03-06T01:00:00+02:00");
  expect(accountExportFilename(lateInTheEast, "abc")).toBe("tuvi-export-2026-03-05-abc.zip");
  expect(accountExportFilename()).toMatch(/^tuvi-export-\d{4}-\d\d-\d\d-[a-z\d]{8}\.zip$/);
});

test("the token can't break out of the address", () => {
  const url = accountExportUrl("https://tuvi.test//", "a /b");
  expect(url).toBe("https://tuvi.test/api/account/export?token=a%20%2Fb");
});

test("only exports leave the folder, and only after a day", () => {
  const folder = { root: "cache", segments: ["exports-under-test"] } as const;
  const names = () => files.list(folder).map(({ name }) => name);
  const own = "tuvi-export-2026-03-05-abcdefgh.zip";
  for (const name of [own, "notes.zip"]) files.writeText(within(folder, name), "…");
  const [stored] = files.listTree(folder);
  const written = stored?.modifiedAt ?? 0;
  sweepStaleExportFiles(folder, written + 86_399_000);
  expect(names()).toContain(own);
  sweepStaleExportFiles(folder, written + 86_401_000);
  expect(names()).toEqual(["notes.zip"]);
});
