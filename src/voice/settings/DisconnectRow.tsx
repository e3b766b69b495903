import { useState } from "react";
import { useI18n } from "@/i18n/useI18n";
import { SettingsRow } from "@/ui/controls/SettingsGroup";
import { confirm } from "@/ui/sheets/confirm";

interface Props {
  title: string;
  /** The provider's. */
  name: string;
  disabled: boolean;
  onConfirm: () => Promise<void>;
}

export function DisconnectRow({ title, name, disabled, onConfirm }: Props) {
  const { t } = useI18n();
  const [isLeaving, setLeaving] = useState(false);
  const disconnect = async () => {
    setLeaving(true);
    await onConfirm();
    setLeaving(false);
  };
  return (
    <SettingsRow
      destructive
      title={isLeaving ? t("Disconnecting…") : title}
      disabled={disabled}
      dimmed={disabled}
      onPress={() =>
        confirm({ title: t("Disconnect {name}?", { name }), action: t("Disconnect") }, disconnect)
      }
    />
  );
}
