/** Finds plugins, apps and servers by the beginnings of words. */
import type { MarketplaceEntry } from "./marketplaceEntry";
import { OTHER_PLUGINS, type PluginCategory, pluginCategory } from "./pluginCategories";

const wordsOf = (text: string) =>
  text
    .toLowerCase()
    .split(/[^\p{L}\p{N}]+/u)
    .filter(Boolean);

/** "goo dri" finds "Google Drive", and so does "googled". Nothing to look for finds everything. */
export function matchesWordPrefixes(text: string, query: string): boolean {
  const wanted = wordsOf(query);
  if (wanted.length === 0) return true;
  const words = wordsOf(text);
  const whole = words.join("");
  return wanted.every(
    (start) => whole.startsWith(start) || words.some((word) => word.startsWith(start)),
  );
}

/** `extra` is what else a plugin is found by, such as its category in the user's language. */
export const matchesPluginQuery = (entry: MarketplaceEntry, query: string, extra = ""): boolean =>
  matchesWordPrefixes(
    [
      entry.name,
      entry.displayName,
      entry.description,
      entry.category ?? "",
      extra,
      ...entry.keywords,
      ...entry.domains,
    ].join(" "),
    query,
  );

/** Without a category, those of all; "other" names the plugins that have none. */
export const filterPlugins = (
  entries: readonly MarketplaceEntry[],
  query: string,
  wanted: string | undefined,
  categoryLabel: (category: PluginCategory) => string,
): MarketplaceEntry[] =>
  entries.filter((entry) => {
    const category = pluginCategory(entry);
    if (wanted && wanted !== (category ?? OTHER_PLUGINS)) return false;
    return matchesPluginQuery(entry, query, category ? categoryLabel(category) : "");
  });

/** Plugins that only bring skills stand with the skills. */
export const skillPacks = (entries: readonly MarketplaceEntry[], query: string) =>
  entries.filter((entry) => !entry.hasConnector && matchesPluginQuery(entry, query));
