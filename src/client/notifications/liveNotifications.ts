/**
 * The road to the app's own notification module, which follows the server by itself while the app
 * sleeps. It has to know the server, the session, the space and the language at every change.
 */
import { getActiveUiLocale } from "@/i18n/activeLocale";
import { t } from "@/i18n/translate";
import { appInfo } from "@/platform/appInfo";
import { type LiveNotificationSettings, liveNotifications } from "@/platform/liveNotifications";
import { notifications } from "@/platform/notifications";
import { normalizeApiBase } from "../server/serverAddress";
import { serverHeaders } from "../server/serverHeaders";

export type { LiveNotificationSettings };

export const DEFAULT_LIVE_NOTIFICATION_SETTINGS: LiveNotificationSettings = {
  liveConnection: false,
  messages: true,
  scheduledTasks: true,
  needsAttention: true,
};

export async function resumeLiveNotifications(
  apiBase: string,
  token: string,
  spaceId: string,
): Promise<void> {
  if (!liveNotifications || !token) return;
  const server = normalizeApiBase(apiBase);
  if (!server.ok) return;
  // Both at once, so that no other server's headers come in between.
  await Promise.all([
    liveNotifications.setHeaders?.(serverHeaders(apiBase)),
    liveNotifications.resume(server.url, token, spaceId, getActiveUiLocale()),
  ]);
}

/** `signedOut` tells the module to forget the session that it works for. */
export async function stopLiveNotifications(signedOut = false): Promise<void> {
  await liveNotifications?.stop(signedOut);
}

export async function getLiveNotificationSettings(): Promise<LiveNotificationSettings> {
  return liveNotifications?.getSettings() ?? DEFAULT_LIVE_NOTIFICATION_SETTINGS;
}

export async function setLiveNotificationSettings(
  settings: LiveNotificationSettings,
  apiBase: string,
  token: string,
  spaceId: string,
): Promise<void> {
  if (!liveNotifications) return;
  const server = normalizeApiBase(apiBase);
  if (!server.ok) throw new Error(server.error);
  if (settings.liveConnection && !(await mayNotify())) {
    throw new Error(t("Android blocked notifications."));
  }
  await Promise.all([
    liveNotifications.setHeaders?.(serverHeaders(apiBase)),
    liveNotifications.setSettings(settings, server.url, token, spaceId, getActiveUiLocale()),
  ]);
}

/** Asks for the permission where the user has not decided yet. */
export async function mayNotify(): Promise<boolean> {
  if ((await notifications.permission()) === "granted") return true;
  return (await notifications.requestPermission()) === "granted";
}

export async function openLiveNotificationSettings(): Promise<void> {
  await liveNotifications?.openSettings();
}

export async function canPostPromotedNotifications(): Promise<boolean> {
  return liveNotifications?.canPostPromotedNotifications() ?? true;
}

const FIRST_API_LEVEL_WITH_LIVE_UPDATES = 36;

export function hasLiveUpdateSettings(): boolean {
  if (!liveNotifications) return false;
  const known = liveNotifications.hasPromotedSettings?.();
  return known ?? (appInfo.androidApiLevel ?? 0) >= FIRST_API_LEVEL_WITH_LIVE_UPDATES;
}

export async function openPromotedNotificationSettings(): Promise<void> {
  await liveNotifications?.openPromotedSettings();
}
