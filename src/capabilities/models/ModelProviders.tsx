/** The providers to which the account is connected. */
import { useMemo, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import type { ModelCredential } from "@/contract/models/records";
import { useI18n } from "@/i18n/useI18n";
import {
  type ConnectionRow,
  connectChoices,
  connectionRows,
  providerChoices,
  providerOfChoice,
} from "@/shared/models/providerChoices";
import { RowMenu } from "@/ui/controls/RowMenu";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { PageError } from "@/ui/layout/PageMessages";
import { confirmDisconnect } from "./confirmDisconnect";
import { RenameConnection } from "./RenameConnection";
import type { ModelRecords } from "./useModelRecords";
import type { ConnectExtra, ModelRoutes } from "./useModelRoutes";

interface Props {
  records: ModelRecords;
  routes: ModelRoutes;
  newConnection: ConnectExtra;
}

export function ModelProviders({ records, routes, newConnection }: Props) {
  const { t } = useI18n();
  const { catalog, connections, forgetConnection, showConnections } = records;
  const rows = useMemo(() => connectionRows(connections, catalog), [connections, catalog]);
  const [error, setError] = useState<string>();
  const [renamed, rename] = useState<ModelCredential>();
  const disconnect = async ({ provider, id: credentialId }: ModelCredential) => {
    setError(undefined);
    try {
      await rpc("models/disconnect", { provider, credentialId });
      forgetConnection(credentialId);
    } catch (failure) {
      setError(errorText(failure, t("Could not disconnect this provider")));
    }
  };
  const add = () => {
    const providers = providerChoices(catalog);
    routes.openPicker({
      title: t("Add provider"),
      selectedKey: "",
      choices: connectChoices(providers),
      continueTo: (choice) => {
        const provider = providerOfChoice(providers, choice);
        return provider && routes.connectRoute(provider, newConnection);
      },
      onSelect: () => {},
    });
  };
  const act = ({ connection, name }: ConnectionRow, action: string) => {
    if (action === "manage") return routes.manage(connection);
    if (action === "rename") return rename(connection);
    confirmDisconnect(name, () => disconnect(connection));
  };
  return (
    <>
      <PageError>{error}</PageError>
      <SettingsGroup label={t("Providers")} accessibilityLabel={t("Providers")}>
        {rows.map((row) => {
          const { connection, name, provider } = row;
          const { authKind, reconnectRequired } = connection;
          const manage = authKind === "oauth" ? t("Sign in again") : t("Replace API key");
          return (
            <RowMenu
              key={connection.id}
              actions={[
                { id: "manage", title: manage },
                { id: "rename", title: t("Edit name") },
                { id: "disconnect", title: t("Disconnect"), attributes: { destructive: true } },
              ]}
              onAction={(action) => act(row, action)}
            >
              {(menu) => (
                <SettingsRow
                  {...menu}
                  title={name}
                  detail={reconnectRequired ? t("Sign in again") : provider}
                  chevron="right"
                  onPress={() => routes.manage(connection)}
                />
              )}
            </RowMenu>
          );
        })}
        <SettingsRow tinted title={t("Add provider")} onPress={add} />
      </SettingsGroup>
      {renamed && (
        <RenameConnection
          connection={renamed}
          showConnections={showConnections}
          onClose={() => rename(undefined)}
        />
      )}
    </>
  );
}
