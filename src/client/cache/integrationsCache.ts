/** The apps that a user can connect, as they were last seen, so that their screen opens at once. */
import {
  type Connection,
  type ConnectionCatalogItem,
  ConnectionCatalogItemSchema,
  ConnectionSchema,
} from "@/contract/integrations/connections";
import { files } from "@/platform/files";
import type { Place } from "@/platform/place";
import type { IntegrationsScope } from "./integrationsScope";

export interface IntegrationsSnapshot {
  catalog: ConnectionCatalogItem[];
  connections: Connection[];
}

type Owner = Pick<IntegrationsScope, "apiBase" | "userId" | "spaceId">;

const fileOf = ({ apiBase, userId, spaceId }: Owner): Place => ({
  root: "cache",
  segments: [
    "integrations-v1",
    encodeURIComponent(apiBase),
    `user-${encodeURIComponent(userId)}`,
    `${encodeURIComponent(spaceId)}.json`,
  ],
});

const keyOf = ({ apiBase, userId, spaceId }: Owner) => JSON.stringify([apiBase, userId, spaceId]);

/** One damaged record voids the whole copy. */
export function readIntegrationsCache(scope: IntegrationsScope): IntegrationsSnapshot | null {
  try {
    const file = fileOf(scope);
    if (!files.exists(file)) return null;
    const { key, catalog, connections } = JSON.parse(files.readText(file));
    if (key !== keyOf(scope)) return null;
    return {
      catalog: ConnectionCatalogItemSchema.array().parse(catalog),
      connections: ConnectionSchema.array().parse(connections),
    };
  } catch {
    return null;
  }
}

export function writeIntegrationsCache(scope: IntegrationsScope, snapshot: IntegrationsSnapshot) {
  try {
    files.writeText(fileOf(scope), JSON.stringify({ key: keyOf(scope), ...snapshot }));
  } catch {}
}
