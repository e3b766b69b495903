/** What a child may do to begin with, and the changes that a parent may make. */
import {
  type ChildControls,
  type ChildControlsPatch,
  ChildControlsPatchSchema,
  type ChildFeatures,
} from "@/contract/kids/controls";
import {
  type AgeBand,
  type ChildContentLevel,
  visibilityForBand,
} from "@/contract/kids/kidsValues";
import {
  isYoungerChildBand,
  KIDS_DAILY_LIMIT_DEFAULT_MINUTES,
  KIDS_DAILY_LIMIT_MAX_MINUTES,
  KIDS_QUIET_MIN_MINUTES,
  quietWindowMinutes,
} from "./bandLimits";
import { parseKidsSubject } from "./subjects";

export const KIDS_QUIET_DEFAULT = { start: "21:00", end: "07:00" } as const;

export const defaultContentLevel = (band: AgeBand): ChildContentLevel =>
  isYoungerChildBand(band) ? "kids" : "teen";

export const defaultChildFeatures = (): ChildFeatures => ({
  computer: false,
  web: false,
  routines: true,
  voice: false,
  homeworkPhoto: false,
});

export function defaultChildControls({
  profileId,
  ageBand,
}: {
  profileId: string;
  ageBand: AgeBand;
}): ChildControls {
  return {
    profileId,
    version: 0,
    features: defaultChildFeatures(),
    dailyLimitMinutes: KIDS_DAILY_LIMIT_DEFAULT_MINUTES[ageBand],
    quietHours: { ...KIDS_QUIET_DEFAULT },
    visibility: visibilityForBand(ageBand),
    contentLevel: defaultContentLevel(ageBand),
    directAnswerSubjects: [],
    allowedSkillIds: [],
  };
}

export type ControlsPatchCode =
  | "stale_version"
  | "invalid_patch"
  | "computer_not_for_band"
  | "homework_not_available"
  | "content_level_not_for_band"
  | "limit_out_of_range"
  | "quiet_hours_invalid"
  | "quiet_hours_too_short"
  | "unknown_subject";

type PatchResult = { ok: true; controls: ChildControls } | { ok: false; code: ControlsPatchCode };

interface ControlsChange {
  current: ChildControls;
  ageBand: AgeBand;
  /** The version that the parent saw when making the change. */
  expectedVersion: number;
  patch: unknown;
}

export function applyChildControlsPatch(change: ControlsChange): PatchResult {
  const { current, ageBand, expectedVersion } = change;
  if (expectedVersion !== current.version) return { ok: false, code: "stale_version" };
  const patch = ChildControlsPatchSchema.safeParse(change.patch).data;
  if (!patch) return { ok: false, code: "invalid_patch" };
  const code = brokenRule(patch, ageBand);
  return code ? { ok: false, code } : { ok: true, controls: patchedControls(current, patch) };
}

function brokenRule(patch: ChildControlsPatch, band: AgeBand): ControlsPatchCode | undefined {
  const { features, contentLevel, dailyLimitMinutes, quietHours, directAnswerSubjects } = patch;
  const isYounger = isYoungerChildBand(band);
  if (features?.computer && isYounger) return "computer_not_for_band";
  if (features?.homeworkPhoto) return "homework_not_available";
  if (contentLevel === "teen" && isYounger) return "content_level_not_for_band";
  if ((dailyLimitMinutes ?? 0) > KIDS_DAILY_LIMIT_MAX_MINUTES[band]) return "limit_out_of_range";
  if (quietHours) {
    const minutes = quietWindowMinutes(quietHours.start, quietHours.end);
    if (minutes === 0) return "quiet_hours_invalid";
    if (minutes < KIDS_QUIET_MIN_MINUTES[band]) return "quiet_hours_too_short";
  }
  return directAnswerSubjects?.every(parseKidsSubject) === false ? "unknown_subject" : undefined;
}

/** Every accepted change makes a new version, also one that changes nothing. */
export function patchedControls(current: ChildControls, patch: ChildControlsPatch): ChildControls {
  const { features = {}, ...changes } = patch;
  return {
    ...current,
    ...given(changes),
    features: { ...current.features, ...given(features) },
    version: current.version + 1,
  };
}

/** A member that is there without a value changes nothing, like one that is absent. */
const given = <Changes extends object>(changes: Changes) =>
  Object.fromEntries(Object.entries(changes).filter(([, value]) => value !== undefined)) as Changes;

/** What is never done to keep a child in the app. */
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
