/** Where a plugin comes from, and what the screen of one plugin is told about it. */
import type { ConnectionCatalogItem } from "@/contract/integrations/connections";
import { parseWebUrl } from "../links/parseUrl";
import type { MarketplaceEntry } from "./marketplaceEntry";

const CODE_HOST = "github.com";

export interface PluginParams {
  /** What is previewed and installed. */
  source: string;
  /** What an installed plugin is known by. */
  installedSource: string;
  name: string;
  description?: string;
  logo?: string;
  /** Its favicon stands in for a missing logo. */
  site?: string;
  /** The app of the catalog to which the plugin adds skills. */
  managedConnectorId?: string;
  managedSlug?: string;
}

export function pluginSite({
  domains,
  homepage,
}: Pick<MarketplaceEntry, "domains" | "homepage">): string | null {
  const host = domains[0]?.replace(/^https?:\/\//, "").split("/", 1)[0];
  if (host) return `https://${host}`;
  const page = homepage ? parseWebUrl(homepage) : undefined;
  return !page || page.hostname.endsWith(CODE_HOST) ? null : page.origin;
}

export function pluginParams(entry: MarketplaceEntry): PluginParams {
  const { source, installedSource, displayName, description, logo } = entry;
  const site = pluginSite(entry);
  return {
    source,
    installedSource,
    name: displayName,
    ...(description && { description }),
    ...(logo && { logo }),
    ...(site && { site }),
  };
}

export const managedPluginParams = (
  entry: MarketplaceEntry,
  { name, logo, connectorId, slug }: ConnectionCatalogItem,
): PluginParams => ({
  ...pluginParams(entry),
  name,
  ...(logo && { logo }),
  managedConnectorId: connectorId,
  managedSlug: slug,
});

/** For the address of a repository as somebody typed it. */
export function gitImportParams(address: string): PluginParams {
  const source = address.trim().replace(/\/$/, "");
  const name = source.slice(source.lastIndexOf("/") + 1) || source;
  return { source, installedSource: source, name };
}

/** A source may name a folder after "#". */
export function sourceHref(source: string, ref?: string): string {
  const [repository = "", folder] = source.split("#", 2);
  return folder ? `${repository}/tree/${ref || "HEAD"}/${folder}` : repository;
}
