/** Where a plugin comes from, and what the screen of one plugin is told about it. */
import type { ConnectionCatalogItem } from "@/contract/integrations/connections";
import type { CapabilityInstall } from "@/contract/integrations/marketplace";
import { parseWebUrl } from "../links/parseUrl";
import type { MarketplaceEntry } from "./marketplaceEntry";

const CODE_HOST = "github.com";

export interface PluginParams {
  /** The address from which the plugin is previewed and installed. */
  source: string;
  /** What an installed plugin is known by. */
  installedSource: string;
  name: string;
  description?: string;
  logo?: string;
  /** The plugin's web site, whose favicon stands in for a missing logo. */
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

/** An installed plugin is shown as its registry shows it, if that still has it. */
export function installedPluginParams(
  { source, name }: Pick<CapabilityInstall, "source" | "name">,
  entries: readonly MarketplaceEntry[],
): PluginParams {
  const entry = entries.find(({ installedSource }) => installedSource === source);
  return entry ? pluginParams(entry) : { source, installedSource: source, name };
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
  const typed = address.trim().replace(/\/$/, "");
  const [host = ""] = typed.split("/", 1);
  // Browsers show addresses without their beginning.
  const source = /^[\w-]+\.[\w.-]+$/.test(host) ? `https://${typed}` : typed;
  const name = source.slice(source.lastIndexOf("/") + 1) || source;
  return { source, installedSource: source, name };
}

/** A source may name a folder after "#". */
export function sourceHref(source: string, ref?: string): string {
  const [repository = "", folder] = source.split("#", 2);
  return folder ? `${repository}/tree/${ref || "HEAD"}/${folder}` : repository;
}
