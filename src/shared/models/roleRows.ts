/** What a role's group shows of its models, and what can be done with each of them. */
import {
  type BackupOption,
  backupChoiceKey,
  connectedBackupOptions,
  connectionDisplayName,
  modelRoleChoiceKey,
  moveBackupChoice,
} from "@/contract/models/choices";
import { canonicalPiProviderId, OPENAI_COMPATIBLE_PROVIDER_ID } from "@/contract/models/limits";
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import type {
  ModelRole,
  ModelRoleChoice,
  ModelRoleUpdate,
  ModelRoleView,
} from "@/contract/models/roles";
import type { ProviderChoice } from "./providerChoices";
import { modelRoleListPatch, roleList } from "./roleSettings";

/** Everything that is known about the models of a role. */
export interface RoleModels {
  role: ModelRole;
  catalog: readonly ModelCatalogEntry[];
  connections: readonly ModelCredential[];
  options: readonly BackupOption[];
  /** Not connected yet. */
  providers: readonly ProviderChoice[];
}

export const roleModels = (known: Omit<RoleModels, "options">): RoleModels => ({
  ...known,
  options: connectedBackupOptions(known.catalog, known.connections),
});

const entryOf = ({ catalog }: RoleModels, { provider, modelId }: ModelRoleChoice) => {
  const wanted = canonicalPiProviderId(provider);
  return catalog.find(
    (entry) => entry.id === modelId && canonicalPiProviderId(entry.provider) === wanted,
  );
};

const optionOf = ({ options }: RoleModels, choice: ModelRoleChoice) => {
  const key = backupChoiceKey(choice);
  return options.find((option) => backupChoiceKey(option) === key);
};

export const roleModelLabel = (models: RoleModels, choice: ModelRoleChoice): string =>
  entryOf(models, choice)?.label ?? optionOf(models, choice)?.label ?? choice.modelId;

export function roleProviderName(models: RoleModels, choice: ModelRoleChoice): string {
  const { provider } = choice;
  return (
    entryOf(models, choice)?.providerName ??
    optionOf(models, choice)?.providerName ??
    models.providers.find(({ id }) => id === provider)?.name ??
    provider
  );
}

/** Without a connection of its own the model runs through any of its provider's. */
const connectionOf = ({ connections }: RoleModels, choice: ModelRoleChoice) => {
  const provider = canonicalPiProviderId(choice.provider);
  return connections.find((connection) =>
    choice.credentialId
      ? connection.id === choice.credentialId
      : canonicalPiProviderId(connection.provider) === provider,
  );
};

export interface RoleRow {
  label: string;
  /** The name of the model's connection, or of its provider. */
  source: string;
  /** What "Manage" opens. */
  connection?: ModelCredential | undefined;
  thinkingLevel?: ModelRoleChoice["thinkingLevel"];
  /** Empty when there is nothing to choose. */
  thinkingLevels: NonNullable<ModelCatalogEntry["thinkingLevels"]>;
}

export function roleRow(models: RoleModels, choice: ModelRoleChoice, isPrimary: boolean): RoleRow {
  const providerName = roleProviderName(models, choice);
  const connection = connectionOf(models, choice);
  const names = choice.credentialId && connection;
  const isMain = isPrimary && models.role === "main";
  const levels =
    isMain && choice.provider !== OPENAI_COMPATIBLE_PROVIDER_ID
      ? entryOf(models, choice)?.thinkingLevels
      : undefined;
  return {
    label: roleModelLabel(models, choice),
    source: names ? connectionDisplayName(names, providerName) : providerName,
    connection,
    thinkingLevel: isMain ? choice.thinkingLevel : null,
    thinkingLevels: (levels ?? []).filter((level) => level !== "off"),
  };
}

const THINKING = "thinking:";

export const thinkingAction = (level: string) => THINKING + level;

/**
 * The change behind an entry of a model's menu, if there is one. The model is found again among the
 * settings as they are by now.
 */
export function roleActionPatch(
  settings: ModelRoleView,
  choice: ModelRoleChoice,
  action: string,
): ModelRoleUpdate | undefined {
  const list = roleList(settings);
  const key = modelRoleChoiceKey(choice);
  const index = list.findIndex((each) => modelRoleChoiceKey(each) === key);
  const found = list[index];
  if (!found) return undefined;
  if (action.startsWith(THINKING)) {
    const thinkingLevel = (action.slice(THINKING.length) || null) as RoleRow["thinkingLevel"];
    return settings.primary ? { primary: { ...settings.primary, thinkingLevel } } : undefined;
  }
  if (action === "remove") {
    const rest = list.filter((each) => each !== found);
    return modelRoleListPatch(settings, rest);
  }
  if (!/^move(Up|Down)$/.test(action)) return undefined;
  const moved = moveBackupChoice(list, index, action === "moveUp" ? -1 : 1);
  return moved === list ? undefined : modelRoleListPatch(settings, moved);
}
