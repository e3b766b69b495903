/** Whether words that are heard while the bot speaks are meant to cut it off. */
import { type SpokenMemory, unspacedLetters } from "./echo";

const INTERIM_BARGE_IN_MS = 300;
const INTERIM_WORD_BARGE_IN_MS = 600;
/** Sure of less than usual: while the bot speaks, most of what is heard is the bot. */
const ECHO_RATIO = 0.4;

const STOP_WORDS = new Set([
  ...["stop", "wait", "hold on", "pause", "no"],
  ...["para", "espera", "pera", "pausa", "nao", "não"],
  ...["stopp", "halt", "warte", "moment", "nein", "wacht", "pauze", "nee"],
  ...["стоп", "стой", "подожди", "подождите", "пауза", "нет"],
  ...["ストップ", "待って", "止めて", "やめて", "いいえ"],
  ...["停", "停下", "等等", "等一下", "暂停", "暫停", "不", "不要", "不是"],
]);
/** Where no space parts the words, so many letters are more than one. */
const PHRASE_LETTERS = 6;

const normalized = (text: string) =>
  text
    .toLowerCase()
    .replace(/[^\p{L}\p{N}\s]+/gu, " ")
    .trim()
    .replace(/\s+/g, " ");

const isPhrase = (words: string) => words.includes(" ") || unspacedLetters(words) >= PHRASE_LETTERS;

/** Of single words only a few count: "okay" is said to go on. */
export function isCallBargeIn(text: string, spoken: SpokenMemory): boolean {
  if (spoken.isEcho(text, ECHO_RATIO)) return false;
  const words = normalized(text);
  return isPhrase(words) || STOP_WORDS.has(words);
}

/** Waits until what is heard has meant to cut in for a moment. */
export function createInterimBargeIn(spoken: SpokenMemory, action: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const clear = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  const hear = (text: string) => {
    if (!isCallBargeIn(text, spoken)) return clear();
    if (timer !== undefined) return;
    const isWord = !isPhrase(normalized(text));
    timer = setTimeout(
      () => {
        timer = undefined;
        action();
      },
      isWord ? INTERIM_WORD_BARGE_IN_MS : INTERIM_BARGE_IN_MS,
    );
  };
  return { hear, clear };
}
