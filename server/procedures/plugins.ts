/** The marketplace, and what is installed from it or from elsewhere. */
import { ORPCError } from "@orpc/server";
import type { CapabilityInstall } from "@/contract/integrations/marketplace";
import type { PluginPart } from "@/contract/integrations/pluginPreview";
import { installedPluginParts } from "@/shared/plugins/installedPlugins";
import type { MarketplaceEntry } from "@/shared/plugins/marketplaceEntry";
import { comparePlugins } from "@/shared/service/pluginOrder";
import { drawnLogo } from "../demo/appCatalog";
import { type Plugin, pluginFolders, readPlugin, sourceOf } from "../plugins/readPlugin";
import { skillRecord } from "../world/skills";
import { addInstall, addServer, isAvailableIn, toolsOf } from "../world/tools";
import { type Caller, type Handlers, OK } from "./caller";
import { checkSource, headersFor } from "./tools";

/** A plugin of the marketplace whose repository nobody can reach. */
const FAR_AWAY: MarketplaceEntry = {
  id: "far-away",
  name: "far-away",
  displayName: "Far away",
  category: null,
  logo: null,
  description: "Its repository can't be reached.",
  keywords: [],
  homepage: null,
  domains: [],
  registry: "local",
  source: sourceOf("far-away"),
  installedSource: sourceOf("far-away"),
  hasConnector: true,
  skillCount: 0,
};

async function listed(folder: string, at: number, origin: string): Promise<MarketplaceEntry[]> {
  const plugin = await readPlugin(sourceOf(folder), origin);
  if (!plugin) return [];
  const { manifest, preview } = plugin;
  const { description = "", keywords = [], category = null, domains = [] } = manifest;
  const source = sourceOf(folder);
  return [
    {
      id: folder,
      name: manifest.name,
      displayName: manifest.displayName,
      description,
      keywords,
      category,
      domains,
      homepage: null,
      registry: "local",
      logo: domains.length > 0 ? drawnLogo(at * 3 + 1) : null,
      source,
      installedSource: source,
      hasConnector: preview.mcpServers.length > 0,
      skillCount: preview.skills.length,
    },
  ];
}

async function found(source: string, origin: string): Promise<Plugin> {
  const plugin = await readPlugin(source, origin);
  if (plugin) return plugin;
  throw new ORPCError("BAD_REQUEST", { message: "No plugin can be read at this address." });
}

function installOf({ account }: Caller, id: string): CapabilityInstall {
  const install = toolsOf(account).installs.find((each) => each.id === id);
  if (install) return install;
  throw new ORPCError("NOT_FOUND", { message: "Plugin is not installed" });
}

/** Brings what a part consists of, or takes it away. */
async function setParts(caller: Caller, install: CapabilityInstall, parts: readonly PluginPart[]) {
  const { account, origin } = caller;
  const tools = toolsOf(account);
  const own = tools.servers.filter(({ record }) => record.installId === install.id);
  const { preview, skills } = await found(install.source, origin);
  if (!parts.includes("connector")) {
    tools.servers = tools.servers.filter((server) => !own.includes(server));
  } else if (own.length === 0) {
    for (const { name, endpoint } of preview.mcpServers) {
      const server = await addServer(caller, { name, endpoint, installId: install.id });
      server.record.availability = install.availability;
    }
  }
  for (const [id, skill] of account.skills) {
    if (skill.id.startsWith(`${install.id}:`)) account.skills.delete(id);
  }
  if (parts.includes("skills")) {
    skills.forEach(({ name, description, content }, at) => {
      const record = skillRecord({ name, description, body: content }, "plugin");
      const id = `${install.id}:${at}`;
      account.skills.set(id, { ...record, id, content, availability: install.availability });
    });
  }
  install.config = { ...preview, parts: [...parts] };
}

async function removeInstall(caller: Caller, install: CapabilityInstall) {
  if (install.kind === "plugin") await setParts(caller, install, []);
  const tools = toolsOf(caller.account);
  tools.installs = tools.installs.filter((each) => each !== install);
}

export const pluginProcedures: Handlers = {
  "marketplace/catalog": async (_, { origin }) => {
    const folders = await pluginFolders();
    const entries = await Promise.all(folders.map((folder, at) => listed(folder, at, origin)));
    const all = [...entries.flat(), FAR_AWAY].sort(comparePlugins);
    return { entries: all, unavailableRegistries: [], skippedEntries: 0 };
  },
  "capabilities/list": (_, { account, space }) =>
    toolsOf(account).installs.filter((install) => isAvailableIn(space, install)),
  "capabilities/pluginPreview": async ({ source }, { origin }) =>
    (await found(source, origin)).preview,
  "capabilities/install": async (input, caller) => {
    const { kind, name, source, config, credential, pluginDigest } = input;
    if (kind === "plugin") {
      const { preview } = await found(source, caller.origin);
      if (pluginDigest && pluginDigest !== preview.digest) {
        const message = "Plugin content changed; preview and confirm again";
        throw new ORPCError("CONFLICT", { message });
      }
      const install = addInstall(caller, { kind, name, source, config, digest: preview.digest });
      await setParts(caller, install, input.pluginParts ?? ["connector", "skills"]);
      return install;
    }
    await checkSource(kind, source, headersFor(config.auth, credential));
    return addInstall(caller, { kind, name, source, config, secretConfigured: !!credential });
  },
  "capabilities/pluginParts": async ({ id, parts }, caller) => {
    const install = installOf(caller, id);
    if (parts.length === 0) {
      await removeInstall(caller, install);
      return { install: null };
    }
    const before = installedPluginParts(install.config);
    if (before.join() !== parts.join()) await setParts(caller, install, parts);
    return { install };
  },
  "capabilities/remove": async ({ id }, caller) => {
    await removeInstall(caller, installOf(caller, id));
    return OK;
  },
  "availability/set": ({ kind, id, allSpaces, spaceIds }, caller) => {
    const availability = { allSpaces, spaceIds };
    const { account } = caller;
    if (kind === "install") installOf(caller, id).availability = availability;
    for (const { record } of toolsOf(account).servers) {
      if (record.id === id || record.installId === id) record.availability = availability;
    }
    for (const skill of account.skills.values()) {
      if (skill.id === id || skill.id.startsWith(`${id}:`)) skill.availability = availability;
    }
    return availability;
  },
};
