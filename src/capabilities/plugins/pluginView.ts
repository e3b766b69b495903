/** What the screen of one plugin shows, from what is installed and what its source holds. */
import type { CapabilityInstall } from "@/contract/integrations/marketplace";
import type { McpServer } from "@/contract/integrations/mcpServers";
import type { PluginPart, PluginPreview } from "@/contract/integrations/pluginPreview";
import type { t as translate } from "@/i18n/translate";
import { installedPluginParts, installedPreview } from "@/shared/plugins/installedPlugins";
import type { PluginParams } from "@/shared/plugins/pluginLinks";

interface Known {
  installs: readonly CapabilityInstall[];
  servers: readonly McpServer[];
  preview: PluginPreview | undefined;
}

export type PluginView = ReturnType<typeof pluginView>;

/**
 * Only installs of kind "plugin" count. The order of the installs decides between several matches,
 * not the order of the sources.
 */
export function findInstall(
  installs: readonly CapabilityInstall[],
  sources: readonly (string | undefined)[],
): CapabilityInstall | undefined {
  return installs.find(({ kind, source }) => kind === "plugin" && sources.includes(source));
}

/**
 * Pure: the same inputs give the same view, and installs, servers and preview may each still be
 * missing or empty.
 */
export function pluginView(params: PluginParams, skillsOnly: boolean, known: Known) {
  const { installs, servers, preview } = known;
  // The preview can name another source than the one the page was opened with, so both are tried.
  // Until it has loaded, only the first can match.
  const install = findInstall(installs, [params.installedSource, preview?.installedSource]);
  // Without an install there are no parts, and hence no servers below: the filter never compares
  // with an undefined install id.
  const parts = install ? installedPluginParts(install.config) : [];
  // What was recorded at installation goes before the preview, so an installed plugin is described
  // as it was installed.
  const info = (install && installedPreview(install.config)) ?? preview;
  // Takes both ids; one alone doesn't make a plugin managed.
  const isManaged = Boolean(params.managedConnectorId && params.managedSlug);
  // Unknown info compares undefined with 0 and gives false, so a plugin counts as a connector
  // until its servers are known to be none.
  const bringsOnlySkills = !isManaged && info?.mcpServers.length === 0;
  const isSkillsMode = skillsOnly || bringsOnlySkills;
  const mainPart: PluginPart = isSkillsMode ? "skills" : "connector";
  return {
    name: params.name || info?.name || "",
    install,
    parts,
    info,
    isManaged,
    isSkillsMode,
    mainPart,
    servers: parts.includes("connector")
      ? servers.filter(({ installId }) => installId === install?.id)
      : [],
    showsApps: !skillsOnly && (isManaged || (info?.mcpServers.length ?? 0) > 0),
  };
}

/**
 * Removes the part first, so it can't occur twice, and puts it last: adding "skills" to ["skills",
 * "connector"] gives ["connector", "skills"].
 */
export const withPart = (parts: readonly PluginPart[], part: PluginPart): PluginPart[] => [
  ...withoutPart(parts, part),
  part,
];

export const withoutPart = (parts: readonly PluginPart[], part: PluginPart): PluginPart[] =>
  parts.filter((each) => each !== part);

/** What the source holds and nobody can use here. */
export const notAdded = ({ skipped, builtinNames = [] }: PluginPreview, t: typeof translate) =>
  [
    ...skipped.filter(({ kind }) => kind !== "unsupported_field").map(({ name }) => name),
    ...builtinNames.map((name) => t("{name} (same name as a built-in skill)", { name })),
  ].join(", ");

/** Servers of one plugin often begin with its name. */
export const serverTitle = (server: string, plugin: string | undefined) =>
  plugin && server.startsWith(`${plugin}: `) ? server.slice(plugin.length + 2) : server;
