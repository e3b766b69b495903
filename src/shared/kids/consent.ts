/** Whether a parent may open kids mode to a child: of age, and agreed to the text in force. */
import { KIDS_CONSENT_VERSION, type PARENT_AGE_METHODS } from "@/contract/kids/kidsValues";

export type ParentAgeMethod = (typeof PARENT_AGE_METHODS)[number];

export const parentAgeMethod = (parent: {
  cpfBirthDateVerifiedAt?: Date | string | null;
}): ParentAgeMethod | null => (parent.cpfBirthDateVerifiedAt ? "cpf_birth_date" : null);

/** Why the consent does not hold; null when it does. */
export function checkGuardianConsent(consent: {
  version: string;
  ageMethod: ParentAgeMethod | null;
}): "consent_version_stale" | "age_assurance_required" | null {
  if (consent.version !== KIDS_CONSENT_VERSION) return "consent_version_stale";
  return consent.ageMethod ? null : "age_assurance_required";
}
