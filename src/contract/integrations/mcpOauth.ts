/**
 * The values of an OAuth sign-in, and how they get into the settings of a local server: wherever
 * these hold a placeholder such as `{{ oauth.access_token }}`.
 */

export const MCP_OAUTH_ENV_FIELDS = [
  "access_token",
  "refresh_token",
  "client_id",
  "client_secret",
  "expires_at",
  "scope",
  "token_type",
] as const;
export type McpOAuthField = (typeof MCP_OAUTH_ENV_FIELDS)[number];
export type McpOAuthValues = Partial<Record<McpOAuthField, string>>;

const isField = (name: string): name is McpOAuthField =>
  (MCP_OAUTH_ENV_FIELDS as readonly string[]).includes(name);

/** Blanks after the name are cut off later: a pattern that looks for them is slow in long texts. */
const PLACEHOLDER = /\{\{\s*oauth\.([^{}]*)\}\}/g;

/** Replaces each placeholder once: a value that looks like a placeholder itself stays as it is. */
const fill = (template: string, filled: (field: string) => string) =>
  template.replace(PLACEHOLDER, (_, field: string) => filled(field.trim()));

/** The fields that a text asks for, each once, apart from those that do not exist. */
export function mcpOAuthEnvReferences(text: string): {
  fields: McpOAuthField[];
  unknown: string[];
} {
  const named = new Set([...text.matchAll(PLACEHOLDER)].map(([, field = ""]) => field.trim()));
  return {
    fields: [...named].filter(isField),
    unknown: [...named].filter((field) => !isField(field)),
  };
}

/** `label` says in the error what could not be filled. */
export function resolveMcpOAuthTemplate(
  template: string,
  values: McpOAuthValues,
  label: string,
): string {
  return fill(template, (field) => {
    const value = isField(field) ? values[field] : undefined;
    if (value) return value;
    throw new Error(`MCP OAuth value oauth.${field} is not available for ${label}`);
  });
}

export function resolveMcpOAuthEnv(
  env: Record<string, string>,
  values: McpOAuthValues,
): Record<string, string> {
  return Object.fromEntries(
    Object.entries(env).map(([name, template]) => [
      name,
      resolveMcpOAuthTemplate(template, values, name),
    ]),
  );
}

function isJson(text: string): boolean {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}

const jsonEscaped = (value: string) => JSON.stringify(value).slice(1, -1);

/** Values are escaped where they end up inside JSON, so that no quotation mark can break it. */
export function resolveMcpOAuthFileTemplate(
  template: string,
  values: McpOAuthValues,
  label: string,
): string {
  if (!isJson(fill(template, () => "0"))) return resolveMcpOAuthTemplate(template, values, label);
  const escaped = Object.fromEntries(
    Object.entries(values).map(([field, value]) => [field, value && jsonEscaped(value)]),
  );
  return resolveMcpOAuthTemplate(template, escaped, label);
}

const FLOW_PARAMETERS = new Set([
  "response_type",
  "client_id",
  "redirect_uri",
  "scope",
  "state",
  "code_challenge",
  "code_challenge_method",
  "resource",
]);

/** What the user wants added to the sign-in's address. The flow's own parameters are refused. */
export function parseMcpOAuthAuthorizationParams(text: string): Record<string, string> {
  const pairs = [...new URLSearchParams(text.trim())];
  for (const [name] of pairs) {
    if (FLOW_PARAMETERS.has(name)) {
      throw new Error(`${name} is set by the OAuth flow and cannot be an extra parameter`);
    }
  }
  return Object.fromEntries(pairs);
}
