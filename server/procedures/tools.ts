/** Tool servers and interfaces that people add themselves, and which bots may use them. */
import { ORPCError } from "@orpc/server";
import { visitToolServer } from "../tools/toolClient";
import { beginToolSignIn, SIGN_IN_PATH } from "../tools/toolSignIns";
import type { Account } from "../world/Account";
import { type Block, newId, now } from "../world/records";
import type { Space } from "../world/Space";
import { addServer, checkServer, isAvailableIn, toolsOf } from "../world/tools";
import { type Handlers, OK } from "./caller";

function serverOf(account: Account, id: string) {
  const server = toolsOf(account).servers.find(({ record }) => record.id === id);
  if (server) return server;
  throw new ORPCError("NOT_FOUND", { message: "Server not found" });
}

/** What opens a source. */
export function headersFor(auth: unknown, credential: string | undefined): Record<string, string> {
  const { type, name } = (auth ?? {}) as { type?: string; name?: string };
  if (!credential) return {};
  if (type === "header" && name) return { [name]: credential };
  return type === "bearer" ? { authorization: `Bearer ${credential}` } : {};
}

/** Knocks at what somebody adds, and says in one sentence why it can't be used. */
export async function checkSource(kind: string, source: string, headers: Record<string, string>) {
  const refuse = (message: string) => new ORPCError("BAD_REQUEST", { message });
  if (kind === "mcp") {
    const { status } = await visitToolServer(source, headers);
    if (status === "unauthorized") throw refuse("The server did not accept the credential.");
    if (status === "error") throw refuse("No MCP server answers at this address.");
    return;
  }
  const query = { method: "POST", body: JSON.stringify({ query: "{ __typename }" }) };
  const answer = await fetch(source, { headers, ...(kind === "graphql" && query) })
    .then((response) => response.json())
    .catch(() => undefined);
  if (kind === "api" && !answer?.openapi) throw refuse("No OpenAPI description at this address.");
  if (kind === "graphql" && !answer?.data) throw refuse("No GraphQL endpoint at this address.");
}

interface Asked {
  serverId: string;
  threadId: string | undefined;
}

/** Whoever reads the chat on another device sees there what came of it. */
function settleCards(
  space: Space,
  { serverId, threadId }: Asked,
  status: "connected" | "dismissed",
) {
  const thread = space.allThreads.find(({ id }) => id === threadId);
  const isAsking = (block: Block) => block.kind === "mcp_approval" && block.serverId === serverId;
  for (const { id } of thread?.messages.filter(({ blocks }) => blocks.some(isAsking)) ?? []) {
    thread?.update(id, (message) => ({
      ...message,
      blocks: message.blocks.map((block) =>
        isAsking(block) ? ({ ...block, status } as Block) : block,
      ),
    }));
  }
}

export const toolProcedures: Handlers = {
  "mcp/servers/list": (_, { account, space }) =>
    toolsOf(account)
      .servers.map(({ record }) => record)
      .filter((record) => isAvailableIn(space, record)),
  "mcp/servers/create": async (input, caller) => {
    if (input.transport === "stdio") throw new ORPCError("BAD_REQUEST");
    const { slug, name, endpoint } = input;
    if (toolsOf(caller.account).servers.some(({ record }) => record.slug === slug)) {
      throw new ORPCError("CONFLICT", { message: "An MCP server with that name already exists." });
    }
    return (await addServer(caller, { slug, name, endpoint })).record;
  },
  "mcp/servers/remove": ({ id }, { account }) => {
    const tools = toolsOf(account);
    tools.servers = tools.servers.filter(({ record }) => record.id !== id);
    return OK;
  },
  "mcp/oauth/begin": async ({ serverId, redirectUri }, { account, origin }) => {
    const server = serverOf(account, serverId);
    await checkServer(server);
    if (server.record.health.status === "ok") {
      const isSignedIn = server.record.oauthStatus === "connected";
      return { status: isSignedIn ? "already_connected" : "authorization_not_requested" };
    }
    const begun = await beginToolSignIn(server, redirectUri ?? origin + SIGN_IN_PATH).catch(() => {
      throw new ORPCError("BAD_REQUEST", { message: "The server offers no sign-in." });
    });
    return { status: "authorization_required", ...begun };
  },
  "mcp/assignments/list": ({ botId }, { account }) =>
    toolsOf(account).assignments.filter((assignment) => assignment.botId === botId),
  "mcp/assignments/approve": ({ botId, serverId, threadId }, { account, space }) => {
    settleCards(space, { serverId, threadId }, "connected");
    const { assignments } = toolsOf(account);
    const known = assignments.find((each) => each.botId === botId && each.serverId === serverId);
    if (known) return known;
    const times = { createdAt: now(), updatedAt: now() };
    const { id } = serverOf(account, serverId).record;
    const added = { id: newId(), botId, serverId: id, allowAllTools: true, allowedTools: [] };
    assignments.push({ ...added, ...times });
    return { ...added, ...times };
  },
  "mcp/assignments/dismiss": ({ serverId, threadId }, { space }) => {
    settleCards(space, { serverId, threadId }, "dismissed");
    return OK;
  },
  "integrationSetup/get": (_, { origin }) => ({
    canConfigure: false,
    needsSetup: false,
    webUrl: origin,
    providers: [],
  }),
};
