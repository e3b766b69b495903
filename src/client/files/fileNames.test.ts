/*
 * Checks the names and badges that fileNames.ts gives: type badges, cache names made from ids, and
 * share names. The last test takes Intl.Segmenter away and puts it back afterwards.
 */
import { artifactCacheFileName, artifactShareFileName, mimeBadgeLabel } from "./fileNames";

// Without a slash the whole type is used, and six characters are the limit, so svg+xml ends as
// SVG+XM.
test.each([
  ["image/png", "PNG"],
  ["text/markdown", "MD"],
  ["image/svg+xml", "SVG+XM"],
  ["weird", "WEIRD"],
  ["", ""],
])("the badge of %j is %j", (type, badge) => {
  expect(mimeBadgeLabel(type)).toBe(badge);
});

test("a cached file is named after its id", () => {
  expect(artifactCacheFileName("a.b/c", "text/html")).toBe("a_b_c.html");
  expect(artifactCacheFileName("", "application/pdf")).toBe("attachment.pdf");
});

// The limit of 80 counts UTF-16 units: the family emoji has 8, so ten fit exactly, while a rocket
// of 2 after 79 letters is dropped whole.
test.each([
  [" Report.HTML ", "text/html", "Report.html"],
  ["photo.jpeg", "image/jpeg", "photo.jpeg.jpg"],
  ["...hidden", "text/plain", "hidden.txt"],
  ["../../etc/passwd", "text/plain", ".._etc_passwd.txt"],
  ["a/b: c", "text/plain", "a_b_c.txt"],
  ["???", "application/pdf", "attachment.pdf"],
  ["/..", "application/x-custom", "attachment"],
  ["Plan 🚀", "text/plain", "Plan_🚀.txt"],
  ["love ❤", "text/plain", "love.txt"],
  ["love ❤️", "text/plain", "love_❤️.txt"],
  ["1️⃣ first", "text/plain", "1️⃣_first.txt"],
  ["x".repeat(100), "text/plain", `${"x".repeat(80)}.txt`],
  ["👨‍👩‍👧".repeat(20_000), "text/plain", `${"👨‍👩‍👧".repeat(10)}.txt`],
  [`${"x".repeat(79)}🚀`, "text/plain", `${"x".repeat(79)}.txt`],
])("%j is shared under a name that every app takes", (name, type, shared) => {
  expect(artifactShareFileName(name, type)).toBe(shared);
});

test("a device that can't tell where an emoji ends keeps none", () => {
  const { Segmenter } = Intl;
  Object.assign(Intl, { Segmenter: undefined });
  // The emoji rules are worked out on import, so the module must load afresh.
  jest.isolateModules(() => {
    const device: typeof import("./fileNames") = require("./fileNames");
    expect(device.artifactShareFileName("Plan 👨‍👩‍👧 May", "text/plain")).toBe("Plan_May.txt");
  });
  Object.assign(Intl, { Segmenter });
});
