/**
 * Reduces the settings files of another agent to what an import may store and show. Keys of model
 * providers come along only when the user asks for them.
 */
import { isAgentImportSecretFile } from "./configNames";
import {
  type ConfigTree,
  isTree,
  listOf,
  mapMembers,
  readAgentImportConfig,
  textMembers,
  treeOf,
} from "./configTree";
import { readDotEnv } from "./dotEnv";
import { hermesConfigHasSecrets, projectHermesConfig } from "./hermesConfig";
import { openClawConfigHasSecrets, projectOpenClawConfig } from "./openClawConfig";
import { isKnownProvider, providerKeyVars } from "./providers";

interface ConfigFormat {
  project: (config: ConfigTree, referenced?: Set<string>) => string;
  hasSecrets: (config: ConfigTree) => boolean;
}

const FORMATS = new Map<string, ConfigFormat>([
  ["openclaw.json", { project: projectOpenClawConfig, hasSecrets: openClawConfigHasSecrets }],
  ["config.yaml", { project: projectHermesConfig, hasSecrets: hermesConfigHasSecrets }],
]);

/** Texts by their path in the agent's home. The files with secrets come last, if at all. */
export function prepareAgentImportFiles(
  files: ReadonlyMap<string, string>,
  { includeSecrets }: { includeSecrets: boolean },
): Map<string, string> {
  const referenced = includeSecrets ? new Set<string>() : undefined;
  const prepared = new Map<string, string>();
  for (const [name, text] of files) {
    if (!isAgentImportSecretFile(name)) prepared.set(name, prepareFile(name, text, referenced));
  }
  if (!referenced) return prepared;
  const env = files.get(".env");
  const auth = files.get("auth.json");
  if (env !== undefined) prepared.set(".env", neededVariables(env, referenced));
  if (auth !== undefined) prepared.set("auth.json", manualKeys(auth));
  return prepared;
}

export function stripAgentImportSecrets(name: string, text: string): string {
  return isAgentImportSecretFile(name) ? "" : prepareFile(name, text);
}

export function hasAgentImportSecrets(name: string, text: string): boolean {
  if (isAgentImportSecretFile(name)) return text.trim() !== "";
  const format = FORMATS.get(name);
  const config = format && readAgentImportConfig(name, text);
  return Boolean(config && format?.hasSecrets(config));
}

/** A settings file that can't be read becomes empty. */
function prepareFile(name: string, text: string, referenced?: Set<string>): string {
  const format = FORMATS.get(name);
  if (!format) return text;
  const config = readAgentImportConfig(name, text);
  return config ? format.project(config, referenced) : "";
}

function neededVariables(text: string, referenced: ReadonlySet<string>): string {
  const variables = readDotEnv(text);
  const providerKeys = providerKeyVars(variables.keys());
  return [...variables]
    .filter(([name]) => providerKeys.has(name) || referenced.has(name))
    .map(([name, { literal }]) => `${name}=${literal}\n`)
    .join("");
}

/** The keys that the user typed in. Those of a sign-in belong to the other tool. */
function manualKeys(text: string): string {
  const pool = treeOf(readAgentImportConfig("auth.json", text)?.credential_pool);
  const providers = mapMembers(pool, (value, name) => {
    if (!isKnownProvider(name)) return undefined;
    const keys = listOf(value)
      .filter(isTree)
      .filter((key) => key.auth_type === "api_key" && key.source === "manual")
      .map((key) => textMembers(key, ["auth_type", "source", "access_token"]));
    return keys.length > 0 ? keys : undefined;
  });
  return JSON.stringify({ credential_pool: providers });
}
