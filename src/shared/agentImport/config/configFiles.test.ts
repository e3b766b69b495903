import { parse } from "yaml";
import { hasAgentImportSecrets, prepareAgentImportFiles } from "./configFiles";
import { readAgentImportConfig } from "./configTree";
import { looksLikeCredential } from "./credentials";
import { parseDotEnv, readDotEnv } from "./dotEnv";
import { mcpServerImportable, projectMcpServer } from "./mcpVetting";
import { normalizeImportProvider } from "./providers";

/** Built here, so that no scanner takes the test for a leak. */
const KEY = ["sk", "ant", "api03", "a1b2c3d4e5f6g7h8i9j0k"].join("-");

const files = new Map([
  [".env", "PATH=/bin\nMY_TOKEN='a b' # mine\nexport OPENAI_API_KEY = x#y\nOPENAI_BASE_URL=u"],
  [
    "auth.json",
    `{credential_pool: {
    claude: [{auth_type: "api_key", source: "manual", access_token: "t", id: 1}, {source: "oauth"}],
    other: [{auth_type: "api_key", source: "manual", access_token: "t"}]}}`,
  ],
  [
    "config.yaml",
    `model: {default: m, provider: Claude, api_key: "\${MY_TOKEN}", extra: 1}
providers: {openai: {api_key: {source: file}}, zhipu: {api_key: k}, groq: {}}
mcp_servers:
  files: {command: npx, args: [-y, "@scope/server@latest"], env: {TOKEN: secret}, cwd: /home/me}
  leak: {command: npx, args: [--api_key, k]}`,
  ],
  [
    "openclaw.json",
    `{
    // the team's
    agents: {defaults: {model: {primary: "m", other: 1}}, list: [{id: "a", workspace: "/home/me/team/"}]},
    models: {providers: {openai: {apiKey: "k", baseUrl: " "}}}, env: {PATH: "p", vars: {GROQ_API_KEY: "g"}},
  }`,
  ],
  ["SOUL.md", "Be kind."],
]);

test("without secrets, only names and switches of the settings remain", () => {
  const prepared = prepareAgentImportFiles(files, { includeSecrets: false });
  expect([...prepared.keys()]).toEqual(["config.yaml", "openclaw.json", "SOUL.md"]);
  expect(parse(prepared.get("config.yaml") ?? "")).toEqual({
    model: { default: "m", provider: "Claude" },
    mcp_servers: {
      files: {
        command: "npx",
        args: ["-y", "@scope/server@latest"],
        cwd: true,
        headers: {},
        env: { TOKEN: "" },
      },
      leak: { skipped: true },
    },
  });
  expect(JSON.parse(prepared.get("openclaw.json") ?? "")).toEqual({
    agents: {
      defaults: { model: { primary: "m" } },
      entries: {},
      list: [{ id: "a", workspace: "team" }],
    },
    mcp: { servers: {} },
  });
});

test("with secrets, keys of known providers come along, and the variables that they name", () => {
  const prepared = prepareAgentImportFiles(files, { includeSecrets: true });
  expect([...prepared.keys()].slice(-2)).toEqual([".env", "auth.json"]);
  expect(prepared.get(".env")).toBe("MY_TOKEN='a b'\nOPENAI_API_KEY=x#y\nOPENAI_BASE_URL=u\n");
  expect(prepared.get("auth.json")).toBe(
    '{"credential_pool":{"claude":[{"auth_type":"api_key","source":"manual","access_token":"t"}]}}',
  );
  expect(parse(prepared.get("config.yaml") ?? "")).toMatchObject({
    model: { api_key: expect.stringContaining("{MY_TOKEN}") },
    providers: { openai: {} },
  });
  expect(JSON.parse(prepared.get("openclaw.json") ?? "")).toMatchObject({
    models: { providers: { openai: { apiKey: "k" } } },
    env: { vars: { GROQ_API_KEY: "g" } },
  });
});

test.each([
  ["a list", "config.yaml", "- a"],
  ["a key that changes objects", "openclaw.json", '{a: [{"__proto__": 1}]}'],
  ["33 levels", "config.yaml", `a: ${"[".repeat(32)}1${"]".repeat(32)}`],
  ["a tree that contains itself", "config.yaml", `a: &a [${"*a,".repeat(15)}]`],
  ["many aliases", "config.yaml", `a: &a 1\nb: [${"*a,".repeat(21)}]`],
  ["aliases without end", "config.yaml", `a: [${"&a 1,*a,".repeat(101)}]`],
  ["no settings at all", "openclaw.json", "{"],
])("%s is no settings file", (_, name, text) => {
  expect(readAgentImportConfig(name, text)).toBeUndefined();
});

