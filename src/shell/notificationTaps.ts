/** Opens the chat of a notification that was tapped, once for each tap. */
import { useEffect } from "react";
import { isChildSessionActive } from "@/client/session/childSession";
import { loadSessionToken } from "@/client/session/sessionToken";
import { type NotificationResponse, notifications } from "@/platform/notifications";
import { openChatOnce } from "@/ui/navigation/openChatOnce";
import { closeSettingsSheet } from "@/ui/navigation/settingsSheet";
import { notificationOpenTarget, occurrenceKey } from "./notificationRoutes";

/** Taps are reported as they happen and again as the latest one. */
const handled = new Set<string>();

export async function openNotificationResponse(
  response: NotificationResponse | null,
): Promise<boolean> {
  const key = response && occurrenceKey(response);
  if (!key || handled.has(key)) return false;
  const route = response.isTap ? notificationOpenTarget(response.data) : null;
  if (!route) return false;
  handled.add(key);
  try {
    const signedIn = (await loadSessionToken()) !== "";
    // A tap must not lead a child past the family PIN, and not open by itself later on.
    const mayOpen = signedIn && !isChildSessionActive();
    if (mayOpen) {
      closeSettingsSheet();
      openChatOnce(route);
    } else {
      handled.delete(key);
    }
    const last = notifications.lastResponse();
    if (last && occurrenceKey(last) === key) notifications.clearLast();
    return mayOpen;
  } catch {
    handled.delete(key);
    return false;
  }
}

export function useNotificationResponses(enabled: boolean) {
  useEffect(() => {
    if (!enabled) return;
    const stop = notifications.onResponse((response) => void openNotificationResponse(response));
    void openNotificationResponse(notifications.lastResponse());
    return stop;
  }, [enabled]);
}
