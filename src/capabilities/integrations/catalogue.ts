/** What the catalogue shows for a search and a category. */
import type { ConnectionCatalogItem } from "@/contract/integrations/connections";
import {
  CONNECTION_CATALOG_PAGE_SIZE,
  catalogItemKey,
  filterConnectionCatalogItems,
} from "@/shared/apps/appCatalog";
import { buildFeaturedConnectorTiles } from "@/shared/apps/featuredApps";
import { browsablePlugins } from "@/shared/plugins/managedApps";
import type { MarketplaceEntry } from "@/shared/plugins/marketplaceEntry";
import {
  OTHER_PLUGINS,
  type PluginCategory,
  pluginCategories,
  pluginCategory,
} from "@/shared/plugins/pluginCategories";
import { filterPlugins, matchesWordPrefixes } from "@/shared/plugins/pluginSearch";

type App = ConnectionCatalogItem;

export const PLUGIN_PAGE_SIZE = 20;
const PLUGINS_IN_SECTION = 4;

export interface Wish {
  query: string;
  /** Empty for all. */
  category: string;
  appLimit: number;
  pluginLimit: number;
}

export const NO_WISH: Wish = {
  query: "",
  category: "",
  appLimit: CONNECTION_CATALOG_PAGE_SIZE,
  pluginLimit: PLUGIN_PAGE_SIZE,
};

export const isFiltering = ({ query, category }: Wish) => query.trim() !== "" || category !== "";

export interface Tile {
  app: App;
  title: string;
}

const tileOf = (app: App): Tile => ({ app, title: app.name });

/** Apps and plugins, matched with each other once for each answer of the server. */
export function indexCatalogue(catalog: readonly App[], entries: readonly MarketplaceEntry[]) {
  const { plugins, pluginForApp } = browsablePlugins(entries, catalog);
  const managed = catalog.flatMap((app) => {
    const plugin = pluginForApp.get(catalogItemKey(app));
    return plugin ? [{ app, plugin }] : [];
  });
  const categories = pluginCategories([...plugins, ...managed.map(({ plugin }) => plugin)]);
  const featured = buildFeaturedConnectorTiles(catalog).flatMap(({ item, label }) =>
    item ? [{ app: item, title: label }] : [],
  );
  return { catalog, featured, plugins, pluginForApp, managed, categories };
}
export type CatalogueIndex = ReturnType<typeof indexCatalogue>;

type CategoryLabel = (category: PluginCategory) => string;

export function searchCatalogue(index: CatalogueIndex, wish: Wish, labelOf: CategoryLabel) {
  const { query, category, appLimit, pluginLimit } = wish;
  const apps = category ? [] : filterConnectionCatalogItems(index.catalog, query);
  const featured = isFiltering(wish) ? [] : index.featured;
  const matches = isFiltering(wish) ? filterPlugins(index.plugins, query, category, labelOf) : [];
  const ofCategory = category ? appsOfCategory(index, query, category, labelOf) : [];
  return {
    tiles: [...featured, ...apps.slice(0, appLimit).map(tileOf)],
    hasMoreApps: apps.length > appLimit,
    categoryTiles: ofCategory.map(tileOf),
    plugins: matches.slice(0, pluginLimit),
    hasMorePlugins: matches.length > pluginLimit,
    sections: isFiltering(wish) ? [] : sectionsOf(index),
    isEmpty: apps.length + featured.length + matches.length + ofCategory.length === 0,
  };
}

/** Apps of the catalog that belong there by the plugin that adds skills to them. */
function appsOfCategory(
  { managed }: CatalogueIndex,
  query: string,
  category: string,
  labelOf: CategoryLabel,
): App[] {
  return managed
    .filter(
      ({ app, plugin }) =>
        (pluginCategory(plugin) ?? OTHER_PLUGINS) === category &&
        (matchesWordPrefixes(app.name, query) ||
          filterPlugins([plugin], query, category, labelOf).length > 0),
    )
    .map(({ app }) => app);
}

export interface PluginSection {
  category: PluginCategory | typeof OTHER_PLUGINS;
  plugins: MarketplaceEntry[];
  hasMore: boolean;
}

function sectionsOf({ plugins }: CatalogueIndex): PluginSection[] {
  return [...pluginCategories(plugins), OTHER_PLUGINS as typeof OTHER_PLUGINS].flatMap(
    (category) => {
      const own = plugins.filter(
        (plugin) => (pluginCategory(plugin) ?? OTHER_PLUGINS) === category,
      );
      if (own.length === 0) return [];
      const hasMore = own.length > PLUGINS_IN_SECTION;
      return [{ category, plugins: own.slice(0, PLUGINS_IN_SECTION), hasMore }];
    },
  );
}

type Card = { app: App; title: string } | { plugin: MarketplaceEntry };

export type CatalogueRow =
  | { kind: "cards"; cards: Card[] }
  | { kind: "heading"; category: PluginSection["category"]; hasMore: boolean }
  | { kind: "more"; wish: Partial<Wish> };

/** What was found, as the rows of a list. */
export function catalogueRows(
  found: ReturnType<typeof searchCatalogue>,
  { appLimit, pluginLimit }: Wish,
  columns: number,
): CatalogueRow[] {
  const inRows = (cards: readonly Card[]): CatalogueRow[] =>
    Array.from({ length: Math.ceil(cards.length / columns) }, (_, at) => ({
      kind: "cards",
      cards: cards.slice(at * columns, (at + 1) * columns),
    }));
  const pluginRows = (plugins: readonly MarketplaceEntry[]) =>
    inRows(plugins.map((plugin) => ({ plugin })));
  const more = (isMore: boolean, wish: Partial<Wish>): CatalogueRow[] =>
    isMore ? [{ kind: "more", wish }] : [];
  return [
    ...inRows(found.tiles),
    ...more(found.hasMoreApps, { appLimit: appLimit + CONNECTION_CATALOG_PAGE_SIZE }),
    ...inRows(found.categoryTiles),
    ...pluginRows(found.plugins),
    ...more(found.hasMorePlugins, { pluginLimit: pluginLimit + PLUGIN_PAGE_SIZE }),
    ...found.sections.flatMap(({ category, plugins, hasMore }): CatalogueRow[] => [
      { kind: "heading", category, hasMore },
      ...pluginRows(plugins),
    ]),
  ];
}