test("a sly settings file costs no more than its length", () => {
  const started = process.cpuUsage();
  readAgentImportConfig("config.yaml", `a: ${"[]".repeat(10_000)}`);
  readAgentImportConfig("config.yaml", `a: {${"a,".repeat(10_000)}}`);
  parseDotEnv(`A=b${" ".repeat(100_000)}c\nB="${'" '.repeat(10_000)}`);
  expect(process.cpuUsage(started).user / 1_000).toBeLessThan(5_000);
});

test.each([
  ["a comment behind a value", "export A = b # note", "b", "b"],
  ["quotes around a sharp", "A='x # y' # note", "x # y", "'x # y'"],
  ["a sharp inside a value", "A=b#c", "b#c", "b#c"],
  ["an escaped quote", 'A="x\\" # y"', 'x\\" # y', '"x\\" # y"'],
  ["a quote that never closes", 'A="b', '"b', '"b'],
  ["a later assignment", "A=a\r\nA=b", "b", "b"],
])("the environment file may hold %s", (_, text, value, literal) => {
  expect(readDotEnv(text).get("A")).toEqual({ value, literal });
});

test.each<[string, boolean, Record<string, unknown>]>([
  ["a program by its name", true, { command: "npx", args: ["-y", "./files/", "a@^1"] }],
  ["a program by its path", false, { command: "/bin/sh" }],
  ["an argument with a blank", false, { command: "npx", args: ["a b"] }],
  ["an option for a key", false, { command: "npx", args: ["--auth-token"] }],
  ["a key as an argument", false, { command: "npx", args: [KEY] }],
  ["an address", true, { url: "https://host/sse", headers: { Authorization: "x" } }],
  ["an address with a query", false, { url: "https://host/sse?k=1" }],
  ["an address with a key in its path", false, { url: `https://host/${KEY}` }],
  ["an address of another kind", false, { url: "file:///etc/passwd" }],
  ["a value in place of a header's name", false, { url: "https://host", headers: { "a b": "" } }],
])("a tool server with %s: %s", (_, isImportable, server) => {
  expect(mcpServerImportable(server)).toBe(isImportable);
});

test("what stands beside an address was not looked at, and stays behind", () => {
  const server = {
    url: "https://host/sse",
    command: "a b",
    args: [KEY],
    tools: { include: ["x", 1] },
  };
  expect(projectMcpServer(server)).toEqual({
    url: "https://host/sse",
    tools: { include: ["x"], exclude: [] },
    headers: {},
    env: {},
  });
  const withoutAddress = { command: "npx", args: ["files"], headers: {}, env: {} };
  expect(projectMcpServer({ url: true, ...withoutAddress })).toEqual(withoutAddress);
});

test("tells whether a file holds secrets", () => {
  const names = [...files].filter(([name, text]) => hasAgentImportSecrets(name, text));
  expect(names.map(([name]) => name)).toEqual([
    ".env",
    "auth.json",
    "config.yaml",
    "openclaw.json",
  ]);
  expect(hasAgentImportSecrets(".env", " \n")).toBe(false);
  expect(hasAgentImportSecrets("config.yaml", "model: {provider: zhipu, api_key: k}")).toBe(false);
  expect(["Claude ", "GOOGLE-GEMINI", "zhipu"].map(normalizeImportProvider)).toEqual([
    "anthropic",
    "google",
    "zai",
  ]);
});

test.each([
  ["a model provider's key", true, `Use ${KEY}.`],
  ["a key's form without a digit", false, `sk-${"x".repeat(20)}`],
  ["a key's form inside a word", false, `ta${KEY}`],
  ["a bearer token", true, `BEARER ${"a1b2c3".repeat(4)}`],
  ["a bearer token that is too short", false, `Bearer ${"a1b2c3".repeat(4).slice(1)}`],
  ["an access key id", true, `id AKIA${"A1".repeat(8)}.`],
  ["a longer word", false, `AKIA${"A1".repeat(8)}B`],
  ["a private key", true, "-----BEGIN RSA PRIVATE KEY-----"],
  ["a public key", false, "-----BEGIN PUBLIC KEY-----"],
])("%s looks like a credential: %s", (_, isCredential, text) => {
  expect(looksLikeCredential(text)).toBe(isCredential);
});

test("settings that are nested too deeply are refused before they are read", () => {
  const started = process.cpuUsage();
  for (const level of ["[", "{a: ", "- ", "? ", "- ? [", "[? "]) {
    for (const depth of [300, 5_000, 50_000]) {
      expect(readAgentImportConfig("config.yaml", `a: ${level.repeat(depth)}`)).toBeUndefined();
      expect(readAgentImportConfig("config.yaml", `a:\n  ${level.repeat(depth)}`)).toBeUndefined();
    }
  }
  expect(process.cpuUsage(started).user / 1_000).toBeLessThan(5_000);
  const text = `a:\n  - b: [1, {c: 'x ${"[".repeat(100)}'}]\n    d: |\n      ${"- ".repeat(100)}\n`;
  expect(readAgentImportConfig("config.yaml", text)).toHaveProperty("a.0.b.1.c");
});
