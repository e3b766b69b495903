/** Which model does the work, which ones follow when it fails, and so: which one answers. */
import { withConnectionName } from "@/contract/models/choices";
import { canonicalPiProviderId } from "@/contract/models/limits";
import type { ModelRole, ModelRoleChoice, ModelRoleSettings } from "@/contract/models/roles";
import { modelRoleListPatch, roleList } from "@/shared/models/roleSettings";
import { modelFallbackFailure } from "@/shared/runs/modelFallback";
import type { Account } from "../world/Account";
import { ownSettings, type Place, type SettingsScope, scopeInForce } from "../world/ownSettings";
import type { Bot } from "../world/records";
import { catalogOf, FAILING_MODEL_ID, HOST_PROVIDER, USUAL_MODEL } from "./catalog";
import { connectionsOf } from "./connections";

type Roles = Partial<Record<ModelRole, ModelRoleSettings>>;

const NONE: ModelRoleSettings = { primary: null, backups: [] };

const rolesOf = ownSettings<Roles>(() => ({}));

/** A space without models of its own uses the account's. */
export const roleSettings = (
  place: Place,
  role: ModelRole,
  { scope }: SettingsScope,
): ModelRoleSettings => {
  const own = scope === "space" ? rolesOf(place, { scope })[role] : undefined;
  return own ?? rolesOf(place, {})[role] ?? NONE;
};

export function changeRole(
  place: Place,
  role: ModelRole,
  { scope }: SettingsScope,
  { primary, backups }: Partial<ModelRoleSettings>,
) {
  const before = roleSettings(place, role, { scope });
  rolesOf(place, { scope })[role] = {
    primary: primary === undefined ? before.primary : primary,
    backups: backups ?? before.backups,
  };
}

/** Models that ran through a connection go with it, everywhere. */
export function forgetConnection(account: Account, credentialId: string) {
  for (const space of account.spaces.values()) {
    for (const scope of ["account", "space"] as const) {
      const roles = rolesOf({ account, space }, { scope });
      for (const [role, settings] of Object.entries(roles) as [ModelRole, ModelRoleSettings][]) {
        const left = roleList(settings).filter((choice) => choice.credentialId !== credentialId);
        roles[role] = { ...settings, ...modelRoleListPatch(settings, left) };
      }
    }
  }
}

const workingModels = (place: Place) => roleSettings(place, "main", scopeInForce(place, "models"));

export const mainModel = (place: Place): ModelRoleChoice =>
  workingModels(place).primary ?? USUAL_MODEL;

export interface AnsweringModel {
  provider: string;
  modelId: string;
  /** What people call the model. */
  name: string;
}

/** Fails with what became of each model when none of them can answer. */
export function answeringModel(place: Place, bot: Bot | undefined): AnsweringModel {
  const { modelProvider, modelId } = bot ?? {};
  const own: ModelRoleChoice | undefined =
    modelProvider && modelId ? { provider: modelProvider, modelId } : undefined;
  const { backups } = workingModels(place);
  const failures: { provider: string; modelId: string; reason: string; status: "failed" }[] = [];
  for (const { provider, modelId, credentialId } of [own ?? mainModel(place), ...backups]) {
    const reason = whyItFails(place, { provider, modelId, credentialId });
    if (!reason) return { provider, modelId, name: nameOf(place, { provider, modelId }) };
    failures.push({ provider, modelId, reason, status: "failed" });
  }
  const [first, ...others] = failures;
  const primaryError = first?.reason ?? "";
  throw new Error(others.length > 0 ? modelFallbackFailure(primaryError, others) : primaryError);
}

function whyItFails({ account, space }: Place, choice: ModelRoleChoice) {
  if (choice.modelId === FAILING_MODEL_ID) return "503 The model is overloaded";
  const provider = canonicalPiProviderId(choice.provider);
  const isServed = catalogOf(space).some(
    (entry) => entry.managed && entry.provider === provider && entry.id === choice.modelId,
  );
  if (isServed || provider === HOST_PROVIDER.provider) return undefined;
  const connection = [...connectionsOf(account).values()].find((each) =>
    choice.credentialId
      ? each.id === choice.credentialId
      : canonicalPiProviderId(each.provider) === provider,
  );
  if (!connection) return "401 No connection to this provider";
  return connection.reconnectRequired ? "401 The sign-in has expired" : undefined;
}

function nameOf({ space }: Place, { provider, modelId }: ModelRoleChoice): string {
  const entry = catalogOf(space).find(
    (entry) => entry.provider === provider && entry.id === modelId,
  );
  return withConnectionName(entry?.label ?? modelId, entry?.providerName ?? provider);
}
