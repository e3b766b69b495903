/** The models that somebody can pick, as every list of models shows them. */
import { groupByProvider, withConnectionName } from "@/contract/models/choices";
import { canonicalPiProviderId } from "@/contract/models/limits";
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import { modelIdResolver, modelOptionKey, parseModelOptionKey } from "./modelIds";

export interface ModelChoice {
  /** Distinct within a list. The empty key is that of a default. */
  key: string;
  /** The whole name, with that of the provider or the connection in brackets. */
  label: string;
  provider?: string;
  modelId?: string;
  providerLabel?: string;
  modelLabel?: string;
  /** False for a model that can't read images. */
  images?: boolean | undefined;
  title?: string;
  detail?: string | undefined;
}

/** With more entries than this, a list of models opens as a screen that can be searched. */
export const MODEL_SEARCH_THRESHOLD = 10;

/** What the connections offer, and what the service brings itself. */
export function connectedModelChoices(
  connections: readonly ModelCredential[],
  catalog: readonly ModelCatalogEntry[],
): ModelChoice[] {
  const listed = catalog.filter(({ placeholder }) => !placeholder);
  const resolve = modelIdResolver(listed);
  const providers = groupByProvider(listed);
  const entriesOf = (provider: string) => providers.get(canonicalPiProviderId(provider)) ?? [];
  const catalogs = new Map<string, ModelChoice[]>();
  const catalogOf = (provider: string) => {
    const wanted = canonicalPiProviderId(provider);
    const choices = catalogs.get(wanted) ?? catalogChoices(entriesOf(provider), resolve);
    catalogs.set(wanted, choices);
    return choices;
  };

  const ofConnections = connections.flatMap((connection): ModelChoice[] => {
    const { provider } = connection;
    const modelId = connection.modelId ?? "";
    const enabled = (connection.enabledModelIds ?? []).map((id) => id.trim()).filter(Boolean);
    if (enabled.length > 0) {
      const entries = entriesOf(provider);
      return enabled.map((id) => {
        const images = entries.find((entry) => entry.id === id)?.images;
        return { ...ownChoice(connection, id), images };
      });
    }
    const choices = catalogOf(provider);
    const stored = modelId.trim() && resolve(provider, modelId);
    const isListed = stored === "" || choices.some((choice) => choice.modelId === stored);
    return isListed ? choices : [ownChoice(connection, stored)];
  });
  const managed = listed.filter((entry) => entry.managed);
  return distinct([...ofConnections, ...catalogChoices(managed, modelIdResolver(managed))]);
}

function catalogChoices(
  entries: readonly ModelCatalogEntry[],
  resolve: ReturnType<typeof modelIdResolver>,
): ModelChoice[] {
  return entries.map(({ provider, providerName, id, label, images }) => {
    const providerLabel = providerName ?? provider;
    const modelId = resolve(provider, id);
    return {
      key: modelOptionKey(provider, modelId),
      label: withConnectionName(label, providerLabel),
      provider,
      modelId,
      providerLabel,
      modelLabel: label,
      images,
    };
  });
}

/** A model that only its connection knows. */
const ownChoice = ({ provider, label }: ModelCredential, id: string): ModelChoice => ({
  key: modelOptionKey(provider, id),
  label: withConnectionName(id, label),
  provider,
  modelId: id,
  providerLabel: label,
  modelLabel: id,
});

function distinct(choices: readonly ModelChoice[]): ModelChoice[] {
  const seen = new Set<string>();
  return choices.filter(({ key }) => !seen.has(key) && seen.add(key));
}

interface DefaultChoice {
  label: string;
  images?: boolean | undefined;
}

/** A chat's models: the default first, and its own one even when nothing offers it any more. */
export function chatModelChoices(
  choices: readonly ModelChoice[],
  current: string,
  { label, images }: DefaultChoice,
): ModelChoice[] {
  const isKnown = current === "" || choices.some(({ key }) => key === current);
  const parsed = parseModelOptionKey(current);
  const own = { key: current, label: parsed?.modelId ?? current, ...parsed };
  return [{ key: "", label, images }, ...(isKnown ? [] : [own]), ...choices];
}
