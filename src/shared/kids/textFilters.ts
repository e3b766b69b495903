/** Takes out of a child's chat what no model and no child should read. */
import { replaceModelNames } from "../service/modelNames";

export type PersonalData = "cpf" | "email" | "phone";

const MASK = "[dado pessoal]";

/** The number of a Brazilian taxpayer. Children also write it with blanks. */
const CPF = /\b\d{3}[. ]?\d{3}[. ]?\d{3}[- ]?\d{2}\b/g;
/** Matches every word, and only then looks whether an address follows: each is read once. */
const EMAIL = /[\p{L}\p{M}\p{N}_.+-]+(@[\p{L}\p{M}\p{N}_-]+\.[\p{L}\p{M}\p{N}_.-]+)?/gu;
/**
 * The 9 of a mobile number may stand apart, as in "(11) 9 8765-4321", and a 0 before the area, which
 * has none itself. Other numbers begin with 2 to 5. So years and sums are no telephones.
 */
const PHONE =
  /(?<!\d)(?:\+?55\s?)?\(?0?[1-9]{2}\)?[-\s]?(?:9\s?\d{4}|[2-5]\d{3})[-\s]?\d{4}(?!\w)/g;

export function maskPersonalData(text: string): { text: string; found: PersonalData[] } {
  const found = new Set<PersonalData>();
  const mask = (kind: PersonalData) => {
    found.add(kind);
    return MASK;
  };
  const masked = text
    .replace(CPF, (digits) => (isValidCpf(digits) ? mask("cpf") : digits))
    .replace(EMAIL, (word, address?: string) => (address ? mask("email") : word))
    .replace(PHONE, () => mask("phone"));
  return { text: masked, found: [...found] };
}

export function isValidCpf(text: string): boolean {
  const digits = text.replace(/\D/g, "");
  if (digits.length !== 11 || /^(\d)\1*$/.test(digits)) return false;
  return [9, 10].every((length) => checkDigit(digits.slice(0, length)) === Number(digits[length]));
}

/** The last digit weighs 2, the one before it 3, and so on. */
function checkDigit(digits: string): number {
  const sum = [...digits].reduce(
    (sum, digit, at) => sum + Number(digit) * (digits.length + 1 - at),
    0,
  );
  return ((sum * 10) % 11) % 10;
}

const PROVIDER_NAMES = new RegExp(
  `\\b(?:${[
    "openai|anthropic|claude|chatgpt|gemini|grok|deepseek|openrouter|mistral|qwen|xai",
    "gpt[\\w.-]*",
    "llama(?:[._-]?\\d[\\w.-]*)?",
    "kestal-main|quillbay",
  ].join("|")})\\b`,
  "gi",
);

/** A tutor is "Tuvi", whatever model it runs on. */
export function redactProviderNames(text: string): { text: string; redacted: boolean } {
  const said = replaceModelNames(text, PROVIDER_NAMES);
  return { text: said, redacted: said !== text };
}
