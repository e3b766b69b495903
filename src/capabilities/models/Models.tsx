/** Which models bots work with, and the providers they come from. */
import { useMemo, useState } from "react";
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
import { ErrorText } from "@/ui/controls/ErrorText";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useSettingsTarget } from "../useSettingsTarget";
import { InferencePolicyGroup } from "./InferencePolicyGroup";
import { ModelProviders } from "./ModelProviders";
import { ModelSettingsGate } from "./ModelSettingsGate";
import { ModelRoleSettings } from "./roles/ModelRoleSettings";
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
  const { me, catalog, connections, reload, skipNextReload } = records;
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

  if (!me) return <LoadState error={error} reload={retry} />;
  const shared = {
    ...routes,
    userId: me.userId,
    spaceId: spaceId ?? me.spaceId,
    scope: target.scope,
    connections,
    providers: unconnected,
  };
  return (
    <>
      <ErrorText>{error}</ErrorText>
      <ModelRoleSettings
        {...shared}
        modelRole="main"
        title={t("Main model")}
        onPrimaryChange={() => void reload()}
      />
      <ModelRoleSettings {...shared} modelRole="approval" title={t("Approval model")} />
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
    </>
  );
}
