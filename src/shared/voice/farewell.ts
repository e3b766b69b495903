/** Whether a short utterance closes the conversation. */

const CLOSING = [
  ...["that'll be all", "that will be all", "that's all for now", "that's everything"],
  ...["that's all", "that's it", "talk to you later", "catch you later", "talk later"],
  ...["goodbye", "good bye", "see you", "see ya", "end the call", "end call", "hang up"],
  ...["i'm done", "we're done", "nothing else", "bye"],
  ...["eso es todo", "eso seria todo", "eso era todo", "es todo", "nada mas"],
  ...["hasta luego", "hasta pronto", "hasta manana", "nos vemos", "hablamos luego"],
  ...["adios", "chao", "chau", "tchau", "ate logo", "ate mais", "ate amanha", "desliga"],
  ...["termina la llamada", "corta la llamada", "cuelga", "ya termine", "ya terminamos"],
  ...["tschüss", "tschüß", "auf wiedersehen", "auf wiederhören", "ciao", "das war's", "das wars"],
  ...["das war alles", "leg auf", "doei", "tot ziens", "dat was het", "dat was alles", "hang op"],
  ...["пока", "до свидания", "до встречи", "на этом всё", "положи трубку"],
  ...["さようなら", "さよなら", "じゃあね", "またね", "電話を切って"],
  ...["再见", "再見", "拜拜", "挂断", "掛斷", "挂电话", "掛電話"],
];
const FILLERS = [
  ...["thank you", "for today", "for now", "alright", "perfect", "thanks", "great", "okay"],
  ...["cool", "bye", "ok", "muchas gracias", "gracias", "por hoy", "por ahora", "perfecto"],
  ...["genial", "listo", "bueno", "dale", "obrigado", "obrigada", "valeu"],
  ...["danke schön", "vielen dank", "danke", "gut", "alles klar", "prima"],
  ...["dank je wel", "dank je", "bedankt", "oké"],
  ...["большое спасибо", "спасибо", "хорошо", "ладно", "ок"],
  ...["ありがとうございました", "ありがとうございます", "ありがとう", "では"],
  ...["好的", "好", "谢谢", "謝謝"],
];
const MOST_WORDS = 8;

/** In small letters without accents, one space apart. */
const wordsOf = (text: string) =>
  text
    .toLowerCase()
    .normalize("NFD")
    .replace(/[\u0300-\u036f]/g, "")
    .replace(/[‘’]/g, "'")
    .split(/[^\p{L}\p{M}\p{N}']+/u)
    .filter(Boolean);

const anyOf = (phrases: readonly string[]) =>
  phrases.map((phrase) => wordsOf(phrase).join(" ")).join("|");
// Chinese and Japanese put no space between words.
const FAREWELL = new RegExp(
  `^(?:(?:${anyOf(FILLERS)}) ?)*(?:${anyOf(CLOSING)})(?: ?(?:${anyOf(FILLERS)}))*$`,
);

export function isFarewell(text: string): boolean {
  if (/[?¿？]/.test(text)) return false;
  const words = wordsOf(text);
  return words.length <= MOST_WORDS && FAREWELL.test(words.join(" "));
}
