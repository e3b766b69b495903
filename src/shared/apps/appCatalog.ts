/** The apps that can be connected, and the accounts that the user has of each. */
import type { Connection, ConnectionCatalogItem } from "@/contract/integrations/connections";
import { matchFeaturedConnectorId } from "./featuredApps";

/** What names an app: the platform that reaches it, and its name there. */
export type AppName = Pick<ConnectionCatalogItem, "connectorId" | "slug">;

/** How many apps are listed at a time. */
export const CONNECTION_CATALOG_PAGE_SIZE = 60;
export const EMPTY_PLUGIN_CATALOG_MESSAGE = "No apps to connect yet.";

export const catalogItemKey = ({ connectorId, slug }: AppName) => `${connectorId}:${slug}`;

export const isAccountOf = (
  { connectorId, slug }: AppName,
  connection: Pick<Connection, "connectorId" | "provider">,
) => connection.connectorId === connectorId && connection.provider === slug;

export const catalogItemAccounts = (
  connections: readonly Connection[],
  item: AppName,
): Connection[] =>
  connections.filter(
    (connection) =>
      isAccountOf(item, connection) &&
      (connection.status === "connected" || connection.status === "pending"),
  );

export const isCatalogItemConnected = (
  connections: readonly Connection[],
  item: AppName & { connected: boolean },
): boolean =>
  item.connected ||
  catalogItemAccounts(connections, item).some(({ status }) => status === "connected");

/** The app's name, with a number from the second account on. */
export function nextCatalogAccountLabel(
  connections: readonly Connection[],
  item: AppName & { name: string },
): string {
  const accounts = catalogItemAccounts(connections, item);
  const taken = new Set(accounts.map(({ displayName }) => displayName));
  let number = accounts.filter(({ status }) => status === "connected").length + 1;
  let label = number === 1 ? item.name : `${item.name} ${number}`;
  while (taken.has(label)) {
    number += 1;
    label = `${item.name} ${number}`;
  }
  return label;
}

/** Without a query the featured apps are left out: they stand above the list. */
export function filterConnectionCatalogItems(
  catalog: readonly ConnectionCatalogItem[],
  query: string,
): ConnectionCatalogItem[] {
  const wanted = query.trim().toLowerCase();
  return catalog.filter(({ name, slug, connectorId }) =>
    wanted
      ? [name, slug, connectorId].some((text) => text.toLowerCase().includes(wanted))
      : !matchFeaturedConnectorId(slug) && !matchFeaturedConnectorId(name),
  );
}
