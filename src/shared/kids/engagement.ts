/** What is never done to keep a child in the app. */
import type { ChildFeatures } from "@/contract/kids/controls";

export const CHILD_ENGAGEMENT_RULES = {
  autoplay: false,
  rewardsForReturning: false,
  streaks: false,
  pressureNotifications: false,
  advertising: false,
  profilingForAds: false,
  thirdPartyAnalytics: false,
} as const;

/** A child hears only of the reminders that it has set, if it may set any. */
export const childNotificationAllowed = (
  kind: string,
  features: Pick<ChildFeatures, "routines">,
): boolean => kind === "routine_reminder" && features.routines;
