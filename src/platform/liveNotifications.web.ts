import type { LiveNotifications } from "./liveNotifications";

/** A page has no service that outlives it. */
export const liveNotifications: LiveNotifications | null = null;
