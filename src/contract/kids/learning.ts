/** What a child did: single activities, weekly reports and photos of homework. */
import { z } from "zod";
import { Id, IsoDate } from "../base/records";
import { text } from "../base/text";
import { ChildVisibilitySchema } from "./controls";
import { TutorSubjectSchema } from "./tutorBlock";

/**
 * Whole and never negative; zero is allowed.
 */
const Count = z.int().min(0);
/**
 * The base of several inputs below. `extend` returns a new schema, so adding a field to one input
 * leaves the others alone.
 */
const ProfileIdInput = z.object({ profileId: Id });

/**
 * The four nullable fields must be present for every kind of activity, and the schema does not tie
 * any of them to a certain kind.
 */
export const ActivityItemSchema = z.object({
  id: Id,
  at: IsoDate,
  kind: z.enum(["chat", "session", "blocked"]),
  subject: TutorSubjectSchema.nullable(),
  minutes: Count.nullable(),
  text: z.string().nullable(),
  summary: z.string().nullable(),
});
export type ActivityItem = z.infer<typeof ActivityItemSchema>;

/**
 * Without `days` the list covers 7; 0 and 31 are refused, not clamped.
 */
export const ActivityListInputSchema = ProfileIdInput.extend({
  days: z.int().min(1).max(30).default(7),
});
/**
 * `visibility` travels with the items, so the screen need not fetch the controls to know which
 * view it has.
 */
export const ActivityListSchema = z.object({
  visibility: ChildVisibilitySchema,
  items: z.array(ActivityItemSchema),
});
/** Erases the conversations. The profile, its reports and its alerts stay. */
export const ActivityClearInputSchema = ProfileIdInput;

/**
 * Each field is checked by itself. That the total agrees with `days`, and that the lists are in
 * the stated order, is up to whoever builds the report.
 */
export const ReportSummarySchema = z.object({
  id: Id,
  profileId: Id,
  periodStart: IsoDate,
  periodEnd: IsoDate,
  totalMinutes: Count,
  /** Local days, such as "2026-03-01", in order. */
  days: z.array(z.object({ date: z.string(), minutes: Count })),
  /** The most frequent first. */
  subjects: z.array(z.object({ subject: TutorSubjectSchema, count: Count })),
  safetyAlertCount: Count,
  /** Only for a parent who sees summaries instead of the conversations. */
  summaries: z.array(z.string()).nullable(),
});
export type ReportSummary = z.infer<typeof ReportSummarySchema>;

export const ReportListInputSchema = ProfileIdInput;
export const ReportListSchema = z.object({ items: z.array(ReportSummarySchema) });
export const ReportGetInputSchema = z.object({ reportId: Id });
export const ReportDeleteInputSchema = ReportGetInputSchema;

/**
 * Counts base64 characters, not bytes. Four characters carry three bytes, so 6,000,000 of them
 * hold a photo of at most 4,500,000 bytes.
 */
export const HOMEWORK_PHOTO_MAX_BASE64 = 6_000_000;
const PhotoType = z.enum(["image/jpeg", "image/png", "image/webp"]);

export const HomeworkUploadInputSchema = z.object({
  mimeType: PhotoType,
  imageBase64: text({ min: 1, max: HOMEWORK_PHOTO_MAX_BASE64 }),
});
/**
 * A refused photo is an ordinary result, not an error. `photoId` exists only on "accepted", so
 * callers must check `status` before they read it.
 */
export const HomeworkResultSchema = z.discriminatedUnion("status", [
  z.object({ status: z.literal("accepted"), photoId: Id }),
  z.object({ status: z.literal("rejected_safety") }),
  z.object({ status: z.literal("disabled") }),
]);
export type HomeworkResult = z.infer<typeof HomeworkResultSchema>;

/**
 * Describes a stored photo without its image data, which keeps lists small.
 */
export const HomeworkPhotoSchema = z.object({
  id: Id,
  profileId: Id,
  mimeType: PhotoType,
  byteSize: Count,
  createdAt: IsoDate,
});
export const HomeworkPhotoListInputSchema = ProfileIdInput;
export const HomeworkPhotoListSchema = z.object({ items: z.array(HomeworkPhotoSchema) });
export const HomeworkPhotoDeleteInputSchema = z.object({ photoId: Id });
