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

const wordsOf = (text: string) => text.toLowerCase().match(/[\p{L}\p{N}']+/gu) ?? [];

const WORDS: Record<Decision, ReadonlySet<string>> = {
  yes: new Set(wordsOf(`${PHRASES.yes} sim pode claro ja да はい 是 是的 好 好的 可以`)),
  no: new Set(wordsOf(`${PHRASES.no} não nein nee нет いいえ 不 不要 不行 不可以`)),
};
const POLITE =
  wordsOf(`it that please thanks thank you por favor gracias obrigado obrigada bitte danke
  graag alsjeblieft dank je пожалуйста спасибо お願いします 谢谢 謝謝`);

/**
 * Whether an answer gives or refuses the leave that a question asks for. One word more may be a
 * condition, unless it is polite or repeats the question.
 */
export function clearDecision(text: string, question: string): Decision | null {
  if (/[?¿？]/.test(text)) return null;
  const said = wordsOf(text);
  const along = new Set([...POLITE, ...wordsOf(question)]);
  const decides = (decision: Decision, other: Decision) =>
    said.some((word) => WORDS[decision].has(word)) &&
    said.every((word) => WORDS[decision].has(word) || (along.has(word) && !WORDS[other].has(word)));
  if (decides("yes", "no")) return "yes";
  return decides("no", "yes") ? "no" : null;
}
