/** What a plugin can be made of. */

export const PLUGIN_PARTS = ["connector", "skills"] as const;
export const PLUGIN_FORMATS = ["agent-plugins", "cursor", "grok"] as const;
export const PLUGIN_TRANSPORTS = ["streamable_http", "sse"] as const;

/** What the source of a plugin holds and nobody can use here. */
export const PLUGIN_SKIPPED_KINDS = [
  "mcp_stdio",
  "mcp_invalid",
  "skill_invalid",
  "editor_only",
  "unsupported_transport",
  "unsupported_field",
] as const;

export const PLUGIN_DIGEST_PATTERN = /^sha256:[0-9a-f]{64}$/;
export const COMMIT_PATTERN = /^[0-9a-f]{40}$/;
