/*
 * Feeds JSON settings to the parser and checks which links survive, how they are filled in, and
 * how a refusal is worded.
 */
import { parseNavLinks } from "./navLinks";

const link = { id: "docs", label: "Docs", path: "/docs" };
const setting = (...links: object[]) => JSON.stringify(links);

test("links of an operator", () => {
  expect(parseNavLinks()).toEqual([]);
  expect(parseNavLinks(" ")).toEqual([]);
  // The label comes back trimmed, and trusted is filled in as false because the setting leaves it
  // out.
  expect(parseNavLinks(setting({ ...link, label: " Docs " }))).toEqual([
    { ...link, trusted: false },
  ]);
});

// The first letters of a reserved root are not enough: /apix is no page below /api.
test.each(["/docs", "/apix", "/application", "/x/../docs?a#b"])("leads to %s", (path) => {
  expect(parseNavLinks(setting({ ...link, path }))).toHaveLength(1);
});

// Dot segments count after they are resolved, even when written as %2e%2e, so both such paths end
// at /health.
test.each([
  "docs",
  "//evil.example",
  "/\\evil.example",
  "/my docs",
  "/api",
  "/api/x",
  "/rpc?x",
  "/x/../health",
  "/x/%2e%2e/health",
])("does not lead to %s", (path) => {
  expect(() => parseNavLinks(setting({ ...link, path }))).toThrow(
    "Invalid TUVI_NAV_LINKS: 0.path: ",
  );
});

test.each([
  ["no JSON", "[", "TUVI_NAV_LINKS must be a JSON array"],
  ["no list", "{}", "Invalid TUVI_NAV_LINKS: value: "],
  ["a name used twice", setting(link, link), "Invalid TUVI_NAV_LINKS: value: "],
  ["an unknown member", setting({ ...link, icon: "x" }), "Invalid TUVI_NAV_LINKS: 0: "],
  [
    "several faults",
    setting({ ...link, label: "" }, { ...link, id: "A" }),
    /: 0\.label: .+; 1\.id: /,
  ],
])("refuses %s", (_, text, message) => {
  expect(() => parseNavLinks(text)).toThrow(message);
});
