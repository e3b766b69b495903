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

/**
 * What counts besides, in small letters, so that who speaks a language can check it.
 *
 * - `either` decides nothing alone: "Хорошо, спасибо" also says how somebody is.
 * - `before` is only left out there: "Yes, um …" goes on.
 */
const LANGUAGES = {
  en: {
    yes: "of course, certainly, sure thing, absolutely, definitely, sounds good, go for it, please do, please do it, please do that, send it",
    no: "not now, not yet, better not, of course not, absolutely not, definitely not, no way, never mind, leave it, don't do it, don't do that, do not do it, do not do that, don't send it, cancel that",
    either: "please, thanks, thank you, that's fine, do that",
    before: "uh, um",
  },
  pt: {
    yes: "sim, pode, pode mandar, pode enviar, pode fazer, claro, claro que sim, com certeza, vai em frente",
    no: "não, nao, não pode, agora não, ainda não, melhor não, claro que não, com certeza não, de jeito nenhum, nem pensar, não precisa, não quero, não envie, não mande, não deixa, deixa pra lá",
    either: "por favor, obrigado, obrigada, muito obrigado, muito obrigada, manda, envia, tá bom",
    before: "hum, é, isso",
  },
  es: {
    yes: "si, claro, claro que sí, por supuesto, dale, envíalo, mándalo",
    no: "ahora no, por ahora no, todavía no, que no, claro que no, por supuesto que no, de ninguna manera, para nada, no hace falta, déjalo, no lo hagas, no lo envíes, no lo mandes",
    either: "por favor, gracias, muchas gracias, está bien",
    before: "eh, pues, bueno",
  },
  de: {
    yes: "ja, jawohl, klar, na klar, natürlich, gern, gerne, sehr gern, sehr gerne, einverstanden, mach das, kannst du machen, in ordnung, auf jeden fall",
    no: "nein, nee, nö, nicht, noch nicht, jetzt nicht, lieber nicht, natürlich nicht, auf keinen fall, lass es, lass das, mach das nicht, mach das bitte nicht, stopp",
    either: "bitte, danke, vielen dank, senden, abschicken",
    before: "äh, ähm",
  },
  nl: {
    yes: "ja, jazeker, oké, graag, is goed, dat is goed, ja prima, oké prima, akkoord, ga je gang, doe maar, stuur maar, tuurlijk, natuurlijk, zeker",
    no: "nee, niet, nog niet, nu niet, liever niet, natuurlijk niet, zeker niet, absoluut niet, niet doen, doe maar niet, doe dat niet, stuur maar niet, laat maar",
    either: "alsjeblieft, dank je, dank je wel, bedankt, hoor, versturen",
    before: "eh, ehm",
  },
  ru: {
    yes: "да, ок, окей, конечно, разумеется, согласен, согласна, давай, давайте, отправляй, отправь",
    no: "нет, не надо, не нужно, не стоит, не сейчас, пока нет, пока не надо, лучше не надо, конечно нет, нет конечно, ни в коем случае, отмена, не отправляй, не отправлять",
    either: "пожалуйста, спасибо, большое спасибо, хорошо, можно, отправить",
    before: "э, эм",
  },
  ja: {
    yes: "はい, ええ, うん, お願い, お願いします, もちろん, オッケー, オーケー, 送って, 送信して, そうして",
    no: "いいえ, いえ, いや, ううん, いいえ 大丈夫, いえ 大丈夫, 結構です, まだ, まだいいです, 今はいいです, いらない, いりません, だめ, ダメ, やめて, お願い やめて, やめておきます, 送らないで, 送信しないで",
    either: "ください, ありがとう, ありがとうございます, です, いいよ, いいですよ",
    before: "えーと, ええと, えっと",
  },
  zh: {
    yes: "是, 是的, 好, 好的, 好啊, 好吧, 可以, 可以的, 可以啊, 行, 对, 對, 对的, 對的, 同意, 确定, 確定, 当然, 當然, 没问题, 沒問題, 发吧, 發吧, 寄吧",
    no: "不, 不要, 不用, 不用了, 不了, 不行, 不可以, 不好, 不是, 不同意, 先不要, 现在不要, 現在不要, 暂时不要, 暫時不要, 别, 別, 先别, 先別, 算了, 取消",
    either: "谢谢, 謝謝, 发, 發, 寄, 发送, 發送, 傳送",
    before: "嗯, 呃",
  },
};

/** "Send it" is no yes to "Delete the mail?", … */
const SENDS = /\bsend(?:en)?\b|env[ií]|m[aá]nd|schick|stu+r|отправ|送(?!金)|[发發寄]/i;
/** … and none of these a no to "Cancel the meeting?" */
const CANCELS = /canc[eé]l|stop|reject|deny|rechaz|отмен|やめ|取消/i;

const phrasesOf = (kind: "yes" | "no" | "either" | "before") =>
  Object.values(LANGUAGES).flatMap((language) => language[kind].split(", "));
const PLAIN = {
  yes: [...PHRASES.yes, ...phrasesOf("yes")],
  no: [...PHRASES.no, ...phrasesOf("no")],
  either: phrasesOf("either"),
  before: phrasesOf("before"),
};

const isUnspaced = (phrase: string) => /[\u3040-\u30ff\u3400-\u9fff]/.test(phrase);
const longestFirst = (phrases: readonly string[]) =>
  [...phrases].sort((one, other) => other.length - one.length).join("|");
const UNSPACED = new RegExp(longestFirst(Object.values(PLAIN).flat().filter(isUnspaced)), "gu");

/** In small letters, one space apart, also where a language has none. */
const wordsOf = (text: string) =>
  (
    text
      .normalize("NFKC")
      .toLowerCase()
      .replace(/’/g, "'")
      .replace(UNSPACED, " $& ")
      .match(/[\p{L}\p{N}']+/gu) ?? []
  ).join(" ");

/** Finds them among such words. */
const anyOf = (phrases: readonly string[]) =>
  new RegExp(`(?:^| )(?:${longestFirst(phrases)})(?= |$)`, "gu");
const YES_WORDS = anyOf(PLAIN.yes);
const NO_WORDS = anyOf(PLAIN.no);
const NO_WORDS_TO_CANCEL = anyOf(PLAIN.no.filter((phrase) => !CANCELS.test(phrase)));
const EITHER = anyOf(PLAIN.either);
const BEFORE = new RegExp(`^(?:${longestFirst(PLAIN.before)}) `, "u");

/**
 * Whether somebody says yes or no, and nothing else that could be meant for others or be a condition. A
 * no may repeat what was asked.
 */
export function clearDecision(text: string, question = ""): Decision | null {
  if (/[?¿？]/.test(text)) return null;
  const said = wordsOf(text).replace(BEFORE, "");
  const asked = wordsOf(question).split(" ");
  const decides = (deciding: RegExp, mayFollow: (word: string) => boolean) => {
    const more = said.replace(deciding, "");
    return more !== said && more.replace(EITHER, "").split(" ").filter(Boolean).every(mayFollow);
  };
  // "Posso pagar?" "Pode pagar."
  const verbs = asked.slice(0, 2).filter((verb) => said.includes(`pode ${verb}`));
  if (decides(YES_WORDS, (word) => verbs.includes(word))) {
    return question && SENDS.test(said) && !SENDS.test(question) ? null : "yes";
  }
  const isNo = decides(CANCELS.test(question) ? NO_WORDS_TO_CANCEL : NO_WORDS, (word) =>
    isUnspaced(word) ? question.includes(word) : asked.includes(word),
  );
  return isNo ? "no" : null;
}
