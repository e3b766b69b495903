/** Marks a bot's message as one step of the tutor. */
import { z } from "zod";
import { TUTOR_SUBJECTS } from "./kidsValues";

export const TutorSubjectSchema = z.enum(TUTOR_SUBJECTS);

export const TutorBlockSchema = z.object({
  kind: z.literal("tutor"),
  stage: z.enum(["hint", "check", "answer"]),
  /** Counted from 1. Both numbers belong to hints only. */
  hintIndex: z.int().min(0).nullable(),
  hintTotal: z.int().min(1).nullable(),
  subject: TutorSubjectSchema.nullable(),
  /** What the tutor says of the child's answer. */
  checkResult: z.enum(["correct", "partly", "incorrect"]).nullable(),
});
export type TutorBlock = z.infer<typeof TutorBlockSchema>;
