/** Narrows lists of models to what was typed, and puts them under the names of their providers. */
import { withConnectionName } from "@/contract/models/choices";
import { canonicalPiProviderId } from "@/contract/models/limits";
import type { ModelCatalogEntry } from "@/contract/models/records";
import { matchesSearchQuery } from "../search/searchText";
import type { ModelChoice } from "./modelChoices";

/**
 * The key is "ungrouped" for rows without a provider label, which have no heading, and otherwise
 * "provider:" with the heading.
 */
export interface ModelChoiceSection {
  key: string;
  heading?: string | undefined;
  data: ModelChoice[];
}

export function filterModelChoices(choices: readonly ModelChoice[], query: string): ModelChoice[] {
  // A blank query still gives a new array, so a caller can reorder the result without touching the
  // list it passed in.
  if (query.trim() === "") return [...choices];
  return choices.filter(({ label, modelId, provider, providerLabel }) =>
    matchesSearchQuery(query, label, modelId, provider, provider && providerLabel),
  );
}

export function filterModelCatalog(
  catalog: readonly ModelCatalogEntry[],
  query: string,
): ModelCatalogEntry[] {
  if (query.trim() === "") return [...catalog];
  return catalog.filter(({ label, id, provider, providerName }) =>
    matchesSearchQuery(query, label, id, providerName ?? provider),
  );
}

/** In the order of their first models. What belongs to no provider comes first. */
export function groupModelChoices(
  choices: readonly ModelChoice[],
  query: string,
): ModelChoiceSection[] {
  const ungrouped: ModelChoice[] = [];
  // A Map runs in the order of insertion, and that alone keeps the sections in the order of their
  // first rows.
  const sections = new Map<string, ModelChoice[]>();
  for (const choice of filterModelChoices(choices, query)) {
    const { title, modelLabel, label, providerLabel } = choice;
    const { vendor, model } = vendorAndModel(modelLabel);
    // A label "Acme: Nova" gives the title "Nova", as the heading names the vendor. A title that
    // is already set wins.
    const row = { ...choice, title: title ?? model ?? label };
    if (providerLabel === undefined) {
      ungrouped.push(row);
      continue;
    }
    // Rows are gathered by the text of the heading, not by the provider's id: two providers with
    // the same label share a section, and one provider gets a section for each vendor.
    const heading = vendor ? withConnectionName(vendor, providerLabel) : providerLabel;
    const rows = sections.get(heading);
    if (rows) rows.push(row);
    else sections.set(heading, [row]);
  }
  const grouped = [...sections].map(([heading, data]) => ({
    key: `provider:${heading}`,
    heading,
    data,
  }));
  return ungrouped.length > 0 ? [{ key: "ungrouped", data: ungrouped }, ...grouped] : grouped;
}

/** Providers that pass on the models of others write "Vendor: Model". */
function vendorAndModel(label: string | undefined): { vendor?: string; model?: string } {
  const at = label?.indexOf(":") ?? -1;
  // Only the first colon counts, and it needs text before it, a blank behind it and at least one
  // more character. "A: B" passes with length 4 and its colon at 1; "A: " and "a:b" stay whole.
  if (!label || at < 1 || label[at + 1] !== " " || label.length < at + 3) return { model: label };
  return { vendor: label.slice(0, at), model: label.slice(at + 2) };
}

/** Keeps the selected provider in view while a search hides it. */
export function selectedProviderOutsideSearchResults<Item extends { provider: string }>(
  results: readonly Item[],
  all: readonly Item[],
  provider: string,
): Item | undefined {
  // Only the argument is brought to its canonical id. The items are compared as they stand, so
  // they must carry that id already.
  const wanted = canonicalPiProviderId(provider);
  const isSelected = (item: Item) => item.provider === wanted;
  return results.some(isSelected) ? undefined : all.find(isSelected);
}
