/** What people are told about the tool servers that they have added. */

import { MCP_OAUTH_CLIENT_REQUIRED } from "@/contract/integrations/integrationValues";
import type { CapabilityInstall } from "@/contract/integrations/marketplace";
import type { McpServer } from "@/contract/integrations/mcpServers";
import { hasPluginConnector, mcpServerReady } from "@/shared/plugins/installedPlugins";
import type { MarketplaceEntry } from "@/shared/plugins/marketplaceEntry";
import { installedPluginParams, type PluginParams } from "@/shared/plugins/pluginLinks";
import { matchesWordPrefixes } from "@/shared/plugins/pluginSearch";
import type { Wish } from "./catalogue";

export function serverStatus(server: McpServer): string {
  const { enabled, health, oauthClientId, oauthStatus, hasSecret } = server;
  if (!enabled) return "Disabled";
  if (health.code === MCP_OAUTH_CLIENT_REQUIRED && !oauthClientId) {
    return "Needs an OAuth client ID";
  }
  if (oauthStatus === "reconnect") return "OAuth expired";
  if (oauthStatus === "connected") return "OAuth connected";
  return hasSecret ? "Credential saved" : "No auth";
}

/** Also long after it was added: whoever left the browser too early must find the way back. */
export const wantsSignIn = (server: McpServer) =>
  server.enabled &&
  (server.oauthStatus === "reconnect" ||
    (server.oauthStatus === "none" && !server.hasSecret && !mcpServerReady(server)));

/** The servers that the user added; the others belong to their plugin. */
export const savedServers = (servers: readonly McpServer[]) =>
  servers.filter(({ installId }) => !installId);

/** The servers that a search finds. Categories have none. */
export const matchingServers = (servers: readonly McpServer[], { query, category }: Wish) =>
  query.trim() && !category
    ? servers.filter(({ name, description }) =>
        matchesWordPrefixes(`${name} ${description}`, query),
      )
    : [];

const SOURCE_KINDS: Partial<Record<CapabilityInstall["kind"], string>> = {
  api: "OpenAPI",
  graphql: "GraphQL",
  mcp: "MCP",
};

export interface ToolSource {
  id: string;
  name: string;
  kind: string;
}

export const toolSources = (installs: readonly CapabilityInstall[]): ToolSource[] =>
  installs.flatMap(({ id, name, kind }) => {
    const shown = SOURCE_KINDS[kind];
    return shown ? [{ id, name, kind: shown }] : [];
  });

export interface ConnectorPlugin {
  id: string;
  params: PluginParams;
  servers: number;
  /** Whether all its servers work. */
  ready: boolean;
}

/** The installed plugins that bring tool servers, shown as the marketplace shows them. */
export function connectorPlugins(
  installs: readonly CapabilityInstall[],
  servers: readonly McpServer[],
  entries: readonly MarketplaceEntry[],
): ConnectorPlugin[] {
  return installs
    .filter((install) => install.kind === "plugin" && hasPluginConnector(install))
    .map((install) => {
      const own = servers.filter(({ installId }) => installId === install.id);
      return {
        id: install.id,
        params: installedPluginParams(install, entries),
        servers: own.length,
        ready: own.every(mcpServerReady),
      };
    });
}
