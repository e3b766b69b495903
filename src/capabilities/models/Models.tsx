/** Which models bots work with, and the providers they come from. */
import { type ReactNode, useMemo, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import type { ModelCredential } from "@/contract/models/records";
import { useI18n } from "@/i18n/useI18n";
import {
  connectChoices,
  providerChoices,
  providerOfChoice,
  unconnectedProviders,
} from "@/shared/models/providerChoices";
import { LoadState } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useSettingsTarget } from "../useSettingsTarget";
import { InferencePolicyGroup } from "./InferencePolicyGroup";
import { ModelProviders } from "./ModelProviders";
import { ModelSettingsGate } from "./ModelSettingsGate";
import { ModelRoleSettings } from "./roles/ModelRoleSettings";
import type { RoleProps } from "./roles/useRoleChanges";
import { type RoleOwner, type RoleStore, useRoleStore } from "./roles/useRoleStore";
import { useModelRecords } from "./useModelRecords";
import { useModelRoutes } from "./useModelRoutes";

export function Models() {
  return (
    <ModelSettingsGate>
      <SettingsPage>
        <ModelsContent />
      </SettingsPage>
    </ModelSettingsGate>
  );
}

function ModelsContent() {
  const { t } = useI18n();
  const { target } = useSettingsTarget();
  const spaceId = target.scope === "space" ? target.spaceId : undefined;
  const records = useModelRecords(spaceId);
  const { me, catalog, connections, isFirstRead, reload, skipNextReload } = records;
  const routes = useModelRoutes(target, skipNextReload);
  const providers = useMemo(() => providerChoices(catalog), [catalog]);
  const unconnected = useMemo(
    () => unconnectedProviders(providers, connections),
    [providers, connections],
  );
  const [changeError, setChangeError] = useState<string>();
  const error = changeError ?? records.error;

  const retry = async () => {
    setChangeError(undefined);
    await reload();
  };
  const disconnect = async ({ provider, id: credentialId }: ModelCredential) => {
    try {
      await rpc("models/disconnect", { provider, credentialId });
      setChangeError(undefined);
    } catch (failure) {
      setChangeError(errorText(failure, t("Could not disconnect this provider")));
    }
    await reload();
  };
  const addProvider = () =>
    routes.openPicker({
      title: t("Add provider"),
      selectedKey: "",
      choices: connectChoices(providers),
      continueTo: (choice) => {
        const provider = providerOfChoice(providers, choice);
        return provider && routes.connectRoute(provider, { makeDefault: false });
      },
      onSelect: () => {},
    });

  if (!me || (isFirstRead && !error)) return <LoadState error={error} reload={retry} />;
  const owner = { userId: me.userId, spaceId: spaceId ?? me.spaceId, scope: target.scope };
  return (
    <>
      <PageError onRetry={() => void retry()}>{error}</PageError>
      <Roles
        {...routes}
        owner={owner}
        connections={connections}
        providers={unconnected}
        onPrimaryChange={() => void reload()}
      >
        {target.scope === "account" && (
          <ModelProviders
            catalog={catalog}
            connections={connections}
            onManage={routes.manage}
            onAdd={addProvider}
            onDisconnect={disconnect}
          />
        )}
        <InferencePolicyGroup target={target} />
      </Roles>
    </>
  );
}

interface RolesProps extends Omit<RoleProps, "title" | "roleStore"> {
  owner: Omit<RoleOwner, "modelRole">;
  onPrimaryChange: () => void;
  children: ReactNode;
}

/** Comes with all that stands below, so that nothing moves once it is there. */
function Roles({ owner, children, onPrimaryChange, ...shared }: RolesProps) {
  const { t } = useI18n();
  const main = useRoleStore({ ...owner, modelRole: "main" }, shared.connections);
  const approval = useRoleStore({ ...owner, modelRole: "approval" }, shared.connections);
  const isKnown = ({ state }: RoleStore) => state.settings !== null || state.error !== null;
  if (!isKnown(main) || !isKnown(approval)) return <LoadState reload={async () => {}} />;
  return (
    <>
      <ModelRoleSettings
        {...shared}
        roleStore={main}
        title={t("Main model")}
        onPrimaryChange={onPrimaryChange}
      />
      <ModelRoleSettings {...shared} roleStore={approval} title={t("Approval model")} />
      {children}
    </>
  );
}
