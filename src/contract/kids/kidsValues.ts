/** Kids mode in plain values, for the screens and for what guards a child's requests. */

export const CHILD_MIN_AGE = 6;
export const CHILD_MAX_AGE = 17;
export const CHILD_NAME_MAX = 24;

export const AGE_BANDS = ["6-9", "10-12", "13-15", "16-17"] as const;
export type AgeBand = (typeof AGE_BANDS)[number];

export const CHILD_AVATAR_IDS = [
  "onca",
  "coruja",
  "tucano",
  "tartaruga",
  "golfinho",
  "raposa",
  "pinguim",
  "coelho",
  "foca",
  "lobo",
  "sapo",
  "abelha",
] as const;
export type ChildAvatarId = (typeof CHILD_AVATAR_IDS)[number];

export const CHILD_TOKEN_HEADER = "x-tuvi-child-token";
export const KIDS_PIN_LOCKED_CODE = "pin_locked";
/** A change to the controls that was made from an old version of them. */
export const KIDS_CONFLICT_CODE = "controls_conflict";
export const KIDS_CONSENT_VERSION = "kids-consent-v1";
/** How the service knows that the parent is an adult. */
export const PARENT_AGE_METHODS = ["cpf_birth_date"] as const;

/** Counts the age that the child has reached for certain in that year, whatever its birthday. */
export function ageBandFor(birthYear: number, year: number): AgeBand | null {
  const age = year - birthYear - 1;
  if (age < CHILD_MIN_AGE || age > CHILD_MAX_AGE) return null;
  if (age <= 9) return "6-9";
  if (age <= 12) return "10-12";
  return age <= 15 ? "13-15" : "16-17";
}

export const CHILD_CONTENT_LEVELS = ["kids", "teen"] as const;
export type ChildContentLevel = (typeof CHILD_CONTENT_LEVELS)[number];

/** What the parent sees of the conversations: all of them, or summaries and alerts. */
export const CHILD_VISIBILITY = ["full", "summary"] as const;
export type ChildVisibility = (typeof CHILD_VISIBILITY)[number];

export const visibilityForBand = (band: AgeBand): ChildVisibility =>
  band === "6-9" || band === "10-12" ? "full" : "summary";

export const TUTOR_SUBJECTS = [
  "matematica",
  "portugues",
  "ciencias",
  "historia",
  "geografia",
  "ingles",
  "outras",
] as const;
export type TutorSubject = (typeof TUTOR_SUBJECTS)[number];
