type Decision = "yes" | "no";

const MOST_WORDS = 6;

const PHRASES: Record<Decision, readonly string[]> = {
  yes: [
    ...["yes", "yeah", "yep", "yup", "ok", "okay", "sure", "do it", "go ahead", "approve"],
    ...["confirmed", "affirmative", "sí", "vale", "okey", "de acuerdo", "adelante", "hazlo"],
    ...["confirmo", "aprobado"],
  ],
  no: [
    ...["no", "nope", "nah", "cancel", "stop", "don't", "do not", "reject", "deny", "negative"],
    ...["cancela", "cancelar", "cancélalo", "rechaza", "rechazado", "mejor no", "detente"],
  ],
};

const beginningWith = (phrases: readonly string[]) =>
  new RegExp(`^¡?(?:${phrases.join("|")})(?![\\p{L}\\p{N}])`, "iu");
const YES = beginningWith(PHRASES.yes);
const NO = beginningWith(PHRASES.no);

/** What a short answer said aloud decides, by its first words. */
export function spokenDecision(text: string): Decision | null {
  const said = text.trim();
  if (!said || /[?¿]/.test(said) || said.split(/\s+/).length > MOST_WORDS) return null;
  if (YES.test(said)) return "yes";
  return NO.test(said) ? "no" : null;
}

const PLAIN: Record<Decision, readonly string[]> = {
  yes: [
    ...PHRASES.yes,
    ...["of course", "claro que sí", "claro que sim", "claro", "si", "sim", "com certeza"],
    ...["ja", "einverstanden", "oké", "да", "конечно", "ок"],
    ...["はい", "ええ", "うん", "是的", "是", "好的", "好", "可以", "同意", "对", "對", "行"],
  ],
  no: [
    ...PHRASES.no,
    ...["não", "nao", "nein", "nee", "нет", "いいえ", "不要", "不用", "不行", "不可以", "不"],
  ],
};
/** "Please", "thanks" and "do it". */
const MANNERS = [
  ...["do it", "please do", "please", "thanks", "thank you", "por favor", "gracias", "hazlo"],
  ...["obrigado", "obrigada", "pode fazer", "bitte", "danke", "gerne", "mach das"],
  ...["alsjeblieft", "dank je", "graag", "doe maar", "пожалуйста", "спасибо", "давай"],
  ...["お願いします", "ありがとう", "谢谢", "謝謝"],
];

const isUnspaced = (phrase: string) => /[\u3040-\u30ff\u3400-\u9fff]/.test(phrase);
const longestFirst = (phrases: readonly string[]) =>
  [...phrases].sort((one, other) => other.length - one.length).join("|");
const UNSPACED = new RegExp(
  longestFirst([...PLAIN.yes, ...PLAIN.no, ...MANNERS].filter(isUnspaced)),
  "gu",
);

/** In small letters, one space apart, also where a language has none. */
const wordsOf = (text: string) =>
  (
    text
      .toLowerCase()
      .replace(/’/g, "'")
      .replace(UNSPACED, " $& ")
      .match(/[\p{L}\p{N}']+/gu) ?? []
  ).join(" ");

/** Finds them among such words. */
const anyOf = (phrases: readonly string[]) =>
  new RegExp(`(?:^| )(?:${longestFirst(phrases)})(?= |$)`, "gu");
const DECIDING = { yes: anyOf(PLAIN.yes), no: anyOf(PLAIN.no) };
const POLITE = anyOf(MANNERS);

/**
 * Whether somebody says yes or no, and nothing else that could be meant for others or be a condition. A
 * no may repeat what was asked.
 */
export function clearDecision(text: string, question = ""): Decision | null {
  if (/[?¿？]/.test(text)) return null;
  const said = wordsOf(text);
  const asked = wordsOf(question).split(" ");
  const decides = (decision: Decision) => {
    const more = said.replace(DECIDING[decision], "");
    if (more === said) return false;
    const words = more.replace(POLITE, "").split(" ").filter(Boolean);
    return words.every((word) => decision === "no" && asked.includes(word));
  };
  if (decides("yes")) return "yes";
  return decides("no") ? "no" : null;
}
