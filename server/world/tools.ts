/** What people have installed for their bots besides apps: plugins, tool servers, interfaces. */
import type { z } from "zod";
import type { SpaceAvailability } from "@/contract/base/records";
import type { CapabilityInstall } from "@/contract/integrations/marketplace";
import type { BotMcpServer, McpServer } from "@/contract/integrations/mcpServers";
import type { PluginPreviewMcpServerSchema } from "@/contract/integrations/pluginPreview";
import { deriveMcpSlug } from "@/shared/service/mcpSlug";
import { visitToolServer } from "../tools/toolClient";
import type { Account } from "./Account";
import type { Place } from "./ownSettings";
import { newId, now } from "./records";
import type { Space } from "./Space";

/** A tool server with the headers that open it. Those never leave the local server. */
export interface ToolServer {
  record: McpServer;
  endpoint: string;
  /**
   * Values stay here; the record lists only the header names.
   */
  headers: Record<string, string>;
}

interface Tools {
  installs: CapabilityInstall[];
  servers: ToolServer[];
  assignments: BotMcpServer[];
}

const held = new WeakMap<Account, Tools>();

export function toolsOf(account: Account): Tools {
  const tools = held.get(account) ?? { installs: [], servers: [], assignments: [] };
  // Stores the lists on first use, so that later pushes reach the same arrays.
  held.set(account, tools);
  return tools;
}

/**
 * A missing availability means everywhere. Otherwise allSpaces decides first, and the list of ids
 * counts only when it is false.
 */
export const isAvailableIn = (
  { id }: Space,
  { availability }: { availability?: SpaceAvailability | undefined },
) => !availability || availability.allSpaces || availability.spaceIds.includes(id);

export function addInstall(
  { account, space }: Place,
  install: Pick<CapabilityInstall, "kind" | "name" | "source" | "config"> &
    Partial<CapabilityInstall>,
): CapabilityInstall {
  // The caller's fields are spread last, so they win over these defaults, even the id. A key that
  // is present but undefined would also replace its default.
  const added: CapabilityInstall = {
    id: newId(),
    version: null,
    digest: null,
    secretConfigured: false,
    availability: { allSpaces: true, spaceIds: [space.id] },
    createdAt: now(),
    ...install,
  };
  toolsOf(account).installs.push(added);
  return added;
}

interface NewServer {
  name: string;
  endpoint: string;
  slug?: string;
  installId?: string;
  headers?: Record<string, string>;
}

export async function addServer({ account, space }: Place, added: NewServer): Promise<ToolServer> {
  // The slug's default uses name, which therefore has to be unpacked before it.
  const { name, endpoint, slug = deriveMcpSlug(name), installId = null, headers = {} } = added;
  // Starts with unknown health, which the check below replaces before anybody gets the record.
  // With no headers given, headerKeys is empty and hasSecret is false.
  const record: McpServer = {
    id: newId(),
    spaceId: space.id,
    installId,
    slug,
    name,
    description: "",
    transport: "streamable_http",
    endpoint,
    command: null,
    hasArgs: false,
    envKeys: [],
    fileKeys: [],
    headerKeys: Object.keys(headers),
    hasSecret: Object.keys(headers).length > 0,
    oauthStatus: "none",
    oauthClientId: null,
    health: { status: "unknown", message: null, toolCount: null, checkedAt: null },
    enabled: true,
    revision: 1,
    availability: { allSpaces: true, spaceIds: [space.id] },
    createdAt: now(),
    updatedAt: now(),
  };
  const server = { record, endpoint, headers };
  // Waits for the visit before storing. A server that answers badly is still kept, with its health
  // saying so, but if the visit throws, nothing is added.
  await checkServer(server);
  toolsOf(account).servers.push(server);
  return server;
}

/** Whoever adds a server learns at once whether it lets the bots in. */
export async function checkServer({ record, endpoint, headers }: ToolServer): Promise<void> {
  const visit = await visitToolServer(endpoint, headers);
  const isOk = visit.status === "ok";
  // Changes the record in place, so a stored server shows the result at once. A refusal for lack
  // of authorization counts as "unknown" rather than "error", and toolCount is null unless the
  // visit succeeded, so an old count never outlives a failed check.
  record.health = {
    status: isOk ? "ok" : visit.status === "unauthorized" ? "unknown" : "error",
    message: null,
    toolCount: isOk ? visit.toolCount : null,
    checkedAt: now(),
  };
}

export type PluginServer = z.infer<typeof PluginPreviewMcpServerSchema>;
