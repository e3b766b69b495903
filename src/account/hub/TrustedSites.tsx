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
import { MenuView } from "@/ui/controls/MenuView";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { useResolvedAppearance } from "@/ui/theme/useTheme";

export function TrustedSites() {
  const { t } = useI18n();
  const colorScheme = useResolvedAppearance();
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
        <MenuView
          key={site}
          isRow
          colorScheme={colorScheme}
          actions={[{ id: "remove", title: t("Remove"), attributes: { destructive: true } }]}
          onPressAction={() => void remove(site)}
        >
          <SettingsRow title={site} accessibilityRole="button" />
        </MenuView>
      ))}
    </SettingsGroup>
  );
}
