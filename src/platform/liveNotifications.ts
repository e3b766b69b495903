import { requireOptionalNativeModule } from "expo";

/**
 * The part of the app's own module that follows the server while no screen is open and posts
 * notifications by itself. Null in a build without it, also where the module only serves calls.
 *
 * Addresses are origins without a path; an empty text stands for no token or no space.
 */
export type LiveNotifications = {
  /** What the user's own server wants with each request, told before `resume` and `setSettings`. */
  setHeaders?: (headers: Record<string, string>) => Promise<void>;
  resume: (server: string, token: string, spaceId: string, locale: string) => Promise<void>;
  getSettings: () => Promise<LiveNotificationSettings>;
  setSettings: (
    settings: LiveNotificationSettings,
    server: string,
    token: string,
    spaceId: string,
    locale: string,
  ) => Promise<void>;
  /**
   * Shows nothing while a child may have the phone, and clears what is shown. Lasts until the app says
   * otherwise, also while it doesn't run.
   */
  rest?: (isResting: boolean) => Promise<void>;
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
