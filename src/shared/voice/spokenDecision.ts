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

export const beginningWith = (phrases: readonly string[]) =>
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

/** What counts besides, in small letters. Who speaks a language can check its three lines. */
const YES_IN = {
  en: "of course, absolutely, sounds good, go for it, please do, send it",
  pt: "sim, pode, pode mandar, pode enviar, pode fazer, claro, claro que sim, com certeza",
  es: "si, claro, claro que sí, por supuesto, dale, envíalo, mándalo",
  de: "ja, klar, na klar, natürlich, gerne, sehr gerne, einverstanden, mach das, kannst du machen, in ordnung, auf jeden fall",
  nl: "ja, oké, graag, is goed, dat is goed, doe maar, stuur maar, tuurlijk, natuurlijk, zeker",
  ru: "да, ок, окей, конечно, давай, давайте, отправляй, отправь",
  ja: "はい, ええ, うん, お願い, お願いします, もちろん, オッケー, オーケー, 送って, 送信して",
  zh: "是, 是的, 好, 好的, 好啊, 可以, 可以的, 可以啊, 行, 对, 對, 同意, 当然, 當然, 没问题, 沒問題, 发吧, 發吧, 寄吧",
};
const NO_IN = {
  en: "not now, not yet, better not, don't do it, don't send it, cancel that",
  pt: "não, nao, agora não, ainda não, melhor não, não precisa, não deixa, deixa pra lá",
  es: "ahora no, por ahora no, todavía no, no hace falta, no lo hagas, no lo envíes, no lo mandes",
  de: "nein, nee, nö, nicht, noch nicht, jetzt nicht, lieber nicht, mach das nicht, auf keinen fall",
  nl: "nee, niet, nog niet, nu niet, liever niet, niet doen, doe maar niet, laat maar",
  ru: "нет, не надо, не нужно, не сейчас, пока нет, пока не надо, лучше не надо, не отправляй",
  ja: "いいえ, いえ, いや, ううん, いいえ 大丈夫, いえ 大丈夫, 結構です, まだ, だめ, ダメ, やめて, 送らないで",
  zh: "不, 不要, 不用, 不用了, 不了, 不行, 不可以, 先不要, 别, 別, 先别, 先別, 算了",
};
/** What decides nothing alone: "Prima, dank je" also says how somebody is. */
const WITH_EITHER = {
  en: "please, thanks, thank you, that's fine",
  pt: "por favor, obrigado, obrigada, muito obrigado, muito obrigada, isso, manda, envia, tá bom",
  es: "por favor, gracias, muchas gracias, está bien",
  de: "bitte, danke, vielen dank",
  nl: "alsjeblieft, dank je, dank je wel, bedankt, hoor, prima",
  ru: "пожалуйста, спасибо, большое спасибо, хорошо, можно",
  ja: "ください, ありがとう, ありがとうございます, です, いいよ, いいですよ",
  zh: "谢谢, 謝謝, 嗯, 发, 發, 寄",
};

const phrasesOf = (lines: Record<string, string>) => Object.values(lines).join(", ").split(", ");
const PLAIN = {
  yes: [...PHRASES.yes, ...phrasesOf(YES_IN)],
  no: [...PHRASES.no, ...phrasesOf(NO_IN)],
};
const MANNERS = phrasesOf(WITH_EITHER);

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
    // "Posso pagar?" "Pode pagar."
    const verbs = asked.slice(0, 2).filter((verb) => said.includes(`pode ${verb}`));
    return words.every((word) => (decision === "no" ? asked : verbs).includes(word));
  };
  if (decides("yes")) return "yes";
  return decides("no") ? "no" : null;
}
