import type { Connection, ConnectionCatalogItem } from "@/contract/integrations/connections";
import type { McpServer } from "@/contract/integrations/mcpServers";
import type { MarketplaceEntry } from "@/shared/plugins/marketplaceEntry";
import { withAccount } from "./accounts";
import { indexCatalogue, NO_WISH, searchCatalogue, type Wish } from "./catalogue";
import {
  emptyForm,
  installInput,
  type SourceForm,
  type SourceKind,
  sourceName,
} from "./sourceForm";
import { serverStatus, wantsSignIn } from "./toolServers";

const app = (slug: string, name: string): ConnectionCatalogItem => ({
  connectorId: "c",
  slug,
  name,
  logo: null,
  connected: false,
  noAuth: false,
});
const plugin = (name: string, category: string | null, more = {}): MarketplaceEntry => ({
  id: name,
  name,
  displayName: name,
  description: "",
  keywords: [],
  category,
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

const index = indexCatalogue(
  [app("slack", "Slack"), app("trello", "Trello"), app("maps", "Maps")],
  [
    ...["a", "b", "c", "d", "e"].map((name) => plugin(`pen-${name}`, "design")),
    plugin("abacus", null),
    plugin("trello", "productivity", { skillCount: 1 }),
  ],
);
const search = (wish: Partial<Wish>) => {
  const found = searchCatalogue(index, { ...NO_WISH, ...wish }, (category) => category);
  const names = found.tiles.map(({ title }) => title);
  return { ...found, names, plugins: found.plugins.map(({ name }) => name) };
};

test("without a wish the featured apps come first, and each kind of plugin shows its first four", () => {
  const { names, sections, plugins } = search({});
  expect(names).toEqual(["Slack", "Trello", "Maps"]);
  expect(plugins).toEqual([]);
  expect(
    sections.map(({ category, plugins, hasMore }) => [category, plugins.length, hasMore]),
  ).toEqual([
    ["design", 4, true],
    ["other", 1, false],
  ]);
});

test.each<[string, Partial<Wish>, string[], string[]]>([
  ["a search", { query: "ma" }, ["Maps"], []],
  ["a search for a category", { query: "design" }, [], ["pen-a", "pen-b"]],
  ["a category", { category: "design" }, [], ["pen-a", "pen-b"]],
  ["what has no category", { category: "other" }, [], ["abacus"]],
])("%s", (_, wish, apps, plugins) => {
  const found = search({ ...wish, pluginLimit: 2 });
  expect([found.names, found.plugins]).toEqual([apps, plugins]);
});

test("an app stands in the category of the plugin that adds skills to it", () => {
  expect(search({ category: "productivity" }).categoryTiles.map(({ title }) => title)).toEqual([
    "Trello",
  ]);
  expect(search({ category: "productivity", query: "zebra" }).isEmpty).toBe(true);
});

test("an app is connected for as long as one of its accounts is", () => {
  const account = (id: string, status: Connection["status"]): Connection => ({
    id,
    connectorId: "c",
    provider: "slack",
    displayName: id,
    status,
    capabilities: [],
    createdAt: "",
  });
  const none = { catalog: index.catalog as ConnectionCatalogItem[], connections: [] };
  const two = withAccount(withAccount(none, account("1", "connected")), account("2", "connected"));
  const one = withAccount(two, account("1", "revoked"));
  const gone = withAccount(one, account("2", "revoked"));
  expect([none, two, one, gone].map(({ catalog }) => catalog[0]?.connected)).toEqual([
    ...[false, true, true, false],
  ]);
});

test.each<[SourceKind, Partial<SourceForm>, object]>([
  [
    "mcp",
    { authentication: "bearer" },
    { kind: "mcp", config: { preset: "custom", auth: { type: "bearer" } } },
  ],
  [
    "api",
    { credential: " kept " },
    { kind: "api", config: { openApi: true, auth: { type: "none" } } },
  ],
  [
    "graphql",
    { authentication: "header", headerName: " x-key ", credential: " secret " },
    { kind: "graphql", credential: "secret", config: { auth: { type: "header", name: "x-key" } } },
  ],
  ["treg", {}, { kind: "mcp", config: { preset: "treg", auth: { type: "bearer" } } }],
])("what the form for %s with %j sends", (kind, part, input) => {
  const { name, source, ...sent } = installInput(kind, { ...emptyForm(kind), ...part }, "Mine");
  expect(sent).toEqual(input);
});

test("a source without a name gets one", () => {
  const kinds = ["treg", "graphql", "api"] as const;
  const named = kinds.map((kind) => sourceName(kind, { ...emptyForm(kind), name: " " }, "Custom"));
  expect(named).toEqual(["Treg", "GraphQL", "Custom"]);
});

const server = (more: object) =>
  ({
    enabled: true,
    hasSecret: false,
    oauthStatus: "none",
    oauthClientId: null,
    health: { status: "unknown" },
    ...more,
  }) as McpServer;

test.each([
  [{ enabled: false, oauthStatus: "connected" }, "Disabled", false],
  [{ oauthStatus: "reconnect" }, "OAuth expired", true],
  [{ oauthStatus: "connected" }, "OAuth connected", false],
  [{ hasSecret: true }, "Credential saved", false],
  [{ health: { status: "ok" } }, "No auth", false],
  [{}, "No auth", true],
  [
    { health: { status: "error", code: "MCP_OAUTH_CLIENT_REQUIRED" } },
    "Needs an OAuth client ID",
    true,
  ],
])("a server with %j", (more, status, signIn) => {
  expect([serverStatus(server(more)), wantsSignIn(server(more))]).toEqual([status, signIn]);
});
