import { availability, capabilities, connections, mcp } from "./integrations";

const digest = `sha256:${"0a".repeat(32)}`;
const plugin = { kind: "plugin", name: "Notes", source: "https://a.example/notes" };
const items = (count: number) => Array.from({ length: count }, () => ({ kind: "skill", id: "s" }));
const config = { transport: "sse", slug: "notes", name: "Notes", endpoint: "https://a.example" };

test.each([
  ["a plugin as it was previewed", capabilities.install, { ...plugin, pluginDigest: digest }],
  ["a plugin without any part", capabilities.pluginParts, { id: "p", parts: [] }],
  ["a new secret", mcp.servers.update, { id: "m", secret: "s" }],
  ["a new configuration with its secret", mcp.servers.update, { id: "m", config, secret: "s" }],
])("accepts %s", (_, procedure, input) => {
  expect(procedure["~orpc"].inputSchema?.safeParse(input).error).toBeUndefined();
});

test.each([
  [
    "a digest in capitals",
    capabilities.install,
    { ...plugin, pluginDigest: `sha256:${"0A".repeat(32)}` },
  ],
  ["the install of no part", capabilities.install, { ...plugin, pluginParts: [] }],
  ["an update of nothing", mcp.servers.update, { id: "m" }],
  [
    "a faulty configuration, even with a secret",
    mcp.servers.update,
    { id: "m", config: { ...config, slug: "-" }, secret: "s" },
  ],
  ["a name of blanks", connections.rename, { connectionId: "c", displayName: "  " }],
  ["501 items", availability.chooseForSpace, { spaceId: "s", items: items(501) }],
])("refuses %s", (_, procedure, input) => {
  expect(procedure["~orpc"].inputSchema?.safeParse(input).success).toBe(false);
});
