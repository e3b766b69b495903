/*
 * Checks the plain functions behind the plugin screens, without rendering or a server. Small
 * builders make a preview and a view with sensible defaults, and each case overrides only what it
 * is about. The first half covers which parts, servers and names a plugin shows, the second the
 * menu of spaces and what a choice in it changes.
 */
import type { CapabilityInstall } from "@/contract/integrations/marketplace";
import type { PluginPreview } from "@/contract/integrations/pluginPreview";
import { activateUiLocale } from "@/i18n/activeLocale";
import { t } from "@/i18n/translate";
import { gitImportParams } from "@/shared/plugins/pluginLinks";
import { availabilityChoices, chosenAvailability, reachesOtherSpaces } from "./availabilityChoices";
import { notAdded, pluginView, serverTitle, withoutPart, withPart } from "./pluginView";

// The expected texts are English, so the locale is fixed before the tests run.
beforeAll(() => activateUiLocale("en"));

const server = {
  name: "Shelf",
  transport: "sse",
  endpoint: "https://a.test",
  staticHeaderKeys: [],
};
/**
 * The overrides are spread last, so a case can replace the default server with an empty list.
 */
const preview = (more: object = {}): PluginPreview => ({
  format: "grok",
  name: "Books",
  version: null,
  description: "",
  author: null,
  homepage: null,
  repository: null,
  license: null,
  keywords: [],
  skills: [],
  resolvedSha: "a".repeat(40),
  digest: `sha256:${"a".repeat(64)}`,
  skipped: [],
  ...({ mcpServers: [server], ...more } as Pick<PluginPreview, "mcpServers">),
});
const params = gitImportParams("https://github.com/a/books");
/**
 * Defaults come before the spread, so a case that passes preview: undefined really has no preview,
 * instead of getting the default one.
 */
const view = (known: object, skillsOnly = false, more: object = {}) =>
  pluginView({ ...params, ...more }, skillsOnly, {
    installs: [],
    servers: [],
    preview: preview(),
    ...known,
  });
/**
 * Both ids are needed for a managed plugin.
 */
const managed = { managedConnectorId: "c", managedSlug: "books" };

// The two expected values are the main part and whether apps are shown. The companion has no
// servers, yet remains a connector with apps because it is managed. The unknown plugin is a
// connector, too, but has no apps to show.
test.each([
  ["a plugin with a server", view({}), "connector", true],
  ["one that only brings skills", view({ preview: preview({ mcpServers: [] }) }), "skills", false],
  ["one opened from the skills", view({}, true), "skills", false],
  [
    "the companion of an app",
    view({ preview: preview({ mcpServers: [] }) }, false, managed),
    "connector",
    true,
  ],
  ["one that is not known yet", view({ preview: undefined }), "connector", false],
])("%s", (_, { mainPart, showsApps }, main, apps) => {
  expect([mainPart, showsApps]).toEqual([main, apps]);
});

test("an installed plugin is found by either of its sources, with the parts that it has", () => {
  const source = "https://github.com/a/books#shelf";
  // Holds only the fields that the view reads, hence the casts. Its source equals the
  // installedSource of the preview, which is what lets it be found.
  const install = { kind: "plugin", source, config: { parts: ["skills"] } } as unknown;
  const found = view({
    installs: [install as CapabilityInstall],
    preview: preview({ installedSource: source }),
  });
  expect([found.install, found.parts]).toEqual([install, ["skills"]]);
});

test("parts come and go by themselves", () => {
  // A new part goes to the end, and the parts already there keep their order.
  expect(withPart(["skills"], "connector")).toEqual(["skills", "connector"]);
  expect(withoutPart(["skills"], "skills")).toEqual([]);
});

test("what could not be added is named, fields nobody knows are not", () => {
  const skipped = [
    { kind: "unsupported_field", name: "theme", reason: "" },
    { kind: "mcp_stdio", name: "editor", reason: "" },
  ];
  // The skipped "theme" is an unsupported field and drops out, "editor" stays, and the built-in
  // name follows with its reason.
  const info = preview({ skipped, builtinNames: ["Review"] });
  expect(notAdded(info, t)).toBe("editor, Review (same name as a built-in skill)");
});

// The prefix must be the whole name with colon and space. "Bookshop: Public" begins with "Books"
// but not with "Books: ", and so stays whole.
test.each([
  ["Books: Public", "Public"],
  ["Bookshop: Public", "Bookshop: Public"],
])("the title of the server %j", (name, title) => {
  expect(serverTitle(name, "Books")).toBe(title);
});

const spaces = [
  { id: "a", name: "Home" },
  { id: "b", name: "Work" },
];

// Space "c" isn't among the user's own. It still counts towards the three, and alone it gives the
// extra entry "1 space" instead of a name.
test.each([
  ["everywhere", { allSpaces: true, spaceIds: ["a"] }, "All spaces", true],
  ["in one", { allSpaces: false, spaceIds: ["b"] }, "Work", false],
  ["in three", { allSpaces: false, spaceIds: ["a", "b", "c"] }, "3 spaces", true],
  ["in somebody else's", { allSpaces: false, spaceIds: ["c"] }, "1 space", false],
])("what is available %s", (_, availability, label, reaches) => {
  const { value, choices } = availabilityChoices(availability, spaces, t);
  expect(choices.find(({ key }) => key === value)?.label).toBe(label);
  expect(reachesOtherSpaces(availability, 2)).toBe(reaches);
  // With a single space of one's own the answer is false, whatever the availability says.
  expect(reachesOtherSpaces(availability, 1)).toBe(false);
});

test("a choice keeps the spaces that were named, for the way back", () => {
  const some = { allSpaces: false, spaceIds: ["a", "b"] };
  // Turning to all spaces keeps "a" and "b" in the record, while choosing "b" alone drops "a". The
  // entry for several changes nothing.
  expect(chosenAvailability(some, "several", "all")).toEqual({ ...some, allSpaces: true });
  expect(chosenAvailability(some, "several", "several")).toBeUndefined();
  expect(chosenAvailability(some, "several", "b")).toEqual({ allSpaces: false, spaceIds: ["b"] });
});
