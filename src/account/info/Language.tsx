import { useState } from "react";
import { Text } from "react-native";
import { resumeLiveNotifications } from "@/client/notifications/liveNotifications";
import { currentApiBase } from "@/client/server/apiBase";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { loadSessionToken } from "@/client/session/sessionToken";
import { setUiLocale } from "@/i18n/localeChoice";
import { UI_LOCALE_LABELS, UI_LOCALES } from "@/i18n/uiLocales";
import { useI18n } from "@/i18n/useI18n";
import { Checkmark } from "@/ui/controls/NativeSymbol";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { SettingsPage } from "../SettingsPage";

/** Chooses the language of the app on this device. */
export function Language() {
  const { t, locale } = useI18n();
  const { destructive } = useMobileTokens();
  const [switching, setSwitching] = useState(false);
  const [hasFailed, setHasFailed] = useState(false);
  const choose = async (next: string) => {
    if (next === locale || switching) return;
    setSwitching(true);
    setHasFailed(false);
    try {
      await setUiLocale(next);
      // Notifications speak the same language.
      loadSessionToken()
        .then((token) => resumeLiveNotifications(currentApiBase(), token, selectedSpaceId() ?? ""))
        .catch(() => {});
    } catch {
      setHasFailed(true);
    } finally {
      setSwitching(false);
    }
  };
  return (
    <SettingsPage>
      <SettingsGroup accessibilityLabel={t("Language")}>
        {UI_LOCALES.map((each) => (
          <SettingsRow
            key={each}
            title={UI_LOCALE_LABELS[each]}
            accessibilityState={{ selected: each === locale, disabled: switching }}
            disabled={switching}
            dimmed={switching}
            trailing={each === locale && <Checkmark />}
            onPress={() => void choose(each)}
          />
        ))}
      </SettingsGroup>
      {hasFailed && (
        <Text accessibilityRole="alert" style={[typeScale.secondary, { color: destructive }]}>
          {t("Could not change language")}
        </Text>
      )}
    </SettingsPage>
  );
}
