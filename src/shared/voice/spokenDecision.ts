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

/** Chinese and Japanese put no space behind a yes, and what was said has no commas. */
const UNSPACED_YES = /(?<!\p{L})(はい|ええ|うん|好的|是的|可以)(?=\p{L})/gu;

/** In small letters, one space apart. */
const wordsOf = (text: string) =>
  (
    text
      .toLowerCase()
      .replace(/’/g, "'")
      .replace(UNSPACED_YES, "$1 ")
      .match(/[\p{L}\p{N}']+/gu) ?? []
  ).join(" ");

/** Finds them among such words. */
const anyOf = (phrases: readonly string[]) =>
  new RegExp(`(?:^| )(?:${phrases.join("|")})(?= |$)`, "gu");

const DECIDING: Record<Decision, RegExp> = {
  yes: anyOf([
    ...PHRASES.yes,
    ...["of course", "go for it", "sounds good", "claro que sí", "claro", "sim", "com certeza"],
    ...["ja", "mach das", "einverstanden", "doe maar", "oké", "да", "давай", "конечно", "ок"],
    ...["はい", "いいですよ", "是", "是的", "好", "好的", "可以", "同意", "对", "對", "行"],
    ...["ええ", "うん", "お願いします"],
    // Written without its accent. With more words behind it, it is an "if".
    "si",
  ]),
  no: anyOf([
    ...PHRASES.no,
    ...["não", "nao", "nein", "nee", "нет", "いいえ", "不", "不要", "不行", "不可以"],
  ]),
};
const CHANGING_NOTHING = anyOf([
  "please do",
  ...["it", "that", "that's fine", "fine", "good", "great", "please", "thanks", "thank you"],
  ...["por favor", "gracias", "pode", "obrigado", "obrigada", "bitte", "danke", "gerne", "graag"],
  ...["alsjeblieft", "dank je", "пожалуйста", "спасибо", "お願いします", "谢谢", "謝謝"],
]);

/** Only with these does a yes repeat what is asked: a question could begin with "Wait" or "But". */
const ACTING = anyOf([
  ...["send", "buy", "delete", "book", "pay", "post", "order", "publish", "create", "add"],
  ...["enviar", "mandar", "comprar", "apagar", "excluir", "borrar", "reservar", "pagar"],
  ...["eliminar", "publicar"],
  ...["envía", "compra", "borra", "reserva", "paga", "sende", "schicke", "kaufe"],
  ...["lösche", "buche", "bezahle", "verstuur", "stuur", "koop", "verwijder", "boek", "betaal"],
  ...["отправить", "купить", "удалить", "оплатить", "забронировать"],
]);

const withoutManners = (text: string) => wordsOf(wordsOf(text).replace(CHANGING_NOTHING, ""));

/**
 * Whether an answer gives or refuses the leave that a question asks for. A word more may be the
 * beginning of a condition, unless it repeats the question from its first word on.
 */
export function clearDecision(text: string, question: string): Decision | null {
  if (/[?¿？]/.test(text)) return null;
  const said = wordsOf(text);
  const asked = `${withoutManners(question)} `;
  const decides = (decision: Decision, other: Decision) => {
    const more = said.replace(DECIDING[decision], "");
    if (more === said || more.search(DECIDING[other]) >= 0) return false;
    const repeated = withoutManners(more);
    if (repeated === "") return true;
    const isMeant = decision === "no" || repeated.search(ACTING) === 0;
    return isMeant && asked.startsWith(`${repeated} `);
  };
  if (decides("yes", "no")) return "yes";
  return decides("no", "yes") ? "no" : null;
}
