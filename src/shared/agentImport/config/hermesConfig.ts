/** The settings of a Hermes home, `config.yaml`: what of them an import keeps. */
import { stringify } from "yaml";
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
import { isKnownProvider } from "./providers";
import { noteReferences } from "./references";

/** Without a set for the variables that keys refer to, keys and addresses are left out. */
export function projectHermesConfig(config: ConfigTree, referenced?: Set<string>): string {
  const model = treeOf(config.model);
  // The model section is written even when the settings have none, then as an empty map. Key and
  // address join it only with a set at hand and a known provider; otherwise the spread gets a
  // false value and adds nothing.
  const projected: Record<string, unknown> = {
    model: {
      ...textMembers(model, ["default", "model", "provider"]),
      ...(referenced && isKnownProvider(model.provider) && providerAccess(model, referenced)),
    },
  };
  if (referenced) {
    // A provider keeps the name the file gives it: "claude" counts as known through its alias, but
    // stays "claude" in the output.
    const providers = mapMembers(treeOf(config.providers), (value, name) =>
      isKnownProvider(name) ? providerAccess(value, referenced) : undefined,
    );
    const custom = listOf(config.custom_providers).flatMap((value) => {
      const access =
        isTree(value) && isKnownProvider(value.name) && providerAccess(value, referenced);
      return access ? [{ name: value.name, ...access }] : [];
    });
    if (!isEmpty(providers)) projected.providers = providers;
    if (custom.length > 0) projected.custom_providers = custom;
  }
  projected.mcp_servers = mapMembers(treeOf(config.mcp_servers), projectMcpServer);
  // YAML aliases can make two servers share one args list. Without this option the writer would
  // put an anchor and an alias there instead of writing the list twice.
  return stringify(projected, { aliasDuplicateObjects: false });
}

/**
 * An empty or null key doesn't count here, and neither does an address without a key.
 */
export function hermesConfigHasSecrets(config: ConfigTree): boolean {
  const model = treeOf(config.model);
  return (
    (isKnownProvider(model.provider) && Boolean(model.api_key)) ||
    Object.entries(treeOf(config.providers)).some(
      ([name, value]) => isKnownProvider(name) && Boolean(treeOf(value).api_key),
    ) ||
    listOf(config.custom_providers)
      .map(treeOf)
      .some((provider) => isKnownProvider(provider.name) && Boolean(provider.api_key))
  );
}

/** Nothing for a provider with neither a key nor an address. */
function providerAccess(value: unknown, referenced: Set<string>): ConfigTree | undefined {
  const provider = treeOf(value);
  const url = filledText(provider.base_url);
  if (provider.api_key === undefined && url === undefined) return undefined;
  // This also adds to the caller's set, so the variables named by the keys are complete only once
  // the whole projection has run. A key in a form that can't be followed is dropped, while the
  // address beside it stays.
  const key = noteReferences(provider.api_key, referenced);
  return { ...(key !== undefined && { api_key: key }), ...(isText(url) && { base_url: url }) };
}
