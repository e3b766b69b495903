/*
 * Covers how plugins are searched, sorted into categories, matched to apps of the catalog and
 * linked to their source, along with the order and the short names that come from the service
 * folder. Two builders make complete records from a name, so that a test spells out only the
 * fields it is about.
 */
import type { ConnectionCatalogItem } from "@/contract/integrations/connections";
import { deriveMcpSlug } from "../service/mcpSlug";
import { comparePlugins } from "../service/pluginOrder";
import { browsablePlugins, managedAppFor } from "./managedApps";
import type { MarketplaceEntry } from "./marketplaceEntry";
import { pluginCategories, pluginCategory } from "./pluginCategories";
import { gitImportParams, pluginSite, sourceHref } from "./pluginLinks";
import { filterPlugins, matchesWordPrefixes } from "./pluginSearch";

/**
 * By default a plugin has a connector and no skills. `more` is spread last and so overrides any
 * default.
 */
const entry = (name: string, more: Partial<MarketplaceEntry> = {}): MarketplaceEntry => ({
  id: name,
  name,
  displayName: name,
  description: "",
  keywords: [],
  category: null,
  logo: null,
  homepage: null,
  domains: [],
  registry: "r",
  source: name,
  installedSource: name,
  hasConnector: true,
  skillCount: 0,
  ...more,
});
/**
 * All apps share one connector id, so only the slug tells their keys apart, as in "c:notion".
 */
const app = (slug: string, name = slug): ConnectionCatalogItem => ({
  connectorId: "c",
  slug,
  name,
  logo: null,
  connected: false,
  noAuth: false,
});

// "googled" is found because the words are also compared joined, as "googledrive". "rive" begins
// neither a word nor the whole, and " .. " holds no word, which finds everything.
test.each([
  ["goo dri", true],
  ["googled", true],
  ["drive google", true],
  ["rive", false],
  [" .. ", true],
])("“Google Drive” and the query %j", (query, found) => {
  expect(matchesWordPrefixes("Google Drive", query)).toBe(found);
});

test("words of every script are found", () => {
  expect(matchesWordPrefixes("飞书 – Календарь", "кален")).toBe(true);
  expect(matchesWordPrefixes("飞书 – Календарь", "通义")).toBe(false);
});

test.each([
  [entry("figma"), "design"],
  [entry("unheard-of", { category: "monitoring" }), "ops"],
  [entry("unheard-of", { category: "gardening" }), null],
  [entry("unheard-of"), null],
])("a plugin's category", (plugin, category) => {
  expect(pluginCategory(plugin)).toBe(category);
});

test("plugins are found by their category in the user's language", () => {
  const plugins = [entry("figma"), entry("stripe"), entry("unheard-of")];
  // The label joins the text that is searched, so "gestalt" matches the beginning of "Gestaltung".
  const german = (category: string) => (category === "design" ? "Gestaltung" : "");
  const names = (query: string, category?: string) =>
    filterPlugins(plugins, query, category, german).map(({ name }) => name);
  expect(names("gestalt")).toEqual(["figma"]);
  expect(names("", "other")).toEqual(["unheard-of"]);
  expect(names("", "finance")).toEqual(["stripe"]);
  // Finance stands before design in the fixed list, although figma comes first among the plugins.
  expect(pluginCategories(plugins)).toEqual(["finance", "design"]);
});

test("recommended plugins come first, then those with a logo and a description", () => {
  const complete = entry("z", { logo: "l", description: "d" });
  const plugins = [entry("a"), entry("b", { logo: "l" }), complete, entry("zoom"), entry("github")];
  expect(plugins.sort(comparePlugins).map(({ name }) => name)).toEqual([
    ...["github", "zoom", "z", "b", "a"],
  ]);
});

// Such names compare as empty and are not entered among the places. Both lookups then give the
// catalog's length, 1, and nothing stands at that index.
test("names without Latin letters are never taken for each other", () => {
  expect(managedAppFor(entry("通义"), [app("文心")])).toBeUndefined();
});

test("an app takes the first plugin that brings skills, and hides the others", () => {
  const catalog = [app("notion", "Notion"), app("gdrive", "Google Drive")];
  const bare = entry("notion");
  // Both match the Notion app, and the first with skills keeps it even though the second brings
  // more. `bare` brings none and so cannot take the app, but it matches it and is hidden despite
  // its connector.
  const [first, second] = [entry("Notion!", { skillCount: 2 }), entry("notion", { skillCount: 5 })];
  const own = entry("figma");
  // Matches no app and has no connector, so it lands in neither result.
  const skillsOnly = entry("haiku", { hasConnector: false, skillCount: 1 });
  const { plugins, pluginForApp } = browsablePlugins(
    [bare, first, second, own, skillsOnly],
    catalog,
  );
  expect(plugins).toEqual([own]);
  expect([...pluginForApp]).toEqual([["c:notion", first]]);
});

// A domain is cut down to its host, and a homepage to its origin. A page on the code host says
// nothing about the plugin's own site and gives null, as does text that is no address.
test.each([
  [{ domains: ["https://figma.com/about"] }, "https://figma.com"],
  [{ homepage: "https://tools.test/x?y" }, "https://tools.test"],
  [{ homepage: "https://github.com/a/b" }, null],
  [{ homepage: "not an address" }, null],
])("the site of %j", (more, site) => {
  expect(pluginSite(entry("x", more))).toBe(site);
});

test.each(["  https://github.com/owner/plugin/ ", "github.com/owner/plugin"])(
  "a repository's address, as typed in %j and as opened",
  (typed) => {
    const { source, name } = gitImportParams(typed);
    expect([source, name]).toEqual(["https://github.com/owner/plugin", "plugin"]);
    expect(sourceHref(`${source}#sub/dir`)).toBe(`${source}/tree/HEAD/sub/dir`);
    expect(sourceHref(`${source}#sub`, "abc")).toBe(`${source}/tree/abc/sub`);
    // Without a folder after "#" the ref is ignored.
    expect(sourceHref(source, "abc")).toBe(source);
  },
);

// Expects lower case, a hyphen between words, none at the ends and at most 64 characters. A name
// with nothing usable gets "mcp-" and digits, which the test leaves open.
test.each([
  ["  My Server! ", "my-server"],
  ["__tools", "tools"],
  ["A".repeat(100), "a".repeat(64)],
  ["!?", expect.stringMatching(/^mcp-\d+$/)],
])("the short name of %j", (name, slug) => {
  expect(deriveMcpSlug(name)).toEqual(slug);
});
