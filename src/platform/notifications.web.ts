import type { NotificationPermission, Notifications } from "./notifications";

/**
 * A page can ask for the permission, but nothing is pushed to it, so none is ever shown or tapped.
 * An installed page has a badge on its icon.
 */
const page = typeof document !== "undefined" && "Notification" in globalThis;

const named = (permission: globalThis.NotificationPermission): NotificationPermission =>
  permission === "default" ? "undetermined" : permission;

export const notifications: Notifications = {
  permission: async () => (page ? named(Notification.permission) : "denied"),
  requestPermission: async () => (page ? named(await Notification.requestPermission()) : "denied"),
  setForegroundDecision: () => {},
  shown: async () => [],
  dismiss: async () => {},
  pushProjectId: () => null,
  pushToken: async () => "",
  setBadge: async (count) => {
    if (!page || !("setAppBadge" in navigator)) return false;
    await navigator.setAppBadge(count);
    return true;
  },
  onResponse: () => () => {},
  lastResponse: () => null,
  clearLast: () => {},
};
