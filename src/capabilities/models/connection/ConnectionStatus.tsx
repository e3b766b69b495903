import { connectionDisplayName } from "@/contract/models/choices";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { confirmDisconnect } from "../confirmDisconnect";
import type { ConnectionProps } from "./fields";

/** Says that the provider is connected, and takes the connection away. */
export function ConnectionStatus({ connection, disabled }: ConnectionProps) {
  const { t } = useI18n();
  const { credential, selected, busy, disconnectCredential } = connection;
  if (!credential) return null;
  const name = connectionDisplayName(credential, selected?.providerName ?? credential.provider);
  return (
    <SettingsGroup>
      {!credential.reconnectRequired && <SettingsRow title={t("Connected")} />}
      <SettingsRow
        destructive
        title={busy === "disconnect" ? t("Disconnecting…") : t("Disconnect")}
        disabled={disabled}
        dimmed={disabled}
        onPress={() => confirmDisconnect(name, () => disconnectCredential(name))}
      />
    </SettingsGroup>
  );
}
