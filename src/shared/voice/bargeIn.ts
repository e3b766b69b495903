/** Whether words that are heard while the bot speaks, or soon after it, are meant for it. */
import { type SpokenMemory, unspacedLetters } from "./echo";
import { isFarewell } from "./farewell";
import type { Overheard } from "./ownWords";
import { clearDecision } from "./spokenDecision";
import { beginsWithStop, saysStop } from "./stopWords";

const INTERIM_BARGE_IN_MS = 300;
const INTERIM_WORD_BARGE_IN_MS = 600;
/** For what may be the bot, misheard: a few words later that is known. */
const INTERIM_DOUBTFUL_BARGE_IN_MS = 900;
/** Sure of less than usual: while the bot speaks, most of what is heard is the bot. */
const ECHO_RATIO = 0.4;

/** Where no space parts the words, so many letters are more than one. */
const PHRASE_LETTERS = 6;

const wordsOf = (text: string) =>
  text
    .toLowerCase()
    .replace(/[^\p{L}\p{N}\s]+/gu, " ")
    .trim()
    .split(/\s+/);

const isPhrase = (words: readonly string[], least = 2) =>
  words.length >= least || unspacedLetters(words.join("")) >= PHRASE_LETTERS;

/** Of single words only a few count: "okay" is said to go on. */
export function isCallBargeIn({ text, isBehindBot }: Overheard, spoken: SpokenMemory): boolean {
  const words = wordsOf(text);
  if (isBehindBot && beginsWithStop(words)) return true;
  if (spoken.isEcho(text, ECHO_RATIO)) return false;
  return saysStop(words) || isPhrase(words, isBehindBot ? 3 : 2);
}

/** What the microphone hears so soon after the bot may still be the bot. */
const ECHO_AFTER_MS = 1_000;
/** So late the text of what it has heard may come. */
const TEXT_AFTER_MS = 500;

/**
 * The one rule for all that is heard. `silence` is how long the bot had been silent when the user began;
 * there is none while it speaks.
 */
export function isForBot(
  heard: Overheard,
  silence: number | undefined,
  spoken: SpokenMemory,
): boolean {
  const { text, isBehindBot } = heard;
  if (!text) return false;
  if (silence === undefined) {
    return isCallBargeIn(heard, spoken) || (isFarewell(text) && !spoken.isEcho(text));
  }
  if (silence > ECHO_AFTER_MS) return true;
  // "I'll pay it, okay?" says no yes to itself.
  if (clearDecision(text) === "yes" && spoken.endsWith(text)) return false;
  if (isBehindBot) {
    return silence > TEXT_AFTER_MS || clearDecision(text) !== null || isCallBargeIn(heard, spoken);
  }
  // A user who picks one of the options that were read out repeats the bot.
  return silence > 0 ? !spoken.isLateEcho(text) : !spoken.isEcho(text);
}

function patience({ text, isBehindBot }: Overheard, spoken: SpokenMemory): number {
  const words = wordsOf(text);
  if (!isPhrase(words)) return INTERIM_WORD_BARGE_IN_MS;
  const isDoubtful = isBehindBot || words.some((word) => spoken.words.includes(word));
  return isDoubtful ? INTERIM_DOUBTFUL_BARGE_IN_MS : INTERIM_BARGE_IN_MS;
}

/** Waits until what is heard has meant to cut in for a moment. */
export function createInterimBargeIn(spoken: SpokenMemory, action: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const clear = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  const hear = (heard: Overheard) => {
    if (!isCallBargeIn(heard, spoken)) return clear();
    if (timer !== undefined) return;
    timer = setTimeout(
      () => {
        timer = undefined;
        action();
      },
      patience(heard, spoken),
    );
  };
  return { hear, clear };
}
