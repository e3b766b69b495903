/** Which models can be chosen, how choices are compared, and what connections are called. */
import { compatibleConnectionName } from "./compatibleEndpoint";
import { canonicalPiProviderId, OPENAI_COMPATIBLE_PROVIDER_ID } from "./limits";
import type { ModelCatalogEntry, ModelCredential } from "./records";
import type { ModelRole } from "./roles";

/**
 * Names a model by provider and id; the functions below reduce it to text keys, so two choices are
 * compared by content and not by object identity.
 */
interface ModelChoice {
  provider: string;
  modelId: string;
  /** The connection through which the model runs; absent when any will do. */
  credentialId?: string;
}

/**
 * Adds display texts to a choice. The key functions read none of them, so a changed label leaves a
 * choice equal to itself.
 */
export interface BackupOption extends ModelChoice {
  label: string;
  providerName: string;
  connectionName: string;
}

/** The same for one model through different connections. */
export function backupChoiceKey({ provider, modelId }: ModelChoice): string {
  // A JSON array keeps the two parts apart whatever characters they hold. Provider
  // "azure-openai-responses" with model "m" gives ["azure","m"], the same key as provider "azure".
  return JSON.stringify([canonicalPiProviderId(provider), modelId]);
}

/**
 * Unlike backupChoiceKey, this tells connections apart. A choice without a connection gets null in
 * third place, so it differs from a choice of the same model that names one.
 */
export function modelRoleChoiceKey({ provider, modelId, credentialId }: ModelChoice): string {
  return JSON.stringify([canonicalPiProviderId(provider), modelId, credentialId ?? null]);
}

/**
 * Order counts: the same choices in another sequence are not the same. The connection does not
 * count, since backupChoiceKey leaves it out.
 */
export function sameBackupChoices(a: readonly ModelChoice[], b: readonly ModelChoice[]): boolean {
  const keys = b.map(backupChoiceKey);
  return a.length === b.length && a.every((choice, at) => backupChoiceKey(choice) === keys[at]);
}

/**
 * Swaps two items and shifts none between them. If either position lies outside the list, as with
 * index 0 and delta -1, the very same array comes back; otherwise the result is a copy and the
 * input stays unchanged.
 */
export function moveBackupChoice<Choice>(list: Choice[], index: number, delta: number): Choice[] {
  const [choice, other] = [list[index], list[index + delta]];
  if (choice === undefined || other === undefined) return list;
  const moved = [...list];
  moved[index] = other;
  moved[index + delta] = choice;
  return moved;
}

export function modelSupportsRole(
  entry: Pick<ModelCatalogEntry, "protocol">,
  role: ModelRole,
): boolean {
  // A model with the "decisions" protocol can serve the approval role and no other; the approval
  // role in turn takes a model of any protocol.
  return role === "approval" || entry.protocol !== "decisions";
}

/** A label is shown as far as it says more than the provider's name does. */
export function connectionDisplayName(
  connection: Pick<ModelCredential, "provider" | "label" | "baseUrl">,
  providerName: string,
  ignoredLabels: readonly string[] = [],
): string {
  // The compatible provider id covers many servers, so the address decides whether a more telling
  // name than the provider's is used.
  const baseName =
    connection.provider === OPENAI_COMPATIBLE_PROVIDER_ID
      ? compatibleConnectionName(connection.baseUrl, providerName)
      : providerName;
  const label = connection.label.trim();
  // These comparisons are exact, after trimming. A blank label, the provider's id or name, or an
  // ignored label adds nothing, so the base name stands alone.
  if (["", connection.provider, providerName, ...ignoredLabels].includes(label)) return baseName;
  // Case is ignored here. With the provider name "Acme", the label "acme work" is shown as it is,
  // while "Work" becomes "Acme (Work)".
  const namesProvider = label.toLowerCase().startsWith(providerName.toLowerCase());
  return namesProvider ? label : `${baseName} (${label})`;
}

