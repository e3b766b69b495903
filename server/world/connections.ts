/** The accounts of outside apps that are connected in a space. */
import type { Connection, ConnectionCatalogItem } from "@/contract/integrations/connections";
import { isAccountOf } from "@/shared/apps/appCatalog";
import { APPS } from "../demo/appCatalog";
import { newId, now } from "./records";
import type { Space } from "./Space";

/**
 * Holds each space's connections in memory, under the space object itself, so a list lasts no
 * longer than its space. Additions push into that held array, and the catalogue works out its
 * connected flags from it on every call, so a new connection shows the next time somebody asks.
 */
const held = new WeakMap<Space, Connection[]>();

export function connectionsOf(space: Space): Connection[] {
  const connections = held.get(space) ?? [];
  // Without this, a push into a first, empty list would be lost.
  held.set(space, connections);
  return connections;
}

/** The catalogue as it stands in a space. */
export const appsIn = (space: Space): ConnectionCatalogItem[] =>
  APPS.map((app) => ({
    ...app,
    connected: connectionsOf(space).some(
      (each) => isAccountOf(app, each) && each.status === "connected",
    ),
  }));

export function addConnection(
  space: Space,
  app: Pick<Connection, "connectorId" | "provider" | "displayName" | "status">,
): Connection {
  const added = { ...app, id: newId(), capabilities: ["read", "write"], createdAt: now() };
  connectionsOf(space).push(added);
  return added;
}
