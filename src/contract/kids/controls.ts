/** What the parent lets a child do, and what the child sees of it. */
import { z } from "zod";
import { Id } from "../base/records";
import { text } from "../base/text";
import { CHILD_CONTENT_LEVELS, CHILD_VISIBILITY } from "./kidsValues";
import { ChildProfileSchema } from "./profiles";

export const ChildContentLevelSchema = z.enum(CHILD_CONTENT_LEVELS);
export const ChildVisibilitySchema = z.enum(CHILD_VISIBILITY);

/** A time of day, such as "07:00". */
export const HH_MM = z.string().regex(/^(?:[01][0-9]|2[0-3]):[0-5][0-9]$/);

export const ChildFeaturesSchema = z.object({
  computer: z.boolean(),
  web: z.boolean(),
  /** Reminders inside the app only. */
  routines: z.boolean(),
  voice: z.boolean(),
  homeworkPhoto: z.boolean(),
});
export type ChildFeatures = z.infer<typeof ChildFeaturesSchema>;

const changeable = {
  features: ChildFeaturesSchema,
  dailyLimitMinutes: z.int().min(15).max(480),
  /** Runs past midnight when it starts later than it ends. */
  quietHours: z.object({ start: HH_MM, end: HH_MM }),
  contentLevel: ChildContentLevelSchema,
  /** Subjects in which the tutor may give the answer. In all others it gives hints. */
  directAnswerSubjects: z.array(text({ min: 1, max: 40 })).max(12),
  allowedSkillIds: z.array(Id).max(20),
};

export const ChildControlsSchema = z.object({
  profileId: Id,
  /** Grows by one with every change. */
  version: z.int().min(0),
  visibility: ChildVisibilitySchema,
  ...changeable,
});
export type ChildControls = z.infer<typeof ChildControlsSchema>;

/** What is absent stays as it is. */
export const ChildControlsPatchSchema = z
  .strictObject({ ...changeable, features: ChildFeaturesSchema.partial() })
  .partial();
export type ChildControlsPatch = z.infer<typeof ChildControlsPatchSchema>;

export const ControlsGetInputSchema = z.object({ profileId: Id });
export const ControlsUpdateInputSchema = z.object({
  profileId: Id,
  /** The version that the change was made from, so that a newer one is never overwritten. */
  expectedVersion: z.int().min(0),
  patch: ChildControlsPatchSchema,
});

export const ChildMeSchema = z.object({
  profile: ChildProfileSchema,
  botId: Id,
  features: ChildFeaturesSchema,
  dailyLimitMinutes: z.int().min(0),
  usedTodayMinutes: z.int().min(0),
  quietNow: z.boolean(),
  visibility: ChildVisibilitySchema,
});
export type ChildMe = z.infer<typeof ChildMeSchema>;
