/** The apps that a user can connect, as they were last seen, so that their screen opens at once. */
import type { Connection, ConnectionCatalogItem } from "@/contract/integrations/connections";
import { files } from "@/platform/files";
import { type Place, within } from "@/platform/place";
import { isFlag, isId, isText, listOf, oneOf, orNull, recordOf } from "@/shared/records/recordOf";
import type { IntegrationsScope } from "./integrationsScope";

export interface IntegrationsSnapshot {
  catalog: ConnectionCatalogItem[];
  connections: Connection[];
}

type Owner = Pick<IntegrationsScope, "apiBase" | "userId" | "spaceId">;

const folder: Place = { root: "cache", segments: ["integrations-v1"] };

const fileOf = ({ apiBase, userId, spaceId }: Owner): Place =>
  within(
    folder,
    encodeURIComponent(apiBase),
    `user-${encodeURIComponent(userId)}`,
    `${encodeURIComponent(spaceId)}.json`,
  );

const keyOf = ({ apiBase, userId, spaceId }: Owner) => JSON.stringify([apiBase, userId, spaceId]);

/** The catalogue is written by others. */
export const isCatalogItem = recordOf<ConnectionCatalogItem>({
  connectorId: isText,
  slug: isText,
  name: isText,
  logo: orNull(isText),
  connected: isFlag,
  noAuth: isFlag,
});
const isCatalog = listOf(isCatalogItem);

const isConnectionList = listOf(
  recordOf<Connection>({
    id: isId,
    connectorId: isText,
    provider: isText,
    displayName: isText,
    status: oneOf(["pending", "connected", "revoked", "error"]),
    capabilities: listOf(isText),
    createdAt: isText,
  }),
);

/** One damaged record voids the whole copy. */
export function readIntegrationsCache(scope: IntegrationsScope): IntegrationsSnapshot | null {
  try {
    const file = fileOf(scope);
    if (!files.exists(file)) return null;
    const { key, catalog, connections } = JSON.parse(files.readText(file));
    const isWhole = key === keyOf(scope) && isCatalog(catalog) && isConnectionList(connections);
    return isWhole ? { catalog, connections } : null;
  } catch {
    return null;
  }
}

export function writeIntegrationsCache(scope: IntegrationsScope, snapshot: IntegrationsSnapshot) {
  try {
    files.writeText(fileOf(scope), JSON.stringify({ key: keyOf(scope), ...snapshot }));
  } catch {}
}

export const clearIntegrationsCache = () => files.remove(folder);
