/** Plugins that add skills to an app of the catalog. They are shown as that app. */
import type { ConnectionCatalogItem } from "@/contract/integrations/connections";
import { catalogItemKey } from "../apps/appCatalog";
import { plainName } from "../apps/plainName";
import type { MarketplaceEntry } from "./marketplaceEntry";

type Catalog = readonly ConnectionCatalogItem[];

/** Where in the catalog the first app of a name stands. Made once for each catalog. */
const places = new WeakMap<Catalog, Map<string, number>>();

function placesIn(catalog: Catalog): Map<string, number> {
  const known = places.get(catalog);
  if (known) return known;
  const made = new Map<string, number>();
  catalog.forEach(({ name, slug }, at) => {
    for (const plain of [plainName(name), plainName(slug)]) {
      // Names in other scripts compare as empty, and would all be the same.
      if (plain && !made.has(plain)) made.set(plain, at);
    }
  });
  places.set(catalog, made);
  return made;
}

export function managedAppFor(
  { name, displayName }: Pick<MarketplaceEntry, "name" | "displayName">,
  catalog: Catalog,
): ConnectionCatalogItem | undefined {
  const known = placesIn(catalog);
  const found = [displayName, name].map((each) => known.get(plainName(each)) ?? catalog.length);
  return catalog[Math.min(...found)];
}

interface Browsable {
  /** Those with a connector of their own, in the order in which they came. */
  plugins: MarketplaceEntry[];
  /** By the key of the app whose skills they bring. */
  pluginForApp: Map<string, MarketplaceEntry>;
}

export function browsablePlugins(
  entries: readonly MarketplaceEntry[],
  catalog: Catalog,
): Browsable {
  const plugins: MarketplaceEntry[] = [];
  const pluginForApp = new Map<string, MarketplaceEntry>();
  for (const entry of entries) {
    const app = managedAppFor(entry, catalog);
    if (!app) {
      if (entry.hasConnector) plugins.push(entry);
      continue;
    }
    const key = catalogItemKey(app);
    if (entry.skillCount > 0 && !pluginForApp.has(key)) pluginForApp.set(key, entry);
  }
  return { plugins, pluginForApp };
}
