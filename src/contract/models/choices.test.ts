/*
 * Checks how connections and models are named, how choices are compared and moved, and which
 * models are offered for a set of connections. Small builders make the connections and catalog
 * entries, and each case overrides only the fields it is about. Two rules run through the cases:
 * both provider IDs of Azure count as one, and a model may be offered once for each connection
 * that can run it.
 */
import {
  backupChoiceKey,
  connectedBackupOptions,
  connectionDisplayName,
  modelRoleChoiceKey,
  moveBackupChoice,
  sameBackupChoices,
  withConnectionName,
} from "./choices";
import { OLLAMA_CLOUD_BASE_URL } from "./compatibleEndpoint";
import type { ModelCatalogEntry, ModelCredential } from "./records";

/**
 * `more` is spread last, so it replaces the defaults.
 */
const connection = (id: string, provider: string, more?: Partial<ModelCredential>) => ({
  id,
  provider,
  label: "",
  hasKey: true,
  isDefault: false,
  ...more,
});
const entry = (provider: string, id: string, more?: Partial<ModelCatalogEntry>) => ({
  provider,
  id,
  label: id.toUpperCase(),
  ...more,
});

// All rows get the same base URL, but it shows only in the last one, where the name of the known
// server takes the place of "Acme".
test.each([
  ["no label", "acme", " ", "Acme"],
  ["the provider's own name", "acme", "Acme", "Acme"],
  ["the provider's name and more", "acme", "ACME at work", "ACME at work"],
  ["another word", "acme", "Work", "Acme (Work)"],
  ["a label to ignore", "acme", "Default", "Acme"],
  ["a server that has a name of its own", "openai-compatible", "Work", "Ollama Cloud (Work)"],
])("names a connection: %s", (_, provider, label, name) => {
  const named = connection("c", provider, { label, baseUrl: OLLAMA_CLOUD_BASE_URL });
  expect(connectionDisplayName(named, "Acme", ["Default"])).toBe(name);
});

// Only the last pair of parentheses is merged into the new one, and an empty pair is left as it
// is.
test.each([
  ["P", "M (P)"],
  ["P (W)", "M (P, W)"],
  ["A (B) (C)", "M (A (B), C)"],
  ["P ()", "M (P ())"],
])("a model of the connection %s is shown as %s", (connectionName, shown) => {
  expect(withConnectionName("M", connectionName)).toBe(shown);
});

test("choices are compared by provider and model, in roles also by connection", () => {
  const azure = { provider: "azure", modelId: "m" };
  const old = { provider: "azure-openai-responses", modelId: "m", credentialId: "c" };
  expect(backupChoiceKey(old)).toBe(backupChoiceKey(azure));
  // The key is a JSON array with the provider's current ID; a choice without a connection has null
  // in the third place.
  expect(modelRoleChoiceKey(old)).toBe('["azure","m","c"]');
  expect(modelRoleChoiceKey(azure)).toBe('["azure","m",null]');
  expect(sameBackupChoices([azure], [old])).toBe(true);
  // Both choices on the right have the same key, yet the repeated one still makes the lists
  // differ.
  expect(sameBackupChoices([azure], [azure, old])).toBe(false);
});

// The last argument is an offset. Moving "a" by 2 swaps it with "c" and leaves "b" in place; a
// target outside the list returns the very same array.
test("a choice changes places with another, and never leaves the list", () => {
  const list = ["a", "b", "c"];
  expect(moveBackupChoice(list, 0, 2)).toEqual(["c", "b", "a"]);
  expect(moveBackupChoice(list, 0, -1)).toBe(list);
  expect(moveBackupChoice(list, 2, 1)).toBe(list);
});

const catalog = [
  entry("azure", "m1", { providerName: "Azure" }),
  entry("azure", "m2", { credentialIds: ["second"] }),
  entry("azure", "stand-in", { placeholder: true }),
  entry("hosted", "m3", { managed: true }),
  entry("hosted", "m4"),
];

// In the last case " x " is trimmed and merged with "x", and the blank ID is dropped. An empty
// `enabledModelIds` offers nothing even though `modelId` is set; `modelId` counts only when that
// list is absent.
test.each<[string, ModelCredential[], string[]]>([
  ["managed models need no connection", [], ["m3 by nothing"]],
  [
    "a connection replaces managed models by all of its provider",
    [connection("own", "hosted")],
    ["m3 by own", "m4 by own"],
  ],
  [
    "every connection of a provider counts, under either id",
    [connection("first", "azure-openai-responses"), connection("second", "azure")],
    ["m1 by first", "m1 by second", "m2 by second", "m3 by nothing"],
  ],
  [
    "servers of one's own list their models themselves",
    [
      connection("many", "openai-compatible", { enabledModelIds: ["x", " x ", " ", "y"] }),
      connection("one", "openai-compatible", { modelId: "z" }),
      connection("none", "openai-compatible", { modelId: "z", enabledModelIds: [] }),
    ],
    ["m3 by nothing", "x by many", "y by many", "z by one"],
  ],
])("offers models: %s", (_, connections, offered) => {
  const options = connectedBackupOptions(catalog, connections);
  expect(options.map((one) => `${one.modelId} by ${one.credentialId ?? "nothing"}`)).toEqual(
    offered,
  );
});
