import Constants from "expo-constants";
import * as Device from "expo-notifications";

/** The system's notifications about this app, those that the server pushes included. */
export type Notifications = {
  permission: () => Promise<NotificationPermission>;
  requestPermission: () => Promise<NotificationPermission>;
  /** Whether one that arrives while the app is open appears. None makes a sound then. */
  setForegroundDecision: (isShown: (data: NotificationData) => boolean) => void;
  /** The notifications that the user sees in the list now. */
  shown: () => Promise<{ id: string; data: NotificationData }[]>;
  dismiss: (id: string) => Promise<void>;
  /** Null in a build that was not set up for pushing. */
  pushProjectId: () => string | null;
  pushToken: (projectId: string) => Promise<string>;
  /** The number on the app's icon. False when the launcher shows none. */
  setBadge: (count: number) => Promise<boolean>;
  onResponse: (listener: (response: NotificationResponse) => void) => () => void;
  /** The latest response, such as the tap that started the app. */
  lastResponse: () => NotificationResponse | null;
  clearLast: () => void;
};

export type NotificationPermission = "granted" | "denied" | "undetermined";
export type NotificationData = Record<string, unknown>;
export type NotificationResponse = {
  /** The notification's, which pushed ones may share. */
  id: string;
  data: unknown;
  /** A plain tap, and not one of the notification's buttons. */
  isTap: boolean;
};

const responseOf = (response: Device.NotificationResponse): NotificationResponse => ({
  id: response.notification.request.identifier,
  data: response.notification.request.content.data,
  isTap: response.actionIdentifier === Device.DEFAULT_ACTION_IDENTIFIER,
});

export const notifications: Notifications = {
  permission: async () => (await Device.getPermissionsAsync()).status,
  requestPermission: async () => (await Device.requestPermissionsAsync()).status,
  setForegroundDecision: (isShown) =>
    Device.setNotificationHandler({
      handleNotification: async ({ request }) => {
        const shown = isShown(request.content.data ?? {});
        return {
          shouldShowBanner: shown,
          shouldShowList: shown,
          shouldPlaySound: false,
          shouldSetBadge: false,
        };
      },
    }),
  shown: async () =>
    (await Device.getPresentedNotificationsAsync()).map(({ request }) => ({
      id: request.identifier,
      data: request.content.data ?? {},
    })),
  dismiss: (id) => Device.dismissNotificationAsync(id),
  pushProjectId: () =>
    Constants.easConfig?.projectId ?? Constants.expoConfig?.extra?.eas?.projectId ?? null,
  pushToken: async (projectId) => (await Device.getExpoPushTokenAsync({ projectId })).data,
  setBadge: (count) => Device.setBadgeCountAsync(count),
  onResponse: (listener) => {
    const subscription = Device.addNotificationResponseReceivedListener((response) =>
      listener(responseOf(response)),
    );
    return () => subscription.remove();
  },
  lastResponse: () => {
    const response = Device.getLastNotificationResponse();
    return response ? responseOf(response) : null;
  },
  clearLast: () => Device.clearLastNotificationResponse(),
};
