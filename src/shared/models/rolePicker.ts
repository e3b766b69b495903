/** The models from which a place in a role is filled, and what becomes of the one that is picked. */
import {
  type BackupOption,
  backupChoiceKey,
  modelRoleChoiceKey,
  withConnectionName,
} from "@/contract/models/choices";
import type { ModelRoleChoice, ModelRoleUpdate, ModelRoleView } from "@/contract/models/roles";
import type { ModelChoice } from "./modelChoices";
import { type RoleModels, roleModelLabel } from "./roleRows";
import { modelRoleListPatch, type RolePatchMaker, roleList } from "./roleSettings";

/** The place that is filled: the missing primary model, a new fallback, or that of a model. */
export type RoleSlot = "empty" | "add" | ModelRoleChoice;

export interface RolePicker {
  selectedKey: string;
  choices: ModelChoice[];
}

const DEFAULT_KEY = "default";

/** What was chosen without a connection is the same model through any of them. */
const isSameModel = (held: ModelRoleChoice, other: ModelRoleChoice | BackupOption) =>
  held.credentialId
    ? modelRoleChoiceKey(held) === modelRoleChoiceKey(other)
    : backupChoiceKey(held) === backupChoiceKey(other);

/** Without a model of its own, a role works with the usual one. */
function inUse(settings: ModelRoleView): ModelRoleChoice[] {
  const usual = settings.primary ? undefined : settings.deploymentPrimary;
  return [...(usual ? [usual] : []), ...roleList(settings)];
}

export function rolePicker(
  models: RoleModels,
  settings: ModelRoleView,
  slot: RoleSlot,
): RolePicker {
  const { role, options } = models;
  const current = typeof slot === "string" ? undefined : slot;
  const isPrimary = slot === "empty" || (current && current === settings.primary);
  const standard = role !== "main" && isPrimary ? settings.deploymentPrimary : undefined;
  const selected = current && (options.find((each) => isSameModel(current, each)) ?? current);

  const taken = slot === "add" ? inUse(settings) : [];
  const free = options.filter((option) => !taken.some((each) => isSameModel(each, option)));
  const choices = optionChoices(models, free);
  return {
    selectedKey: selected ? modelRoleChoiceKey(selected) : standard ? DEFAULT_KEY : "",
    choices: standard ? [defaultChoice(roleModelLabel(models, standard)), ...choices] : choices,
  };
}

/** Offers the models of a connection that was made from a picker, and nothing else. */
export function newConnectionPicker(
  models: RoleModels,
  made: ModelRoleChoice,
  isDefault: boolean,
): RolePicker {
  const own = models.options.filter(({ credentialId }) => credentialId === made.credentialId);
  return {
    selectedKey: isDefault ? modelRoleChoiceKey(made) : "",
    choices: optionChoices(models, own),
  };
}

const defaultChoice = (label: string): ModelChoice => ({
  key: DEFAULT_KEY,
  label,
  modelLabel: label,
});

function optionChoices({ catalog }: RoleModels, options: readonly BackupOption[]): ModelChoice[] {
  const readsImages = new Map(
    catalog.map(({ provider, id, images }) => [backupChoiceKey({ provider, modelId: id }), images]),
  );
  return options.map((option) => ({
    key: modelRoleChoiceKey(option),
    label: withConnectionName(option.label, option.connectionName),
    modelLabel: option.label,
    providerLabel: option.connectionName,
    provider: option.provider,
    modelId: option.modelId,
    images: readsImages.get(backupChoiceKey(option)),
  }));
}

/** Nothing for a key that stands for no model. A new primary model begins without a level. */
export function rolePickPatch(
  { options }: Pick<RoleModels, "options">,
  slot: RoleSlot,
  key: string,
): RolePatchMaker | undefined {
  if (key === DEFAULT_KEY) return ({ backups }) => ({ primary: null, backups });
  const option = options.find((each) => modelRoleChoiceKey(each) === key);
  if (!option) return undefined;
  const { provider, modelId, credentialId } = option;
  const picked = { provider, modelId, ...(credentialId && { credentialId }) };
  return (settings) => filled(settings, slot, picked);
}

function filled(settings: ModelRoleView, slot: RoleSlot, picked: ModelRoleChoice): ModelRoleUpdate {
  const isOther = (held: ModelRoleChoice) => held === picked || !isSameModel(held, picked);
  if (slot === "empty") return { primary: picked, backups: settings.backups.filter(isOther) };
  const list = roleList(settings);
  const key = slot === "add" ? undefined : modelRoleChoiceKey(slot);
  const replaced = list.map((held) => (modelRoleChoiceKey(held) === key ? picked : held));
  const isPlaced = replaced.includes(picked);
  return modelRoleListPatch(settings, (isPlaced ? replaced : [...list, picked]).filter(isOther));
}