/** "Model (Provider, Label)": brackets that the connection's name ends with are not nested. */
export function withConnectionName(modelLabel: string, connectionName: string): string {
  // The search starts four characters from the end, the length of " (x)", so a bracket pair counts
  // only with at least one character inside.
  const bracket = connectionName.lastIndexOf(" (", connectionName.length - 4);
  // A bracket at position 0 would leave no name before it, so such a name is wrapped whole, like
  // one without brackets.
  if (bracket < 1 || !connectionName.endsWith(")")) return `${modelLabel} (${connectionName})`;
  const name = connectionName.slice(0, bracket);
  // For "Acme (Work)" the bracket is at 4: the name is "Acme", the slice from 6 up to the last
  // character is "Work", and model "M" reads "M (Acme, Work)".
  return `${modelLabel} (${name}, ${connectionName.slice(bracket + 2, -1)})`;
}

/** Every model that the user's connections and the service offer, once for each connection. */
export function connectedBackupOptions(
  catalog: readonly ModelCatalogEntry[],
  connections: readonly ModelCredential[],
): BackupOption[] {
  // Compatible entries are held back because their options come from the connections, further
  // down. Placeholder entries never become options here.
  const listed = catalog.filter(
    (entry) => entry.provider !== OPENAI_COMPATIBLE_PROVIDER_ID && !entry.placeholder,
  );
  // Both sides are grouped by canonical id, so a connection stored under "azure-openai-responses"
  // still meets catalogue entries under "azure".
  const connectionsOf = groupByProvider(connections);
  // Providers keep the order in which the catalogue first names them. A connection whose provider
  // has no listed entry yields nothing at this step.
  const ofCatalog = [...groupByProvider(listed)].flatMap(([provider, entries]) =>
    providerOptions(entries, connectionsOf.get(provider)),
  );
  const known = catalog.filter((entry) => entry.provider === OPENAI_COMPATIBLE_PROVIDER_ID);
  const compatible = connectionsOf.get(OPENAI_COMPATIBLE_PROVIDER_ID) ?? [];
  return [...ofCatalog, ...compatible.flatMap((one) => compatibleOptions(one, known))];
}

function providerOptions(
  entries: ModelCatalogEntry[],
  connections: ModelCredential[] | undefined,
): BackupOption[] {
  // Without a connection only managed entries are usable, and their options carry no credentialId.
  if (!connections) return entries.filter((entry) => entry.managed).map((entry) => option(entry));
  // Options run connection by connection. An entry without credentialIds is offered through each
  // connection, while an empty list there offers it through none.
  return connections.flatMap((connection) =>
    entries
      .filter((entry) => entry.credentialIds?.includes(connection.id) ?? true)
      .map((entry) => option(entry, connection)),
  );
}

/** The catalogue can't list the models of a server of one's own: its connection does. */
function compatibleOptions(
  connection: ModelCredential,
  known: ModelCatalogEntry[],
): BackupOption[] {
  // A list of enabled models takes precedence even when it is empty, and then gives no options;
  // the connection's single model counts only without a list.
  const ids = connection.enabledModelIds ?? [connection.modelId ?? ""];
  // Trimming comes before the Set, so " a" and "a" become one option, and blank ids drop out.
  const distinct = new Set(ids.map((id) => id.trim()).filter(Boolean));
  return [...distinct].map((id) => {
    // A catalogue entry supplies the proper label if it knows the id; otherwise the id serves as
    // its own label.
    const entry = known.find((entry) => entry.id === id);
    return option(entry ?? { provider: connection.provider, id, label: id }, connection);
  });
}

/**
 * Leaves the credentialId key out altogether when there is no connection, instead of setting it to
 * undefined. The provider's id stands in for a missing provider name.
 */
function option(entry: ModelCatalogEntry, connection?: ModelCredential): BackupOption {
  const providerName = entry.providerName ?? entry.provider;
  return {
    provider: entry.provider,
    modelId: entry.id,
    label: entry.label,
    providerName,
    ...(connection && { credentialId: connection.id }),
    connectionName: connection ? connectionDisplayName(connection, providerName) : providerName,
  };
}

/** The items by their canonical provider. */
export function groupByProvider<Item extends { provider: string }>(
  items: readonly Item[],
): Map<string, Item[]> {
  // A Map keeps insertion order, so groups follow the first item of each provider, and items keep
  // their order within a group. Look groups up by canonical id, or a provider's second id finds
  // nothing.
  const groups = new Map<string, Item[]>();
  for (const item of items) {
    const provider = canonicalPiProviderId(item.provider);
    const group = groups.get(provider);
    if (group) group.push(item);
    else groups.set(provider, [item]);
  }
  return groups;
}
