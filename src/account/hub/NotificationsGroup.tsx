/** What this device tells about while the app is closed. */
import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useRef, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import {
  canPostPromotedNotifications,
  DEFAULT_LIVE_NOTIFICATION_SETTINGS,
  getLiveNotificationSettings,
  hasLiveUpdateSettings,
  type LiveNotificationSettings,
  openLiveNotificationSettings,
  openPromotedNotificationSettings,
  setLiveNotificationSettings,
} from "@/client/notifications/liveNotifications";
import { registerPushToken } from "@/client/notifications/pushToken";
import { createQueuedSave, type QueuedSave } from "@/client/preferences/queuedSave";
import { useStore } from "@/client/screen/useStore";
import { currentApiBase } from "@/client/server/apiBase";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { loadSessionToken } from "@/client/session/sessionToken";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { appState } from "@/platform/appState";
import { notifications } from "@/platform/notifications";
import { createStore } from "@/shared/state/store";
import { LateRows, SettingsGroup, SettingsRow, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { PageError } from "@/ui/layout/PageMessages";

type Setting = keyof LiveNotificationSettings;

export function NotificationsGroup() {
  const { t } = useI18n();
  const { settings, loaded, error, change } = useNotificationSettings();
  const isBlocked = useNotificationsBlocked();
  const toggle = (setting: Setting, label: string, detail?: string) => (
    <SettingsSwitch
      label={label}
      detail={detail}
      value={settings[setting]}
      disabled={!loaded}
      onChange={(isOn) => change(setting, isOn)}
    />
  );
  const openSettings = () => void openLiveNotificationSettings().catch(() => {});
  const openLiveUpdates = () => void openPromotedNotificationSettings().catch(() => {});
  return (
    <>
      <SettingsGroup label={t("Notifications")} accessibilityLabel={t("Notifications")}>
        <LateRows>
          {isBlocked && (
            <SettingsRow
              title={t("Notifications")}
              detail={t("Android blocked notifications.")}
              onPress={openSettings}
            />
          )}
        </LateRows>
        {toggle("liveConnection", t("Live working status"))}
        {toggle("messages", t("Agent messages"), t("Replies and completed work"))}
        {toggle("scheduledTasks", t("Scheduled tasks"))}
        {toggle("needsAttention", t("Needs attention"), t("Questions, approvals, takeover"))}
        {hasLiveUpdateSettings() && (
          <SettingsRow title={t("Live update settings")} onPress={openLiveUpdates} />
        )}
        <SettingsRow title={t("Notification settings")} onPress={openSettings} />
      </SettingsGroup>
      <PageError>{error}</PageError>
    </>
  );
}

function useNotificationSettings() {
  const [settings, setSettings] = useState(DEFAULT_LIVE_NOTIFICATION_SETTINGS);
  const [loaded, setLoaded] = useState(false);
  const [error, setError] = useState<string>();
  const queue = useRef<QueuedSave<LiveNotificationSettings>>(undefined);
  useEffect(() => {
    getLiveNotificationSettings()
      .then(setSettings, () => {})
      .finally(() => setLoaded(true));
  }, []);
  const change = (setting: Setting, isOn: boolean) => {
    queue.current ??= createQueuedSave(settings, {
      save: storeSettings,
      onChange: setSettings,
      equals: isSameSettings,
      onSaved: afterSave,
      onError: (failure) => setError(errorText(failure, t("Could not update notifications"))),
    });
    setError(undefined);
    queue.current.update({ ...settings, [setting]: isOn });
  };
  return { settings, loaded, error, change };
}

const isSameSettings = (a: LiveNotificationSettings, b: LiveNotificationSettings) =>
  (Object.keys(a) as Setting[]).every((setting) => a[setting] === b[setting]);

const storeSettings = async (settings: LiveNotificationSettings) =>
  setLiveNotificationSettings(
    settings,
    currentApiBase(),
    await loadSessionToken(),
    selectedSpaceId() ?? "",
  );

/** Android has one more permission for what stays in view while a bot works. */
async function afterSave({ liveConnection }: LiveNotificationSettings) {
  if (liveConnection && !(await canPostPromotedNotifications())) {
    await openPromotedNotificationSettings();
  }
  await registerPushToken();
}

/** Whether notifications were blocked at the last visit, so that the row is there at once. */
const blocked = createStore(false);

/** Read again whenever the user comes back, perhaps from the system's settings. */
function useNotificationsBlocked(): boolean {
  useFocusEffect(
    useCallback(() => {
      let isFocused = true;
      const read = () =>
        notifications.permission().then(
          (permission) => isFocused && blocked.set(permission === "denied"),
          () => {},
        );
      void read();
      const stop = appState.subscribe((state) => state === "active" && void read());
      return () => {
        isFocused = false;
        stop();
      };
    }, []),
  );
  return useStore(blocked);
}
