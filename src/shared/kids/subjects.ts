/** The school subjects of the tutor. */
import { TUTOR_SUBJECTS, type TutorSubject } from "@/contract/kids/kidsValues";

export const KIDS_SUBJECT_LABELS: Readonly<Record<TutorSubject, string>> = {
  matematica: "Matemática",
  portugues: "Português",
  ciencias: "Ciências",
  historia: "História",
  geografia: "Geografia",
  ingles: "Inglês",
  outras: "Outras matérias",
};

export const parseKidsSubject = (value: unknown): TutorSubject | null =>
  TUTOR_SUBJECTS.find((subject) => subject === value) ?? null;
