/** Limits, error codes and addresses of integrations that screens need. */

export const CONNECTION_LABEL_MAX_LENGTH = 80;

/** An app's sign-in is not set up on this server. */
export const CONNECTOR_AUTH_UNAVAILABLE = "CONNECTOR_AUTH_UNAVAILABLE";
/** A server's sign-in needs a client id that the user must enter. */
export const MCP_OAUTH_CLIENT_REQUIRED = "MCP_OAUTH_CLIENT_REQUIRED";

export const PLUGIN_SUBMISSIONS_PATH = "/api/v1/plugin-submissions";
export const SUBMIT_PLUGIN_URL = `${process.env.EXPO_PUBLIC_SITE_URL ?? "https://example.com"}/plugins/submit/`;
