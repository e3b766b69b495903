/*
 * Follows a catalogue and stored connections through the offer of providers, the removal of those
 * connected already, and the named rows of what the user has. Expected values are the names a user
 * reads.
 */
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import { connectionRows, providerChoices, unconnectedProviders } from "./providerChoices";

/**
 * "local" is managed and has no auth, so it is left out of the offer.
 */
const catalog: ModelCatalogEntry[] = [
  { provider: "local", id: "script", label: "Script", managed: true },
  { provider: "azure-openai-responses", providerName: "Azure", id: "x", label: "X" },
  { provider: "openai", providerName: "OpenAI", id: "y", label: "Y", auth: "both" },
  { provider: "openai-compatible", providerName: "OpenAI-compatible", id: "z", label: "Z" },
];
const connection = (provider: string, more: Partial<ModelCredential> = {}): ModelCredential => ({
  id: provider,
  provider,
  label: "",
  hasKey: true,
  isDefault: false,
  ...more,
});
const cloud = { baseUrl: "https://ollama.com/v1" };

test("what the service brings itself can't be connected, Ollama Cloud can", () => {
  const names = providerChoices(catalog).map(({ name }) => name);
  expect(names).toEqual(["OpenAI", "Azure", "OpenAI-compatible", "Ollama Cloud"]);
});

// The last column names what disappears from the offer. A cloud connection is stored under the
// compatible provider's id, so it takes out both choices, while a server of one's own leaves the
// cloud on offer.
test.each([
  ["a provider under its other id", connection("azure"), "Azure"],
  ["a server of one's own", connection("openai-compatible"), "OpenAI-compatible"],
  [
    "Ollama Cloud, a server too",
    connection("openai-compatible", cloud),
    "OpenAI-compatible,Ollama Cloud",
  ],
])("connected already: %s", (_, connected, gone) => {
  const all = providerChoices(catalog);
  const left = unconnectedProviders(all, [connected]);
  const missing = all.filter((choice) => !left.includes(choice));
  expect(missing.map(({ name }) => name).join()).toBe(gone);
});

test("connections by name, with their provider where the name doesn't tell", () => {
  // From the label of a connection to the name expected for it. Each name begins with "OpenAI", so
  // no row repeats the provider.
  const labels = { "": "OpenAI", Work: "OpenAI (Work)", "OpenAI home": "OpenAI home" };
  const list = Object.keys(labels).map((label) => connection("openai", { label }));
  expect(connectionRows(list, catalog).map(({ name, provider }) => [name, provider])).toEqual(
    Object.values(labels)
      .sort((a, b) => a.localeCompare(b))
      .map((name) => [name, undefined]),
  );
});
