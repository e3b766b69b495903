/**
 * The ways to the other settings, in this order: sessions, artifacts, models and voice (on a server
 * of one's own), approvals and their rules, vault, children, wallet, integrations, skills,
 * messaging, AI data sharing.
 */
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import { HubLink } from "./HubLink";

export function LinksGroup() {
  const { t } = useI18n();
  return (
    <SettingsGroup>
      <HubLink title={t("Sessions")} href="/sessions" />
    </SettingsGroup>
  );
}
