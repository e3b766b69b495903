/** Who is signed in, and the name that others see. */
import type { ReactNode } from "react";
import { useI18n } from "@/i18n/useI18n";
import { NameDialog } from "@/ui/controls/NameDialog";
import { LateRows, SettingsGroup, SettingsRow, UNKNOWN_TEXT } from "@/ui/controls/SettingsGroup";
import { type LoadedAccount, useAccountName } from "./useAccountName";

interface Props {
  account: LoadedAccount;
  children?: ReactNode;
}

export function ProfileGroup({ account, children }: Props) {
  const { t } = useI18n();
  const name = useAccountName(account);
  return (
    <>
      <SettingsGroup>
        <SettingsRow
          prominent
          short
          title={name.label}
          // Most accounts have a name as well as an address, each with a line of its own.
          detail={account.data ? name.email : UNKNOWN_TEXT}
          accessibilityLabel={t("Edit name")}
          accessibilityValue={{ text: [name.label, name.email].filter(Boolean).join(", ") }}
          chevron="right"
          disabled={!account.data}
          dimmed={name.saving}
          onPress={name.edit}
        />
        <LateRows>{children}</LateRows>
      </SettingsGroup>
      {name.draft !== undefined && (
        <NameDialog
          draft={name.draft}
          error={name.error}
          saving={name.saving}
          onChange={name.type}
          onSave={(text) => void name.save(text)}
          onClose={name.close}
        />
      )}
    </>
  );
}
