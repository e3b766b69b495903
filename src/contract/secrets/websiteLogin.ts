/**
 * The login to a website: a few labelled values that are kept as one secret, and the card on which a
 * user fills them in.
 */

/** Longest value of any secret that a bot may use. */
export const BOT_SECRET_VALUE_MAX_LENGTH = 16_384;
export const LOGIN_FIELD_LIMIT = 8;
export const LOGIN_USERNAME_MAX_LENGTH = 512;
export const LOGIN_VALUE_MAX_LENGTH = 4096;
export const LOGIN_LABEL_MAX_LENGTH = 64;

export const DEFAULT_LOGIN_FIELD_LABELS = ["Username", "Password"] as const;

export interface LoginFieldInput {
  label: string;
  value: string;
  /** Masked on the screen, and kept exactly as typed. */
  hidden: boolean;
}

export function sameLoginFieldLabel(a: string, b: string): boolean {
  return labelKey(a) === labelKey(b);
}

export function areDistinctLabels(labels: string[]): boolean {
  return new Set(labels.map(labelKey)).size === labels.length;
}

function labelKey(label: string): string {
  return label.trim().toLowerCase();
}

/** The text under which a login is stored; nothing while it breaks a rule. */
export function loginText(typed: readonly LoginFieldInput[]): string | undefined {
  const fields = typed.map(({ label, value, hidden }) => ({
    label: label.trim(),
    value: hidden ? value : value.trim(),
    hidden,
  }));
  const isFilled =
    typed.every(({ value }) => value.length <= LOGIN_VALUE_MAX_LENGTH) &&
    fields.every(({ label, value }) => label && label.length <= LOGIN_LABEL_MAX_LENGTH && value);
  const isList = fields.length > 0 && fields.length <= LOGIN_FIELD_LIMIT;
  if (!isList || !isFilled || !areDistinctLabels(fields.map(({ label }) => label)))
    return undefined;
  const text = JSON.stringify({ fields });
  return text.length <= BOT_SECRET_VALUE_MAX_LENGTH ? text : undefined;
}

/** The empty fields of a card that asks for a login. Only what identifies an account is shown. */
export function loginCardFields(
  labels: readonly string[] = DEFAULT_LOGIN_FIELD_LABELS,
): LoginFieldInput[] {
  return labels.map((label) => ({ label, value: "", hidden: !isIdentifierLabel(label) }));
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
