/** The providers to which a connection can be made, and those that have none yet. */
import { connectionDisplayName } from "@/contract/models/choices";
import { isOllamaCloudBaseUrl, OLLAMA_CLOUD_BASE_URL } from "@/contract/models/compatibleEndpoint";
import { canonicalPiProviderId, OPENAI_COMPATIBLE_PROVIDER_ID } from "@/contract/models/limits";
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import { popularModelProvidersFirst } from "./connections";
import type { ModelChoice } from "./modelChoices";

/**
 * The id alone doesn't identify a choice: Ollama Cloud shares that of the compatible provider, and
 * only the address tells them apart.
 */
export interface ProviderChoice {
  id: string;
  name: string;
  /** Proposed as the server's address. */
  baseUrl?: string;
}

/** What needs no connection of the user's own can't be given one. */
const canConnect = ({ managed, auth }: ModelCatalogEntry) => !managed || auth !== undefined;

export function providerChoices(catalog: readonly ModelCatalogEntry[]): ProviderChoice[] {
  const providers = new Map<string, ProviderChoice>();
  for (const entry of catalog.filter(canConnect)) {
    const { provider: id, providerName: name = id } = entry;
    // The first connectable entry of a provider settles its name, or its id where that entry has
    // no name.
    if (!providers.has(id)) providers.set(id, { id, name });
  }
  const id = OPENAI_COMPATIBLE_PROVIDER_ID;
  const cloud = { id, name: "Ollama Cloud", baseUrl: OLLAMA_CLOUD_BASE_URL };
  const ordered = popularModelProvidersFirst([...providers.values()], (provider) => provider.id);
  // The cloud is added after the sorting, so it stays last, and only where the compatible provider
  // itself can be connected.
  return providers.has(id) ? [...ordered, cloud] : ordered;
}

export function unconnectedProviders(
  choices: readonly ProviderChoice[],
  connections: readonly ModelCredential[],
): ProviderChoice[] {
  const connected = new Set(connections.map(({ provider }) => canonicalPiProviderId(provider)));
  const hasCloud = connections.some(
    ({ provider, baseUrl }) =>
      provider === OPENAI_COMPATIBLE_PROVIDER_ID && isOllamaCloudBaseUrl(baseUrl),
  );
  // A choice with an address goes once a cloud connection exists; the others go by provider. Both
  // sides use canonical ids, so a connection stored as "azure" takes out "azure-openai-responses".
  return choices.filter(({ id, baseUrl }) =>
    baseUrl ? !hasCloud : !connected.has(canonicalPiProviderId(id)),
  );
}

/**
 * The address is part of the key because two choices with one id would otherwise get the same key,
 * and the search by key would find just the first.
 */
const connectKey = ({ id, baseUrl = "" }: ProviderChoice) => `connect:${id}:${baseUrl}`;

/** The rows that lead to connecting a provider. */
export const connectChoices = (providers: readonly ProviderChoice[]): ModelChoice[] =>
  providers.map((provider) => ({
    key: connectKey(provider),
    label: provider.name,
    modelLabel: provider.name,
  }));

/**
 * The key is built again for each provider rather than taken apart. A row that leads to no
 * provider of this list gives undefined.
 */
export const providerOfChoice = (providers: readonly ProviderChoice[], { key }: ModelChoice) =>
  providers.find((provider) => connectKey(provider) === key);

export interface ConnectionRow {
  connection: ModelCredential;
  name: string;
  /** The provider, where the name doesn't tell it already. */
  provider?: string | undefined;
}

/** The user's connections by name. */
export function connectionRows(
  connections: readonly ModelCredential[],
  catalog: readonly ModelCatalogEntry[],
): ConnectionRow[] {
  // Names are kept by canonical id, so a connection finds its provider's name under either id. The
  // first entry wins.
  const names = new Map<string, string>();
  for (const { provider, providerName = provider } of catalog) {
    const id = canonicalPiProviderId(provider);
    if (!names.has(id)) names.set(id, providerName);
  }
  const rows = connections.map((connection) => {
    const { provider } = connection;
    const providerName = names.get(canonicalPiProviderId(provider)) ?? provider;
    const name = connectionDisplayName(connection, providerName);
    // With the provider "OpenAI", the name "OpenAI (Work)" needs no addition, while a name that
    // began otherwise would bring "OpenAI" along.
    return { connection, name, provider: name.startsWith(providerName) ? undefined : providerName };
  });
  // Sorting in place is harmless to the caller's list, as the rows are a new array.
  return rows.sort((a, b) => a.name.localeCompare(b.name));
}
