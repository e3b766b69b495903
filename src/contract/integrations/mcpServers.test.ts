/*
 * Runs whole server configurations through `McpServerConfigInput` and looks at either the
 * completed result or the list of complaints. The cases start from `remote` or `local`, two
 * minimal configurations that are spread and then changed in one respect, so a complaint can be
 * traced to that one change. Limits are tried on both sides: the largest size that passes and the
 * first that fails.
 */
import { McpServerConfigInput } from "./mcpServers";

const remote = {
  transport: "sse",
  slug: "notes",
  name: "Notes",
  endpoint: "http://localhost:9000/mcp",
};
const local = { transport: "stdio", slug: "notes", name: "Notes", command: "notes" };
/**
 * The keys V0, V1 and so on satisfy the patterns for header names and for variable names, so
 * `many` fits both kinds of map and only the count can be refused.
 */
const many = (count: number) =>
  Object.fromEntries(Array.from({ length: count }, (_, at) => [`V${at}`, ""]));

/**
 * A successful parse has no `error`, which becomes an empty list here.
 */
const complaints = (config: object) =>
  McpServerConfigInput.safeParse(config).error?.issues.map(
    (issue) => `${issue.path.join(".")}: ${issue.message}`,
  ) ?? [];

test("a configuration is completed, and a remote sign-in finds its own server", () => {
  // The client ID loses its spaces, and `authorizationServer` is dropped without a complaint
  // because the remote variant does not know that key.
  const oauthClient = { clientId: " c ", authorizationServer: "https://login.example" };
  expect(McpServerConfigInput.parse({ ...remote, oauthClient })).toEqual({
    ...remote,
    description: "",
    enabled: true,
    headers: {},
    oauthClient: { clientId: "c" },
  });
});

test.each([
  ["as many headers as fit", { ...remote, headers: many(32) }],
  ["as many variables and files as fit", { ...local, env: many(32), files: many(8) }],
])("accepts %s", (_, config) => {
  expect(complaints(config)).toEqual([]);
});

const endpoint = "MCP remote endpoint must be an HTTP(S) URL without credentials or a fragment";

test.each([
  ["an empty fragment", { ...remote, endpoint: "https://a.example/#" }, `endpoint: ${endpoint}`],
  ["a fragment", { ...remote, endpoint: "https://a.example/#b" }, `endpoint: ${endpoint}`],
  ["a user name", { ...remote, endpoint: "https://u@a.example" }, `endpoint: ${endpoint}`],
  ["another scheme", { ...remote, endpoint: "ftp://a.example" }, `endpoint: ${endpoint}`],
  ["33 headers", { ...remote, headers: many(33) }, "headers: At most 32 headers are allowed"],
  [
    "a header that would break the request",
    { ...remote, headers: { "a:b": "" } },
    "headers.a:b: Invalid key in record",
  ],
  [
    "33 variables",
    { ...local, env: many(33) },
    "env: At most 32 environment variables are allowed",
  ],
  ["nine files", { ...local, files: many(9) }, "files: At most 8 credential files are allowed"],
  [
    "a parameter that belongs to the sign-in",
    { ...remote, oauthClient: { clientId: "c", authorizationParams: "?redirect_uri=x" } },
    "oauthClient.authorizationParams: Extra authorization parameters cannot set the OAuth flow's own parameters",
  ],
])("refuses %s", (_, config, complaint) => {
  expect(complaints(config)).toEqual([complaint]);
});

test("a local server must say where it signs in", () => {
  // Only the path is pinned down, not the wording of the message.
  expect(complaints({ ...local, oauthClient: { clientId: "c" } })).toEqual([
    expect.stringMatching(/^oauthClient.authorizationServer: /),
  ]);
});
