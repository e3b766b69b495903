import { AI_PRIVACY_URL } from "@/contract/account/aiConsentValues";
import { useI18n } from "@/i18n/useI18n";
import { links } from "@/platform/links";
import { TERMS_URL } from "@/shared/account/signupPolicy";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { formatUpdateLabel, nativeVersion, runningUpdate } from "./appVersion";

/** Which version this is, and under which terms it runs. */
export function AboutScreen() {
  const { t } = useI18n();
  const version = nativeVersion();
  const update = runningUpdate();
  const open = (url: string) => () => void links.open(url).catch(() => {});
  return (
    <SettingsPage>
      <SettingsGroup>
        {version && <SettingsRow title={t("Version")} value={version} />}
        {update && <SettingsRow title={t("Update")} value={formatUpdateLabel(update)} />}
      </SettingsGroup>
      <SettingsGroup>
        <SettingsRow title={t("Terms")} chevron="right" onPress={open(TERMS_URL)} />
        <SettingsRow title={t("Privacy")} chevron="right" onPress={open(AI_PRIVACY_URL)} />
      </SettingsGroup>
    </SettingsPage>
  );
}
