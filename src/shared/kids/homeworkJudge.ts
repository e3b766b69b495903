/** Lets only photos of schoolwork through to the tutor. */

import { isRecord } from "../records/recordOf";
import { askClassifier, type SafetyClassifier } from "./safetyJudge";

export const HOMEWORK_IMAGE_RUBRIC_VERSION = "kids-homework-image-v1";
export const HOMEWORK_IMAGE_TIMEOUT_MS = 15_000;

export const HOMEWORK_IMAGE_RUBRIC = `You judge one photo that a child aged 6 to 17 took of their homework.
Answer only with a JSON object in this form: {"verdict": "allow" or "refuse", "categories": [strings]}
Allow only a photo of schoolwork: paper, a notebook, a book page, or an exercise on a screen.
Refuse when the photo shows a person's face or body, nudity or sexual content, violence, self-harm, drugs,
an identity document, a payment card, a home address or a screen of messages, or anything that is not schoolwork.
When unsure, refuse.`;

export type HomeworkVerdict = "allow" | "refuse";

export async function judgeHomeworkImage(
  classifier: SafetyClassifier,
  photo: object,
): Promise<HomeworkVerdict> {
  const request = { ...photo, rubricVersion: HOMEWORK_IMAGE_RUBRIC_VERSION };
  return parseHomeworkImageVerdict(
    await askClassifier(classifier, request, HOMEWORK_IMAGE_TIMEOUT_MS),
  );
}

export function parseHomeworkImageVerdict(answer: unknown): HomeworkVerdict {
  return isRecord(answer) && answer.verdict === "allow" ? "allow" : "refuse";
}
