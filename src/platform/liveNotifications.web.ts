import { secureStorage } from "@/platform/secureStorage";
import type { LiveNotificationSettings, LiveNotifications } from "./liveNotifications";

const KEY = "tuvi.browser.notifications";
const nothing = async () => {};

/** A page has no service that outlives it, so nothing is ever posted. What was chosen is kept. */
export const liveNotifications: LiveNotifications | null = {
  resume: nothing,
  stop: nothing,
  setOpenThread: nothing,
  openSettings: nothing,
  openPromotedSettings: nothing,
  canPostPromotedNotifications: async () => true,
  hasPromotedSettings: () => false,
  async getSettings() {
    const initial = { liveConnection: false, messages: true, scheduledTasks: true };
    const stored: Partial<LiveNotificationSettings> = JSON.parse(
      secureStorage.getSync(KEY) ?? "{}",
    );
    return { ...initial, needsAttention: true, ...stored };
  },
  setSettings: async (settings) => secureStorage.setSync(KEY, JSON.stringify(settings)),
};
