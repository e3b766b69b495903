/** Which connection serves a model, and in which order providers are offered. */
import { selectCompatibleModelCredential } from "@/contract/models/compatibleEndpoint";
import { DEFAULT_MODEL_MAX_TOKENS, OPENAI_COMPATIBLE_PROVIDER_ID } from "@/contract/models/limits";
import type { ModelCredential } from "@/contract/models/records";

export const POPULAR_MODEL_PROVIDER_IDS = [
  "openai-codex",
  "anthropic",
  "openai",
  "openrouter",
  "google",
];

export function popularModelProvidersFirst<Item>(
  items: readonly Item[],
  providerOf: (item: Item) => string,
): Item[] {
  const rank = (item: Item) => {
    const at = POPULAR_MODEL_PROVIDER_IDS.indexOf(providerOf(item));
    return at < 0 ? POPULAR_MODEL_PROVIDER_IDS.length : at;
  };
  return [...items].sort((a, b) => rank(a) - rank(b));
}

export function credentialForModel(
  connections: readonly ModelCredential[],
  provider: string | undefined,
  modelId: string | undefined,
): ModelCredential | undefined {
  if (!provider || !modelId) return undefined;
  const same = connections.filter((connection) => connection.provider === provider);
  const ranked = [...same].sort(byPreference);
  const storing = ranked.find((connection) => connection.modelId === modelId);
  if (provider !== OPENAI_COMPATIBLE_PROVIDER_ID) {
    return storing ?? same.find(({ enabledModelIds }) => enabledModelIds?.includes(modelId));
  }
  const isPreferred = ({ isDefault, preferenceRank, modelId }: ModelCredential) =>
    isDefault || preferenceRank !== undefined || Boolean(modelId);
  const preferred = storing ?? ranked.find(isPreferred) ?? same[0];
  if (!preferred) return undefined;
  const candidate = (connection: ModelCredential) => ({
    connection,
    defaultModel: connection.modelId,
    enabledModelIds: connection.enabledModelIds,
  });
  const chosen = selectCompatibleModelCredential(
    candidate(preferred),
    same.map(candidate),
    modelId,
  );
  return chosen?.connection;
}

/** Defaults first, then by rank; those without a rank keep their order at the end. */
function byPreference(a: ModelCredential, b: ModelCredential): number {
  if (a.isDefault !== b.isDefault) return a.isDefault ? -1 : 1;
  const [rankA, rankB] = [a.preferenceRank ?? Infinity, b.preferenceRank ?? Infinity];
  return rankA === rankB ? 0 : rankA - rankB;
}

/** The limit as its field shows it. Only a server of one's own has to have one. */
export function connectionMaxTokensField(provider: string, maxTokens: number | undefined): string {
  const usual = provider === OPENAI_COMPATIBLE_PROVIDER_ID ? DEFAULT_MODEL_MAX_TOKENS : "";
  return String(maxTokens ?? usual);
}
