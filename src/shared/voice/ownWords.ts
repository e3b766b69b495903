/**
 * Finds what the user says in one turn of the microphone. Over a loudspeaker it hears the bot first, and
 * goes on with both in one text.
 */
import { plainWords, type SpokenMemory, unspacedLetters } from "./echo";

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

export class OwnWords {
  private isOverBot: boolean | undefined;
  /** So many words at the beginning are the bot's. */
  private botWords = 0;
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
    const known = Math.max(0, this.botWords - AGAIN);
    const heard = words.slice(known).map(({ word }) => word);
    const first = HEARD_FIRST[unspacedLetters(text) > 0 ? "inLetters" : "inWords"];
    const said = this.spoken.words.slice(-NEWEST);
    const length = echoLength(heard, said, known > 0 ? 0 : first);
    // What the bot has said may be forgotten by now.
    if (length > 0) this.botWords = known + length;
    const isBehindBot = this.botWords > 0;
    const own = isBehindBot ? text.slice(words[this.botWords]?.index ?? text.length) : text;
    this.since = own.trim() ? (this.since ?? now) : undefined;
    return { text: own.trim(), isBehindBot, since: this.since ?? now };
  }
}

/** How many of the heard words are likely the bot's, in the order in which it has said them. */
function echoLength(heard: readonly string[], said: readonly string[], first: number): number {
  let length = 0;
  let least = heard.length * OWN;
  /** What it costs that the word before was the bot's, by its place among what was said. */
  let before = said.map(() => first);
  for (const [at, word] of heard.entries()) {
    let earlier = at === 0 ? first : Number.POSITIVE_INFINITY;
    let next = earlier;
    before = before.map((same, place) => {
      const cost = Math.min(next, earlier + MISHEARD) + (said[place] === word ? 0 : MISHEARD);
      earlier = Math.min(earlier, next);
      next = same;
      return Math.min(cost, same + MISHEARD);
    });
    const cost = Math.min(...before) + (heard.length - at - 1) * OWN;
    if (cost >= least) continue;
    least = cost;
    length = at + 1;
  }
  return length;
}
