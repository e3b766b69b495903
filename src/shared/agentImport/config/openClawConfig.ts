/** The settings of an OpenClaw home, `openclaw.json`: what of them an import keeps. */
import {
  type ConfigTree,
  filledText,
  isEmpty,
  isText,
  isTree,
  listOf,
  mapMembers,
  textMembers,
  treeOf,
} from "./configTree";
import { projectMcpServer } from "./mcpVetting";
import { AGENT_IMPORT_PROVIDER_KEYS, isKnownProvider, providerKeyVars } from "./providers";
import { noteReferences } from "./references";

/** Without a set for the variables that keys refer to, keys and addresses are left out. */
export function projectOpenClawConfig(config: ConfigTree, referenced?: Set<string>): string {
  const agents = treeOf(config.agents);
  // Agents can stand in a map by name or in a list, and both are read. An entry that isn't an
  // object becomes an empty one, so the others keep their places in the list.
  const projected: Record<string, unknown> = {
    agents: {
      defaults: projectModel(treeOf(agents.defaults)),
      entries: mapMembers(treeOf(agents.entries), projectAgent),
      list: listOf(agents.list).map(projectAgent),
    },
    mcp: { servers: mapMembers(treeOf(treeOf(config.mcp).servers), projectMcpServer) },
  };
  if (referenced) {
    const providers = mapMembers(treeOf(treeOf(config.models).providers), (value, name) =>
      isKnownProvider(name) ? providerAccess(value, referenced) : undefined,
    );
    // Unlike the references in provider keys, these variables carry their values into the output,
    // which is why they too depend on the set.
    const vars = providerVars(environment(config));
    if (!isEmpty(providers)) projected.models = { providers };
    if (!isEmpty(vars)) projected.env = { vars };
  }
  return JSON.stringify(projected, null, 2);
}

/**
 * Any defined key of a known provider counts, even an empty one or a mere reference. Variables are
 * judged by name alone, whatever they hold.
 */
export function openClawConfigHasSecrets(config: ConfigTree): boolean {
  const providers = Object.entries(treeOf(treeOf(config.models).providers));
  return (
    providers.some(
      ([name, value]) => isKnownProvider(name) && isTree(value) && value.apiKey !== undefined,
    ) || Object.keys(environment(config)).some((name) => AGENT_IMPORT_PROVIDER_KEYS.has(name))
  );
}

/**
 * Variables may stand directly under "env" or under its "vars". When both have the same name, the
 * one in "vars" wins because it is spread last.
 */
const environment = (config: ConfigTree): ConfigTree => {
  const env = treeOf(config.env);
  return { ...env, ...treeOf(env.vars) };
};

/**
 * An address is kept only beside its key: OPENAI_BASE_URL stays when OPENAI_API_KEY is there too,
 * and is dropped when it stands alone. Values that aren't texts are left out.
 */
function providerVars(env: ConfigTree): Record<string, string> {
  return textMembers(env, [...providerKeyVars(Object.keys(env))]);
}

/**
 * The model is either a text or an object, of which only "primary" remains: { primary: "a", other:
 * "b" } becomes { primary: "a" }. The empty result for anything else adds no member where callers
 * spread it.
 */
function projectModel({ model }: ConfigTree): ConfigTree {
  if (isText(model)) return { model };
  const primary = treeOf(model).primary;
  return isText(primary) ? { model: { primary } } : {};
}

function projectAgent(value: unknown): ConfigTree {
  const agent = treeOf(value);
  return {
    ...textMembers(agent, ["id"]),
    ...projectModel(agent),
    ...(isText(agent.workspace) && { workspace: lastFolder(agent.workspace) }),
  };
}

/** The folders above it may name the user. */
function lastFolder(path: string): string {
  // Both kinds of slash separate folders, and empty parts are passed over, so "/home/me/work/"
  // gives "work". A path of slashes alone gives an empty text.
  return path.split(/[/\\]/).findLast((folder) => folder !== "") ?? "";
}

/** Nothing for a provider with neither a key nor an address. */
function providerAccess(value: unknown, referenced: Set<string>): ConfigTree | undefined {
  const provider = treeOf(value);
  const url = filledText(provider.baseUrl);
  if (provider.apiKey === undefined && url === undefined) return undefined;
  // The variables that the key names are added to the caller's set here, so only providers that
  // got this far contribute to it.
  const key = noteReferences(provider.apiKey, referenced);
  return { ...(key !== undefined && { apiKey: key }), ...(url !== undefined && { baseUrl: url }) };
}
