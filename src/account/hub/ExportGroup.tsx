/** "Export data". The server first wants to know who is there. */
import { ActivityIndicator } from "react-native";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { currentApiBase } from "@/client/server/apiBase";
import { isIdentityConfirmationRequired } from "@/contract/account/identityConfirmation";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { useIdentityConfirmation } from "@/ui/identity/useIdentityConfirmation";
import { PageError } from "@/ui/layout/PageMessages";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { downloadAccountExportFile, shareAccountExportFile } from "../export/accountExport";

interface Props {
  /** The user is signing out or deleting the account. */
  isLeaving: boolean;
}

export function ExportGroup({ isLeaving }: Props) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const { busy, error, run } = useAction();
  const { withIdentityConfirmation, identityDialog } = useIdentityConfirmation();
  const title = t("Export data");

  const download = async () => {
    const { token } = await rpc("export/accountToken");
    return downloadAccountExportFile(currentApiBase(), token);
  };
  const handleExportData = async () => {
    try {
      await shareAccountExportFile(await withIdentityConfirmation(download), title);
    } catch (failure) {
      // Whoever gave up needs no message.
      if (!isIdentityConfirmationRequired(failure)) throw failure;
    }
  };
  return (
    <>
      <SettingsGroup label={t("Data")}>
        <SettingsRow
          title={title}
          disabled={busy}
          dimmed={busy}
          trailing={busy && <ActivityIndicator color={mutedForeground} />}
          onPress={() => !isLeaving && void run(handleExportData, t("Could not export data"))}
        />
      </SettingsGroup>
      <PageError>{error}</PageError>
      {identityDialog}
    </>
  );
}
