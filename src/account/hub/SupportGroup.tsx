/** Where to find help, and how to reach the makers: help center, support, feedback, about. */
import { useI18n } from "@/i18n/useI18n";
import { links } from "@/platform/links";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { HubLink } from "./HubLink";

const HELP_URL = `${process.env.EXPO_PUBLIC_SITE_URL ?? "https://example.com"}/docs/`;

export function SupportGroup() {
  const { t } = useI18n();
  return (
    <SettingsGroup label={t("Support")}>
      <SettingsRow
        title={t("Help center")}
        chevron="right"
        onPress={() => void links.open(HELP_URL).catch(() => {})}
      />
      <HubLink title={t("Talk to support")} href="/support" />
      <HubLink title={t("Send feedback")} href="/feedback" />
      <HubLink title={t("About")} href="/about" />
    </SettingsGroup>
  );
}
