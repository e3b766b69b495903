/** Whether words that are heard while the bot speaks are meant to cut it off. */
import type { SpokenMemory } from "./echo";

const INTERIM_BARGE_IN_MS = 300;
const INTERIM_WORD_BARGE_IN_MS = 600;
/** Sure of less than usual: while the bot speaks, most of what is heard is the bot. */
const ECHO_RATIO = 0.4;

const STOP_WORDS = new Set([
  ...["stop", "wait", "hold on", "pause", "no"],
  ...["para", "espera", "pera", "pausa", "nao", "não"],
]);

const normalized = (text: string) =>
  text
    .toLowerCase()
    .replace(/[^\p{L}\p{N}\s]+/gu, " ")
    .trim()
    .replace(/\s+/g, " ");

/** Of single words only a few count: "okay" is said to go on. */
export function isCallBargeIn(text: string, spoken: SpokenMemory): boolean {
  if (spoken.isEcho(text, ECHO_RATIO)) return false;
  const words = normalized(text);
  return words.includes(" ") || STOP_WORDS.has(words);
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
    const isWord = !normalized(text).includes(" ");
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
