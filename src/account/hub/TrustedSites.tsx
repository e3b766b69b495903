/** Sites whose links open without a question. */
import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import {
  loadTrustedLinkSites,
  removeTrustedLinkSite,
  useTrustedLinkSites,
} from "@/client/cache/trustedLinkSites";
import { alertFailure } from "@/client/errors/alertFailure";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import { SettingsMenuRow } from "@/ui/controls/SettingsMenuRow";

export function TrustedSites() {
  const { t } = useI18n();
  const sites = useTrustedLinkSites();
  useFocusEffect(
    useCallback(() => {
      loadTrustedLinkSites().catch(() => {});
    }, []),
  );
  const remove = (site: string) =>
    removeTrustedLinkSite(site).catch((error) => alertFailure(t("Could not continue"), error));
  return (
    <SettingsGroup label={t("Trusted sites")} accessibilityLabel={t("Trusted sites")}>
      {sites.map((site) => (
        <SettingsMenuRow
          key={site}
          title={site}
          actions={[{ id: "remove", title: t("Remove"), attributes: { destructive: true } }]}
          onAction={() => void remove(site)}
        />
      ))}
    </SettingsGroup>
  );
}
