/**
 * Servers that offer tools to bots, played by this process: one for everybody, one for whoever knows
 * the token, one for people who have signed in at the other service.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import { outsideWorld } from "../outside/outsideWorld";

export const TOOLS_PATH = "/tools/";
export const TOOL_TOKEN = "open-sesame";

const METADATA = "/.well-known/oauth-protected-resource";

export const isToolPath = (path: string) =>
  path.startsWith(TOOLS_PATH) || path.startsWith(METADATA + TOOLS_PATH);

type Guard = (request: IncomingMessage) => boolean | Promise<boolean>;

const GUARDS: Record<string, Guard> = {
  "/tools/open/mcp": () => true,
  "/tools/token/mcp": ({ headers }) =>
    [headers.authorization, headers["x-api-key"]].some((sent) =>
      [TOOL_TOKEN, `Bearer ${TOOL_TOKEN}`].includes(String(sent)),
    ),
  "/tools/oauth/mcp": async ({ headers: { authorization = "" } }) => {
    if (!authorization) return false;
    const { inside } = await outsideWorld();
    return (await fetch(`${inside}/me`, { headers: { authorization } })).ok;
  },
};

export async function answerTools(
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const origin = `http://${request.headers.host}`;
  if (path.startsWith(METADATA)) {
    const { address } = await outsideWorld();
    const resource = origin + path.slice(METADATA.length);
    return answerJson(response, { resource, authorization_servers: [address] });
  }
  if (path === "/tools/openapi.json") return answerJson(response, OPEN_API);
  if (path === "/tools/graphql") return answerJson(response, { data: { __typename: "Query" } });
  const isWelcome = GUARDS[path];
  if (!isWelcome) return void response.writeHead(404).end();
  if (await isWelcome(request)) return offerTools(request, response);
  // Only who can be signed in to says where.
  const where = path.includes("oauth") ? ` resource_metadata="${origin}${METADATA}${path}"` : "";
  response.writeHead(401, { "www-authenticate": `Bearer${where}` }).end();
}

function answerJson(response: ServerResponse, body: unknown) {
  response.setHeader("content-type", "application/json");
  response.end(JSON.stringify(body));
}

const OPEN_API = {
  openapi: "3.1.0",
  info: { title: "Library", version: "1.0.0" },
  paths: { "/books": { get: { operationId: "list_books", responses: {} } } },
};

async function offerTools(request: IncomingMessage, response: ServerResponse) {
  const [{ McpServer }, { StreamableHTTPServerTransport }] = await Promise.all([
    import("@modelcontextprotocol/sdk/server/mcp.js"),
    import("@modelcontextprotocol/sdk/server/streamableHttp.js"),
  ]);
  const server = new McpServer({ name: "library", version: "1.0.0" });
  const books = { description: "Lists the books on a shelf." };
  server.registerTool("list_books", books, () => ({
    content: [{ type: "text", text: "Dune, Momo, The Dispossessed" }],
  }));
  const transport = new StreamableHTTPServerTransport({ sessionIdGenerator: undefined });
  response.once("close", () => void server.close());
  await server.connect(transport as never);
  await transport.handleRequest(request, response);
}
