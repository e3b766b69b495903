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
];
const FILLERS = [
  ...["thank you", "for today", "for now", "alright", "perfect", "thanks", "great", "okay"],
  ...["cool", "bye", "ok", "muchas gracias", "gracias", "por hoy", "por ahora", "perfecto"],
  ...["genial", "listo", "bueno", "dale", "obrigado", "obrigada", "valeu"],
];
const MOST_WORDS = 8;

const FAREWELL = new RegExp(
  `^(?:(?:${FILLERS.join("|")}) )*(?:${CLOSING.join("|")})(?: (?:${FILLERS.join("|")}))*$`,
);

export function isFarewell(text: string): boolean {
  if (/[?¿]/.test(text)) return false;
  const words = text
    .toLowerCase()
    .normalize("NFD")
    .replace(/\p{M}/gu, "")
    .replace(/[‘’]/g, "'")
    .split(/[^a-z0-9']+/)
    .filter(Boolean);
  return words.length <= MOST_WORDS && FAREWELL.test(words.join(" "));
}
