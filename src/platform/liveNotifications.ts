import { requireOptionalNativeModule } from "expo";

/**
 * The app's own module that follows the server while no screen is open, posts notifications by
 * itself, and keeps a call running in the background. Null in a build without it.
 *
 * Addresses are origins without a path; an empty text stands for no token or no space.
 */
export type LiveNotifications = {
  resume: (server: string, token: string, spaceId: string, locale: string) => Promise<void>;
  getSettings: () => Promise<LiveNotificationSettings>;
  setSettings: (
    settings: LiveNotificationSettings,
    server: string,
    token: string,
    spaceId: string,
    locale: string,
  ) => Promise<void>;
  /** True when the session ends for good. */
  stop: (clearing: boolean) => Promise<void>;
  setOpenThread: (botId: string | null, threadId: string | null) => Promise<void>;
  openSettings: () => Promise<void>;
  canPostPromotedNotifications: () => Promise<boolean>;
  hasPromotedSettings?: () => boolean;
  openPromotedSettings: () => Promise<void>;
  /** True once the call runs as a foreground service. */
  startCall: (botName: string) => Promise<boolean>;
  stopCall: () => Promise<void>;
};

export type LiveNotificationSettings = {
  liveConnection: boolean;
  messages: boolean;
  scheduledTasks: boolean;
  needsAttention: boolean;
};

export const liveNotifications =
  requireOptionalNativeModule<LiveNotifications>("TuviNotifications");
