/** Servers that give bots tools through the Model Context Protocol, remote or local. */
import { z } from "zod";
import { Id, SpaceAvailabilitySchema } from "../base/records";
import { text } from "../base/text";
import { MCP_OAUTH_CLIENT_REQUIRED } from "./integrationValues";
import { parseMcpOAuthAuthorizationParams } from "./mcpOauth";

export const McpTransportSchema = z.enum(["streamable_http", "sse", "stdio"]);

function isRemoteEndpoint(value: string): boolean {
  if (!URL.canParse(value)) return false;
  const { protocol, username, password, href } = new URL(value);
  // `hash` does not tell an empty fragment from none; the whole address does.
  return /^https?:$/.test(protocol) && !username && !password && !href.includes("#");
}

export const McpRemoteEndpointSchema = text({ max: 2048 }).refine(isRemoteEndpoint, {
  error: "MCP remote endpoint must be an HTTP(S) URL without credentials or a fragment",
});

/**
 * Builds the two arguments of `refine`, to be spread into the call; `as const` keeps them a tuple,
 * which the spread needs. The limit is inclusive: with 32, a map of 32 keys passes and one of 33
 * fails.
 */
const atMost = (limit: number, things: string) =>
  [
    (map: object) => Object.keys(map).length <= limit,
    { error: `At most ${limit} ${things} are allowed` },
  ] as const;

/**
 * The characters that HTTP allows in a header name. A colon, a space or an empty name fails, and
 * the record then reports an invalid key.
 */
const HeaderName = z.string().regex(/^[A-Za-z0-9!#$%&'*+\-.^_|~`]+$/);
/**
 * Upper case only, and no digit in front: "API_KEY" passes, "Path" and "1KEY" do not. Environment
 * variables and credential files share this rule.
 */
const VariableName = z.string().regex(/^[A-Z_][A-Z0-9_]*$/);

/**
 * Keys are compared as written, so "Accept" and "accept" count as two headers towards the limit.
 */
export const McpHeadersSchema = z
  .record(HeaderName, text({ max: 4096 }))
  .refine(...atMost(32, "headers"));

/** Credential files of a local server, by name. */
export const McpStdioFilesSchema = z
  .record(VariableName, text({ max: 65_536 }))
  .refine(...atMost(8, "credential files"));

const EnvironmentSchema = z
  .record(VariableName, text({ max: 4096 }))
  .refine(...atMost(32, "environment variables"));

/**
 * Uses the parser only as a check: its result is thrown away, and whatever it throws counts as a
 * refusal. The configuration keeps the parameters as a string.
 */
function leavesFlowAlone(params: string): boolean {
  try {
    parseMcpOAuthAuthorizationParams(params);
    return true;
  } catch {
    return false;
  }
}

/**
 * Has no `authorizationServer`; one that is sent for a remote server is stripped, not refused.
 */
const RemoteOAuthClient = z.object({
  clientId: text({ trim: true, min: 1, max: 512 }),
  clientSecret: text({ min: 1, max: 4096 }).optional(),
  scope: text({ trim: true, max: 2000 }).optional(),
  authorizationParams: text({ trim: true, max: 1000 })
    .refine(leavesFlowAlone, {
      error: "Extra authorization parameters cannot set the OAuth flow's own parameters",
    })
    .optional(),
});

/**
 * Makes the authorization server mandatory, since a stdio configuration has no endpoint that could
 * lead to it. It must meet the same rules as a remote endpoint.
 */
const LocalOAuthClient = RemoteOAuthClient.extend({ authorizationServer: McpRemoteEndpointSchema });

/**
 * Spread into both variants below, so a change here reaches remote and local servers alike. The
 * slug needs no minimum length, because its pattern already demands a first letter or digit.
 */
const common = {
  slug: text({ max: 64 }).regex(/^[a-z0-9][a-z0-9_-]*$/),
  name: text({ trim: true, min: 1, max: 120 }),
  description: text({ max: 2000 }).default(""),
  enabled: z.boolean().default(true),
  /** Removes the stored credential. */
  clearCredential: z.boolean().optional(),
  secret: text({ max: 16_384 }).optional(),
};

/**
 * `transport` picks the variant, and keys of the other one are stripped: an `endpoint` sent with
 * "stdio" disappears. Headers, arguments and variables are filled in when absent, but `files`
 * stays undefined, so leaving it out can be told from sending an empty map.
 */
export const McpServerConfigInput = z.discriminatedUnion("transport", [
  z.object({
    transport: McpTransportSchema.extract(["streamable_http", "sse"]),
    ...common,
    endpoint: McpRemoteEndpointSchema,
    headers: McpHeadersSchema.default({}),
    oauthClient: RemoteOAuthClient.nullish(),
  }),
  z.object({
    transport: McpTransportSchema.extract(["stdio"]),
    ...common,
    command: text({ min: 1, max: 512 }),
    args: z
      .array(text({ max: 2048 }))
      .max(64)
      .default([]),
    env: EnvironmentSchema.default({}),
    files: McpStdioFilesSchema.optional(),
    oauthClient: LocalOAuthClient.nullish(),
  }),
]);

/**
 * `message`, `toolCount` and `checkedAt` may be null but must be present, while `code` may also be
 * missing.
 */
export const McpServerHealthSchema = z.object({
  status: z.enum(["unknown", "installing", "ok", "error"]),
  message: z.string().nullable(),
  code: z.literal(MCP_OAUTH_CLIENT_REQUIRED).nullish(),
  toolCount: z.int().min(0).nullable(),
  checkedAt: z.string().nullable(),
});

/** Secrets never leave the service: only the names of what holds them do. */
export const McpServerSchema = z.object({
  id: Id,
  spaceId: Id,
  /** The plugin that brought the server; nothing for one that the user registered. */
  installId: Id.nullish(),
  slug: z.string(),
  name: z.string(),
  description: z.string(),
  transport: McpTransportSchema,
  endpoint: z.url().nullable(),
  command: z.string().nullable(),
  hasArgs: z.boolean(),
  envKeys: z.array(z.string()),
  fileKeys: z.array(z.string()),
  headerKeys: z.array(z.string()),
  hasSecret: z.boolean(),
  /** "reconnect": the sign-in has expired. */
  oauthStatus: z.enum(["none", "connected", "reconnect"]),
  oauthClientId: z.string().nullable(),
  health: McpServerHealthSchema,
  enabled: z.boolean(),
  revision: z.int().min(1),
  availability: SpaceAvailabilitySchema.optional(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type McpServer = z.infer<typeof McpServerSchema>;

export const McpToolNameSchema = text({ min: 1, max: 200 });

/**
 * `allowedTools` is required even when all tools are allowed; an empty list will do then.
 */
export const BotMcpServerSchema = z.object({
  id: Id,
  botId: Id,
  serverId: Id,
  allowAllTools: z.boolean(),
  /** Counts only while not all tools are allowed. */
  allowedTools: z.array(McpToolNameSchema),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type BotMcpServer = z.infer<typeof BotMcpServerSchema>;
