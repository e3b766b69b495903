/**
 * Finds the id under which the catalogue lists a model that was typed, or stored long ago. Each
 * provider's models are indexed once, when the first of them doesn't match to the letter.
 */
import { groupByProvider } from "@/contract/models/choices";
import { canonicalPiProviderId } from "@/contract/models/limits";
import type { ModelCatalogEntry } from "@/contract/models/records";

type Entry = Pick<ModelCatalogEntry, "provider" | "id" | "label" | "placeholder">;

/** Older names of models that the catalogue offers under another id. */
const DEEPSEEK_ALIASES = new Map([
  ["deepseekv41flash", "deepseek-flash"],
  ["deepseekv4pro", "deepseek-v4-pro"],
]);

/** Case, blanks, dots and dashes don't count. A name without Latin letters or digits is empty. */
const comparable = (text: string) => text.toLowerCase().replace(/[^a-z0-9]+/g, "");

/** The ids of one provider by their comparable form; null where several share it. */
interface LooseIds {
  byId: Map<string, string | null>;
  byLabel: Map<string, string | null>;
}

export type ResolveModelId = (provider: string, typed: string) => string;

export function modelIdResolver(catalog: readonly Entry[]): ResolveModelId {
  const providers = groupByProvider(catalog.filter(({ placeholder }) => !placeholder));
  const exact = new Map<string, Set<string>>();
  const loose = new Map<string, LooseIds>();

  return (provider, typed) => {
    const id = typed.trim();
    const alias = provider === "deepseek" && DEEPSEEK_ALIASES.get(comparable(id));
    if (alias) return alias;
    const key = canonicalPiProviderId(provider);
    const entries = providers.get(key);
    if (id === "" || !entries) return id;

    const ids = exact.get(key) ?? new Set(entries.map((entry) => entry.id));
    exact.set(key, ids);
    if (ids.has(id)) return id;

    const wanted = comparable(id);
    if (wanted === "") return id;
    const known = loose.get(key) ?? looseIds(entries);
    loose.set(key, known);
    return known.byId.get(wanted) ?? known.byLabel.get(wanted) ?? id;
  };
}

function looseIds(entries: readonly Entry[]): LooseIds {
  const loose: LooseIds = { byId: new Map(), byLabel: new Map() };
  const add = (ids: Map<string, string | null>, form: string, id: string) =>
    ids.set(form, ids.has(form) ? null : id);
  for (const { id, label } of entries) {
    const [ownId, ownLabel] = [comparable(id), comparable(label)];
    add(loose.byId, ownId, id);
    // Whoever typed the id has been answered by it already.
    if (ownLabel !== ownId) add(loose.byLabel, ownLabel, id);
  }
  return loose;
}

export const resolveSelectableModelId = (
  catalog: readonly Entry[],
  provider: string,
  typed: string,
): string => modelIdResolver(catalog)(provider, typed);

export const modelOptionKey = (provider: string, modelId: string) =>
  `${canonicalPiProviderId(provider)}::${modelId}`;

export function parseModelOptionKey(key: string): { provider: string; modelId: string } | null {
  const at = key.indexOf("::");
  if (at < 1) return null;
  return { provider: canonicalPiProviderId(key.slice(0, at)), modelId: key.slice(at + 2) };
}

/** The wished model as far as the provider lists it, else the one it recommends, else its first. */
export function pickCatalogModelId(
  catalog: readonly ModelCatalogEntry[],
  provider: string,
  preferred = "",
): string {
  const wanted = canonicalPiProviderId(provider);
  const entries = catalog.filter((entry) => canonicalPiProviderId(entry.provider) === wanted);
  // Stored ids may begin with the name of a vendor.
  const withoutVendor = preferred.slice(preferred.lastIndexOf("/") + 1);
  const known = [preferred, withoutVendor].find(
    (id) => id !== "" && entries.some((entry) => entry.id === id),
  );
  return known ?? (entries.find(({ recommended }) => recommended) ?? entries[0])?.id ?? "";
}
