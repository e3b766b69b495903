/** The settings files of the agent tools, by their paths in an agent's home. */

export const AGENT_IMPORT_CONFIG_FILES: readonly string[] = [
  "openclaw.json",
  ".env",
  "config.yaml",
  "auth.json",
  "cron/jobs.json",
  "skills/.bundled_manifest",
];

export const isAgentImportSecretFile = (name: string): boolean =>
  name === ".env" || name === "auth.json";
