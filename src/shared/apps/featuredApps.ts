/** The apps that most people look for first, recognised under whatever name a platform gives them. */
import type { ConnectionCatalogItem } from "@/contract/integrations/connections";
import { plainName } from "./plainName";

/**
 * The order of the keys is the order of the tiles. Aliases may hold spaces, dots and capitals,
 * since they are stored in their plain form: "notion.so" as "notionso".
 */
const FEATURED = {
  gmail: { label: "Gmail", aliases: ["gmail", "google mail"] },
  "google-calendar": { label: "Google Calendar", aliases: ["google calendar", "gcal"] },
  "google-drive": { label: "Google Drive", aliases: ["google drive", "gdrive"] },
  slack: { label: "Slack", aliases: ["slack", "slackbot"] },
  notion: { label: "Notion", aliases: ["notion", "notion.so"] },
} as const;

export type FeaturedConnectorId = keyof typeof FEATURED;

export const FEATURED_CONNECTOR_IDS = Object.keys(FEATURED) as FeaturedConnectorId[];
export const FEATURED_CONNECTOR_LABELS = Object.fromEntries(
  FEATURED_CONNECTOR_IDS.map((id) => [id, FEATURED[id].label]),
) as Record<FeaturedConnectorId, string>;

/**
 * Plain forms must differ between apps; of two equal keys, a Map keeps the later one.
 */
const IDS = new Map(
  FEATURED_CONNECTOR_IDS.flatMap((id) =>
    FEATURED[id].aliases.map((alias) => [plainName(alias), id] as const),
  ),
);

/**
 * The whole name has to match an alias: "Gmail" is found, "gmail inbox" is not.
 */
export const matchFeaturedConnectorId = (text: string): FeaturedConnectorId | null =>
  IDS.get(plainName(text)) ?? null;

/** Whether two names mean the same app. */
export function featuredConnectorProvidersMatch(one: string, other: string): boolean {
  // Equal names match even when the app isn't featured.
  if (one === other) return true;
  const id = matchFeaturedConnectorId(one);
  // Without the null check, any two apps that aren't featured would count as the same.
  return id !== null && id === matchFeaturedConnectorId(other);
}

/**
 * The name counts only when the slug is no featured app, so the slug gmail stays Gmail whatever
 * its name. Of several fitting items, the first in the catalog wins.
 */
export const resolveFeaturedCatalogItem = (
  id: FeaturedConnectorId,
  catalog: readonly ConnectionCatalogItem[],
): ConnectionCatalogItem | undefined =>
  catalog.find(
    ({ slug, name }) => (matchFeaturedConnectorId(slug) ?? matchFeaturedConnectorId(name)) === id,
  );

export interface FeaturedTile {
  id: FeaturedConnectorId;
  label: string;
  item: ConnectionCatalogItem | undefined;
  /** The catalog is there, but this app is not in it. */
  missing: boolean;
}

export const buildFeaturedConnectorTiles = (
  catalog: readonly ConnectionCatalogItem[],
): FeaturedTile[] =>
  FEATURED_CONNECTOR_IDS.map((id) => {
    const item = resolveFeaturedCatalogItem(id, catalog);
    const missing = catalog.length > 0 && !item;
    return { id, label: FEATURED_CONNECTOR_LABELS[id], item, missing };
  });
