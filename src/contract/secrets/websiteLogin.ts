/**
 * The login to a website: a few labelled values that are kept as one secret, and the card on which a
 * user fills them in.
 */
import { z } from "zod";
import { text } from "../base/text";

/** Longest value of any secret that a bot may use. */
export const BOT_SECRET_VALUE_MAX_LENGTH = 16_384;
export const LOGIN_FIELD_LIMIT = 8;
export const LOGIN_USERNAME_MAX_LENGTH = 512;
const LOGIN_VALUE_MAX_LENGTH = 4096;

export const DEFAULT_LOGIN_FIELD_LABELS = ["Username", "Password"] as const;

export const LoginFieldLabel = text({ trim: true, min: 1, max: 64 });

export const LoginFieldInput = z.object({
  label: LoginFieldLabel,
  value: text({ max: LOGIN_VALUE_MAX_LENGTH }),
  /** Masked on the screen, and kept exactly as typed. */
  hidden: z.boolean(),
});
export type LoginFieldInput = z.infer<typeof LoginFieldInput>;

export const LoginField = LoginFieldInput.transform((field) =>
  field.hidden ? field : { ...field, value: field.value.trim() },
).refine((field) => field.value !== "", { path: ["value"], error: "Enter a value" });

const DIFFERENT_LABELS = "Give each field a different label";

export const LoginFieldLabels = z
  .array(LoginFieldLabel)
  .min(1)
  .max(LOGIN_FIELD_LIMIT)
  .refine(areDistinctLabels, DIFFERENT_LABELS);

export const LoginSecretValue = z
  .object({ fields: z.array(LoginField).min(1).max(LOGIN_FIELD_LIMIT) })
  .refine(({ fields }) => areDistinctLabels(fields.map((field) => field.label)), DIFFERENT_LABELS)
  .refine((login) => JSON.stringify(login).length <= BOT_SECRET_VALUE_MAX_LENGTH, {
    error: "This login is too long",
  });
export type LoginSecretValue = z.infer<typeof LoginSecretValue>;

/** An older form of a stored login. */
const UsernamePasswordSecret = z.object({
  username: text({ min: 1, max: LOGIN_USERNAME_MAX_LENGTH }),
  password: text({ min: 1, max: LOGIN_VALUE_MAX_LENGTH }),
});

export function sameLoginFieldLabel(a: string, b: string): boolean {
  return labelKey(a) === labelKey(b);
}

function areDistinctLabels(labels: string[]): boolean {
  return new Set(labels.map(labelKey)).size === labels.length;
}

function labelKey(label: string): string {
  return label.trim().toLowerCase();
}

/** The text under which a login is stored. Fails for a login that breaks a rule. */
export function encodeLoginSecret(value: LoginSecretValue): string {
  return JSON.stringify(LoginSecretValue.parse(value));
}

export function decodeLoginSecret(text: string): LoginSecretValue {
  const stored: unknown = JSON.parse(text);
  const plain = UsernamePasswordSecret.safeParse(stored);
  if (!plain.success) return LoginSecretValue.parse(stored);
  return defaultLogin(plain.data.username, plain.data.password);
}

function defaultLogin(username: string, password: string): LoginSecretValue {
  const [first, second] = DEFAULT_LOGIN_FIELD_LABELS;
  return {
    fields: [
      { label: first, value: username, hidden: false },
      { label: second, value: password, hidden: true },
    ],
  };
}

/** The empty fields of a card that asks for a login. Only what identifies an account is shown. */
export function loginCardFields(
  labels: readonly string[] = DEFAULT_LOGIN_FIELD_LABELS,
): LoginFieldInput[] {
  return labels.map((label) => ({ label, value: "", hidden: !isIdentifierLabel(label) }));
}

interface LoginAnswer {
  answer: string;
  fields?: LoginFieldInput[];
  username?: string;
}

/** Nothing unless the answer fills in exactly the fields that were asked for. */
export function loginAnswerValue(
  labels: readonly string[] = DEFAULT_LOGIN_FIELD_LABELS,
  { answer, fields, username }: LoginAnswer,
): LoginSecretValue | undefined {
  if (fields && (answer !== "" || username !== undefined)) return undefined;
  const login = username === undefined ? { fields } : defaultLogin(username, answer);
  const answered = login.fields?.map((field) => field.label.trim()) ?? [];
  const isAsked =
    answered.length === labels.length && answered.every((one, at) => one === labels[at]);
  return isAsked ? LoginSecretValue.safeParse(login).data : undefined;
}

// biome-ignore format: lists of words
const IDENTIFIER_LABEL_WORDS = new Set([
  "id", "user", "username", "login", "email", "mail", "phone", "mobile", "cell", "tel", "telephone",
  "account", "member", "customer",
  "זהות", "תז", "טלפון", "נייד", "פלאפון", "סלולרי", "מייל", "אימייל", "דואל", "משתמש", "חשבון", "לקוח",
  "חבר",
]);

/** Words that say nothing about a field by themselves. */
// biome-ignore format: lists of words
const LABEL_FILLER_WORDS = new Set([
  "number", "no", "num", "name", "address", "or", "and", "of", "your", "the", "last", "first", "digit",
  "digits", "national", "tax", "employee", "e",
  "תעודת", "מספר", "שם", "כתובת", "או", "של", "ו", "אחרונות", "ספרות", "לאומי", "עובד", "מס",
]);

/** Marks of abbreviation inside a word, such as in "e.g." and in ת״ז. */
const ABBREVIATION_MARKS = /[.'"\u05f3\u05f4]/g;

/** A word, or a single symbol. White space and other punctuation only separate them. */
const LABEL_TOKENS = /[\p{L}\p{N}.'"\u05f3\u05f4]+|[^\p{L}\p{N}\p{P}\p{Z}\s]/gu;

/** Whether a field holds the name of an account rather than a secret. In doubt it is a secret. */
export function isIdentifierLabel(label: string): boolean {
  const plain = label
    .normalize("NFKC")
    .normalize("NFD")
    .replace(/[\p{M}\p{Cf}]/gu, "");
  const words = (plain.toLowerCase().match(LABEL_TOKENS) ?? [])
    .map((token) => token.replace(ABBREVIATION_MARKS, ""))
    .filter(Boolean);
  const isIdentifier = (word: string) => isListed(word, IDENTIFIER_LABEL_WORDS);
  return (
    words.some(isIdentifier) &&
    words.every(
      (word) => isIdentifier(word) || isListed(word, LABEL_FILLER_WORDS) || /^\p{N}+$/u.test(word),
    )
  );
}

/** Hebrew writes "the" as a letter at the start of the word. */
function isListed(word: string, list: ReadonlySet<string>): boolean {
  return list.has(word) || (word.startsWith("ה") && list.has(word.slice(1)));
}
