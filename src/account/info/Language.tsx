import { useState } from "react";
import { resumeLiveNotifications } from "@/client/notifications/liveNotifications";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { currentApiBase } from "@/client/server/apiBase";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { loadSessionToken } from "@/client/session/sessionToken";
import { setUiLocale } from "@/i18n/localeChoice";
import { UI_LOCALE_LABELS, UI_LOCALES } from "@/i18n/uiLocales";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";

/** Chooses the language of the app on this device. */
export function Language() {
  const { t, locale } = useI18n();
  const { busy: switching, run } = useOneAtATime();
  const [hasFailed, setHasFailed] = useState(false);
  const change = async (next: string) => {
    setHasFailed(false);
    try {
      await setUiLocale(next);
    } catch {
      return setHasFailed(true);
    }
    await restartNotifications().catch(() => {});
  };
  return (
    <SettingsPage>
      <SettingsGroup accessibilityLabel={t("Language")}>
        {UI_LOCALES.map((each) => (
          <SettingsRow
            key={each}
            title={UI_LOCALE_LABELS[each]}
            checked={each === locale}
            disabled={switching}
            dimmed={switching}
            onPress={() => each !== locale && void run(() => change(each))}
          />
        ))}
      </SettingsGroup>
      <ErrorText align="center">{hasFailed ? t("Could not change language") : undefined}</ErrorText>
    </SettingsPage>
  );
}

/** Notifications speak the language in which their module was started. */
async function restartNotifications() {
  const token = await loadSessionToken();
  await resumeLiveNotifications(currentApiBase(), token, selectedSpaceId() ?? "");
}
