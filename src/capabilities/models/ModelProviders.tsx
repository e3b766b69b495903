/** The providers to which the account is connected. */
import { useMemo } from "react";
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import { useI18n } from "@/i18n/useI18n";
import { type ConnectionRow, connectionRows } from "@/shared/models/providerChoices";
import { RowMenu } from "@/ui/controls/RowMenu";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { confirm } from "@/ui/sheets/confirm";

interface Props {
  catalog: readonly ModelCatalogEntry[];
  connections: readonly ModelCredential[];
  onManage: (connection: ModelCredential) => void;
  onAdd: () => void;
  onDisconnect: (connection: ModelCredential) => Promise<void>;
}

export function ModelProviders({ catalog, connections, onManage, onAdd, onDisconnect }: Props) {
  const { t } = useI18n();
  const rows = useMemo(() => connectionRows(connections, catalog), [connections, catalog]);
  const act = ({ connection, name }: ConnectionRow, action: string) => {
    if (action === "manage") return onManage(connection);
    confirm(
      {
        title: t("Disconnect {name}?", { name }),
        message: t("This removes the connection from every space."),
        action: t("Disconnect"),
      },
      () => onDisconnect(connection),
    );
  };
  return (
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
                onPress={() => onManage(connection)}
              />
            )}
          </RowMenu>
        );
      })}
      <SettingsRow tinted title={t("Add provider")} onPress={onAdd} />
    </SettingsGroup>
  );
}
