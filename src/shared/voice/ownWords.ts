/**
 * Finds what the user says in one turn of the microphone. Over a loudspeaker it hears the bot first, and
 * goes on with both in one text.
 */
import { plainWords, type SpokenMemory, unspacedLetters } from "./echo";
import { clearDecision } from "./spokenDecision";
import { beginsWithStop } from "./stopWords";

export interface Overheard {
  /** The user's words, as far as one can tell. */
  text: string;
  /** The bot's came before them, and the first of these may be some of those, misheard. */
  isBehindBot: boolean;
  /** When they began. */
  since: number;
}

/** The user begins where that costs least: if a word is the user's, … */
const OWN = 0.5;
/** … if it is the bot's, but the microphone got it wrong, or left some out before it, … */
const MISHEARD = 1;
/** … and if the bot is heard at all. Two words alike are no echo, nor are four letters without spaces. */
const HEARD_FIRST = { inWords: 1.2, inLetters: 2.2 };
/** So many words of the bot are compared again each time, with its newest ones. */
const AGAIN = 10;
const NEWEST = 100;
/** Numbers and signs are heard as other words, and as several. */
const READ_OUT = /[\p{N}\p{Sc}%@.]/u;
const MORE_READ_OUT = 0.6;
/** Fewer, heard while the bot spoke, were the bot, misheard: a user would have cut in. */
const MEANT_WORDS = 3;

export class OwnWords {
  private isOverBot: boolean | undefined;
  /** So many words at the beginning are the bot's. */
  private botWords = 0;
  /** The same as soon as it has fallen silent. */
  private botWordsInAll = 0;
  private since: number | undefined;

  constructor(
    private readonly spoken: SpokenMemory,
    private readonly isBotSpeaking: () => boolean,
  ) {}

  /** Takes all that was heard in this turn so far. */
  hear(text: string, now = Date.now()): Overheard {
    // Who begins after the bot may repeat it, say to pick one of the options that were read out.
    this.isOverBot ??= this.isBotSpeaking();
    const words = this.isOverBot ? plainWords(text) : [];
    const before = this.botWords;
    this.botWords = this.countBotWords(words.map(({ word }) => word));
    const isBehindBot = this.botWords > 0;
    const start = isBehindBot ? (words[this.botWords]?.index ?? text.length) : 0;
    const own = text.slice(start).trim();
    const since = this.botWords === before ? (this.since ?? now) : now;
    this.since = own ? since : undefined;
    return { text: own, isBehindBot, since };
  }

  private countBotWords(heard: readonly string[]): number {
    const said = this.spoken.words.slice(-NEWEST);
    const known = Math.max(0, this.botWords - AGAIN);
    const first = HEARD_FIRST[unspacedLetters(heard.join("")) > 0 ? "inLetters" : "inWords"];
    const length = echoLength(heard.slice(known), said, known > 0 ? 0 : first);
    // What the bot has said may be forgotten by now.
    const count = length > 0 ? known + length : this.botWords;
    if (!this.isBotSpeaking()) return Math.max(count, this.botWordsInAll);
    const more = heard.slice(count);
    const isMisheard =
      more.length < MEANT_WORDS &&
      !beginsWithStop(more) &&
      clearDecision(more.join(" ")) === null &&
      (count > 0 || more.every((word) => said.includes(word)));
    this.botWordsInAll = isMisheard ? heard.length : count;
    return count;
  }
}

/** How many of the heard words are likely the bot's, in the order in which it has said them. */
function echoLength(heard: readonly string[], said: readonly string[], first: number): number {
  let length = 0;
  let least = heard.length * OWN;
  /** What it costs that the word before was the bot's, by its place among what was said. */
  let before = said.map(() => first);
  const areReadOut = said.map((word) => READ_OUT.test(word));
  for (const [at, word] of heard.entries()) {
    let earlier = at === 0 ? first : Number.POSITIVE_INFINITY;
    let next = earlier;
    before = before.map((same, place) => {
      const isReadOut = areReadOut[place] === true;
      const isSame = isReadOut || said[place] === word;
      const cost = Math.min(next, earlier + MISHEARD) + (isSame ? 0 : MISHEARD);
      earlier = Math.min(earlier, next);
      next = same;
      return Math.min(cost, same + (isReadOut ? MORE_READ_OUT : MISHEARD));
    });
    const cost = Math.min(...before) + (heard.length - at - 1) * OWN;
    if (cost >= least) continue;
    least = cost;
    length = at + 1;
  }
  return length;
}
