/*
 * Checks the rules for connecting to a model provider: which inputs the schema accepts, which
 * messages it reports for which field, and how Cloudflare ids, API keys and sign-in replies are
 * judged. Inputs go through safeParse, so a refusal is read from the returned error and not
 * caught. The tables compare whole lists of issues, which pins down their order as well as their
 * wording.
 */
import { cloudflareModelRouting } from "./cloudflare";
import {
  assertHeaderSafeApiKey,
  ModelConnectInputSchema,
  ModelOAuthBeginSchema,
} from "./connectInput";

/**
 * Exactly eight characters, the shortest key that a catalogue provider's input may have.
 */
const key = "12345678";
const own = { provider: "openai-compatible" };
const gateway = { provider: "cloudflare-ai-gateway", apiKey: key };

// The saved connection passes with an empty key because its maxTokens is null and not undefined,
// which marks a change of settings. The Cloudflare case passes without a gatewayId, since only ids
// that are present are checked, and its 64 letters are the longest id allowed once the blanks are
// gone.
test.each<[string, object]>([
  ["a key", { provider: "acme", apiKey: key }],
  ["settings of a saved connection", { provider: "acme", apiKey: "", maxTokens: null }],
  ["an open server", { ...own, baseUrl: "http://localhost", modelId: "m" }],
  ["a preset", { ...own, preset: "kestal-inference", apiKey: key }],
  ["no output limit in a small window", { provider: "acme", maxTokens: null, contextWindow: 1 }],
  ["Cloudflare ids in blanks", { ...gateway, accountId: ` ${"a".repeat(64)} ` }],
])("accepts %s", (_, input) => {
  expect(ModelConnectInputSchema.safeParse(input).error).toBeUndefined();
});

const shortKey = "apiKey: API key must contain at least 8 characters";
const gatewayIds = "Cloudflare AI Gateway needs an account ID and a gateway ID.";

// The short key is nine characters with its blanks but seven without, and the trimmed length
// counts. In the second case maxTokens equals the context window, which leaves nothing for input.
test.each<[string, object, string[]]>([
  ["a short key in blanks", { provider: "acme", apiKey: " 1234567 " }, [shortKey]],
  ["no key", { provider: "acme" }, [shortKey]],
  [
    "an unnamed server, and output that fills the window",
    { ...own, baseUrl: " ", maxTokens: 4096, contextWindow: 4096 },
    [
      "maxTokens: Maximum output tokens must leave room for input",
      "baseUrl: Base URL is required for OpenAI-compatible models",
      "modelId: Model id is required for OpenAI-compatible models",
    ],
  ],
  [
    "a preset without a key",
    { ...own, preset: "kestal-inference" },
    ["apiKey: This connection needs an API key"],
  ],
  [
    "Cloudflare ids that would change an address",
    { ...gateway, accountId: "a/b", gatewayId: "" },
    [`accountId: ${gatewayIds}`, `gatewayId: ${gatewayIds}`],
  ],
])("refuses %s", (_, input, issues) => {
  const { error } = ModelConnectInputSchema.safeParse(input);
  // Each custom issue has a path of one element, which turns into the bare field name inside the
  // template.
  expect(error?.issues.map((issue) => `${issue.path}: ${issue.message}`)).toEqual(issues);
});

test("Cloudflare's providers are ready with the ids that each needs", () => {
  const ids = { accountId: " a ", gatewayId: "g" };
  const routing = (provider: string, given = ids) => cloudflareModelRouting({ provider, ...given });
  expect(routing("cloudflare-ai-gateway")).toEqual({ accountId: "a", gatewayId: "g" });
  // One unusable id makes the whole routing undefined; no partial result comes back.
  expect(routing("cloudflare-ai-gateway", { ...ids, gatewayId: "" })).toBeUndefined();
  // Workers AI is routed by the account alone, so the gateway id given here is dropped.
  expect(routing("cloudflare-workers-ai")).toEqual({ accountId: "a" });
  expect(routing("acme")).toBeUndefined();
});

test("a key that no request header can carry is refused in words for the user", () => {
  // "!" and "~" are the two ends of the permitted character range.
  assertHeaderSafeApiKey("sk-~!");
  // A space, a line break and a letter beyond ASCII each fall outside that range. The line break
  // is caught even at the end, as "$" without the m flag matches only at the very end of the text.
  for (const pasted of ["my key", "key\n", "ké"]) {
    expect(() => assertHeaderSafeApiKey(pasted)).toThrow("Paste only the key.");
  }
});

test("a sign-in leads to an encrypted page, and shows a code where one has to be typed", () => {
  const begin = { loginId: "l", provider: "acme", expiresInSeconds: 60 };
  const page = { ...begin, mode: "auth-url", verificationUri: "https://acme.example/login" };
  const accepts = (value: object) => ModelOAuthBeginSchema.safeParse(value).success;
  expect(accepts(page)).toBe(true);
  expect(accepts({ ...page, verificationUri: "http://acme.example/login" })).toBe(false);
  expect(accepts({ ...page, verificationUri: "javascript:alert(1)" })).toBe(false);
  expect(accepts({ ...page, mode: "device-code" })).toBe(false);
  expect(accepts({ ...page, mode: "device-code", userCode: "AB-12" })).toBe(true);
});
