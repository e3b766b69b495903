/**
 * Decides what of all that the microphone hears is said to the bot. Over a loudspeaker it hears the bot,
 * too, and goes on with both in one text. In this order:
 *
 * 1. The beginning is the bot's, as far as it follows what the bot has said, or is what it has said last. So
 *    are one or two words behind that, unless they are clear: they may be misheard (`countBotWords`).
 * 2. What is left is the user's, unless it repeats the bot all the same (`isEcho`).
 * 3. While the bot is silent, all of that counts. While it speaks, only a stop word, a goodbye or several
 *    words do (`isForBot`), and it falls silent once they have gone on for a moment (`createInterimBargeIn`).
 */
import { echoLength, plainWords, type SpokenMemory, unspacedLetters } from "./echo";
import { isFarewell } from "./farewell";
import { beginningWith, clearDecision } from "./spokenDecision";

/** With these alone somebody cuts in. */
const STOP = beginningWith([
  ...["stop", "wait", "hold on", "pause", "no"],
  ...["para", "espera", "pera", "pausa", "nao", "não"],
  ...["stopp", "halt", "warte", "moment", "nein", "wacht", "pauze", "nee"],
  ...["стоп", "стой", "подожди", "подождите", "пауза", "нет"],
  ...["ストップ", "待って", "止めて", "やめて", "いいえ"],
  ...["停", "停下", "等等", "等一下", "暂停", "暫停", "不", "不要", "不是"],
]);
/** Where no space parts the words, so many letters are several. */
const PHRASE_LETTERS = 6;

const isPhrase = (text: string, least = 2) =>
  text.split(/[^\p{L}\p{N}]+/u).filter(Boolean).length >= least ||
  unspacedLetters(text) >= PHRASE_LETTERS;

/** Of single words only a few count: "okay" is said to go on. */
const isCallBargeIn = (text: string) => STOP.test(text) || isPhrase(text);

export const isForBot = (text: string, isBotSpeaking: boolean): boolean =>
  text !== "" && (!isBotSpeaking || isCallBargeIn(text) || isFarewell(text));

/** Behind the bot's words, whatever else is heard may be another of them. */
const isClear = (text: string) =>
  STOP.test(text) || isPhrase(text, 3) || isFarewell(text) || clearDecision(text) !== null;

export interface Overheard {
  /** The user's words, as far as one can tell. */
  text: string;
  /** They may be the bot's, misheard: a few words later that is known. */
  isDoubtful: boolean;
  /** When they began. */
  since: number;
}

/** So many words of the bot are compared again each time. */
const AGAIN = 10;
/** So long after the bot, the text of what it has said last may still come, … */
const TEXT_AFTER_MS = 600;
/** … and at the latest. */
const ECHO_AFTER_MS = 1_000;
/** Sure of less than usual: while the bot speaks, most of what is heard is the bot. */
const ECHO_RATIO = 0.4;

/** The user's words in one turn of the microphone. */
export class OwnWords {
  /** So many words at the beginning are the bot's. */
  private botWords = 0;
  /** Whether the bot was speaking when the first words came. */
  private isOverBot: boolean | undefined;
  private since: number | undefined;

  constructor(
    private readonly spoken: SpokenMemory,
    private readonly isBotSpeaking: () => boolean,
  ) {}

  /** Takes all that was heard in this turn so far. */
  hear(text: string, now = Date.now()): Overheard {
    const { words: said, endedAt } = this.spoken;
    const words = plainWords(text);
    const before = this.botWords;
    this.isOverBot ??= this.isBotSpeaking();
    this.botWords = this.countBotWords(text, words, now - endedAt);
    const own = textFrom(text, words, this.botWords);
    const since = this.botWords === before ? (this.since ?? now) : now;
    this.since = own ? since : undefined;
    const isDoubtful = this.botWords > 0 || words.some(({ word }) => said.includes(word));
    return { text: this.isEcho(own, since - endedAt) ? "" : own, isDoubtful, since };
  }

  private countBotWords(text: string, words: Words, silence: number): number {
    const heard = words.map(({ word }) => word);
    // "Done." is too short to be followed.
    const last = silence < ECHO_AFTER_MS ? this.spoken.lastIn(heard) : 0;
    if (!this.isOverBot) return Math.max(last, this.botWords);
    const said = this.spoken.words;
    const known = Math.max(0, this.botWords - AGAIN);
    const count = Math.max(last, known + echoLength(heard.slice(known), said));
    // What the bot has said may be forgotten by now.
    if (!this.isBotSpeaking()) return Math.max(count, this.botWords);
    const mayBeBots = count > 0 || heard.every((word) => said.includes(word));
    return mayBeBots && !isClear(textFrom(text, words, count)) ? heard.length : count;
  }

  private isEcho(text: string, silence: number): boolean {
    if (silence > ECHO_AFTER_MS) return false;
    const mayBeLetters = silence < TEXT_AFTER_MS && unspacedLetters(text) > 0;
    // "I'll pay it, okay?" says no yes to itself.
    const mayBeLast = mayBeLetters || clearDecision(text) === "yes";
    if (mayBeLast && this.spoken.endsWith(text)) return true;
    const isBehindBot = this.botWords > 0;
    if (this.isBotSpeaking()) {
      return !(isBehindBot && STOP.test(text)) && this.spoken.isEcho(text, ECHO_RATIO);
    }
    if (isBehindBot) return silence < TEXT_AFTER_MS && !isClear(text);
    // Who begins after the bot may repeat it, say to pick one of the options that were read out.
    return this.spoken.isLateEcho(text);
  }
}

type Words = ReturnType<typeof plainWords>;
const textFrom = (text: string, words: Words, at: number) =>
  (at > 0 ? text.slice(words[at]?.index ?? text.length) : text).trim();

const PHRASE_MS = 300;
const WORD_MS = 600;
const DOUBTFUL_PHRASE_MS = 900;

/** Waits until what is heard has meant to cut in for a moment. */
export function createInterimBargeIn(action: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const clear = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  const hear = ({ text, isDoubtful }: Overheard) => {
    if (!isCallBargeIn(text)) return clear();
    const patience = isDoubtful ? DOUBTFUL_PHRASE_MS : PHRASE_MS;
    timer ??= setTimeout(
      () => {
        timer = undefined;
        action();
      },
      isPhrase(text) ? patience : WORD_MS,
    );
  };
  return { hear, clear };
}
