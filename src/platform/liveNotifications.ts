import { requireOptionalNativeModule } from "expo";

/**
 * The part of the app's own module that follows the server while no screen is open and posts
 * notifications by itself. Null in a build without it, also where the module only serves calls.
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
};

export type LiveNotificationSettings = {
  liveConnection: boolean;
  messages: boolean;
  scheduledTasks: boolean;
  needsAttention: boolean;
};

const module = requireOptionalNativeModule<Partial<LiveNotifications>>("TuviNotifications");

export const liveNotifications = module?.resume ? (module as LiveNotifications) : null;
