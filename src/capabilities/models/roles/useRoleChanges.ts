import { useMemo } from "react";
import { modelRoleChoiceKey } from "@/contract/models/choices";
import type { ModelCredential } from "@/contract/models/records";
import type { ModelRoleChoice, ModelRoleView } from "@/contract/models/roles";
import { useI18n } from "@/i18n/useI18n";
import {
  connectChoices,
  type ProviderChoice,
  providerOfChoice,
} from "@/shared/models/providerChoices";
import {
  newConnectionPicker,
  type RoleSlot,
  rolePicker,
  rolePickPatch,
} from "@/shared/models/rolePicker";
import { type RoleModels, roleModels } from "@/shared/models/roleRows";
import type { RolePatchMaker } from "@/shared/models/roleSettings";
import type { ModelRoutes } from "../useModelRoutes";
import type { RoleStore } from "./useRoleStore";

export interface RoleProps extends ModelRoutes {
  roleStore: RoleStore;
  title: string;
  connections: readonly ModelCredential[];
  /** Not connected yet. */
  providers: readonly ProviderChoice[];
}

export type RoleChanges = ReturnType<typeof useRoleChanges>;

/** Changes a role, and opens the list of models from which a place in it is filled. */
export function useRoleChanges(props: RoleProps) {
  const { t } = useI18n();
  const { title, connections, providers } = props;
  const { role, store, state, readConnections } = props.roleStore;
  const { openPicker, pickerRoute, connectRoute } = props;
  const { catalog } = state;
  const models = useMemo(
    () => roleModels({ role, catalog, connections, providers }),
    [role, catalog, connections, providers],
  );

  const save = (make: RolePatchMaker) => store.save(make);
  const pick = (known: RoleModels, slot: RoleSlot, key: string) => {
    const patch = rolePickPatch(known, slot, key);
    if (patch) void save(patch);
  };

  /** A provider that was connected on the way offers its models for the same place. */
  const goOn = async (slot: RoleSlot, made: ModelRoleChoice, isDefault: boolean) => {
    const [connections] = await Promise.all([readConnections(), store.load()]);
    const { catalog } = store.snapshot();
    const known = roleModels({ role, catalog, connections, providers });
    const picker = newConnectionPicker(known, made, isDefault);
    if (picker.choices.length === 0) return undefined;
    return pickerRoute({
      title: titleOf(slot),
      ...picker,
      onSelect: ({ key }) => {
        if (key !== picker.selectedKey) pick(known, slot, key);
      },
    });
  };
  const titleOf = (slot: RoleSlot) => (slot === "add" ? t("Add fallback") : title);

  /** What a provider is asked for that is connected to fill a place. */
  const connectFor = (slot: RoleSlot) => {
    const makeDefault = role === "main" && slot === "empty";
    return {
      makeDefault,
      onConnected: (made: ModelRoleChoice) => goOn(slot, made, makeDefault),
    };
  };

  const open = (slot: RoleSlot, settings: ModelRoleView) =>
    openPicker({
      title: titleOf(slot),
      ...rolePicker(models, settings, slot),
      connectChoices: connectChoices(providers),
      continueTo: (choice) => {
        const provider = providerOfChoice(providers, choice);
        return provider && connectRoute(provider, connectFor(slot));
      },
      onSelect: ({ key }) => {
        if (typeof slot === "string" || modelRoleChoiceKey(slot) !== key) pick(models, slot, key);
      },
    });
  return { ...props.roleStore, title, models, save, open, connectFor };
}
