/** Tells the bot's own voice, which the microphone picks up, from the user's. */

const CONTRACTIONS: readonly [RegExp, string][] = [
  [/n['’]t(?![\p{L}\p{N}])/gu, " not"],
  [/['’]m(?![\p{L}\p{N}])/gu, " am"],
  [/['’]re(?![\p{L}\p{N}])/gu, " are"],
  [/['’]s(?![\p{L}\p{N}])/gu, " is"],
  [/['’]ll(?![\p{L}\p{N}])/gu, " will"],
  [/['’]ve(?![\p{L}\p{N}])/gu, " have"],
  [/['’]d(?![\p{L}\p{N}])/gu, " would"],
];

/** Chinese and Japanese put no space between words, so each letter counts by itself. */
const UNSPACED = /[\u3040-\u30ff\u3400-\u9fff]/g;

export const unspacedLetters = (text: string): number => text.match(UNSPACED)?.length ?? 0;

function wordsOf(text: string): string[] {
  const whole = CONTRACTIONS.reduce(
    (words, [ending, full]) => words.replace(ending, full),
    text.toLowerCase().replace(UNSPACED, " $& "),
  );
  return whole.split(/[^\p{L}\p{N}]+/u).filter(Boolean);
}

/** Also signs that are read out, such as in "900 €" and "example.com/a". The last one of "Okay~" is not. */
const WORDS =
  /[\u3040-\u30ff\u3400-\u9fff]|[\p{Sc}%@]|\.(?=[\p{L}\p{N}])|[\p{Sm}*&/](?=.*[\p{L}\p{N}])|(?:(?![\u3040-\u30ff\u3400-\u9fff])[\p{L}\p{N}'’])+/gu;

/** As they stand in the text, and where. */
export const plainWords = (text: string) =>
  [...text.matchAll(WORDS)].map(({ 0: word, index }) => ({
    word: word.toLowerCase().replace(/’/g, "'"),
    index,
  }));

const ECHO_RATIO = 0.6;
/** Fewer words alike, or letters where no space parts them, are no echo. */
const leastEcho = (text: string): number => (unspacedLetters(text) > 0 ? 4 : 3);
/** The microphone may hear the bot for longer than is remembered of what it said. */
const NEWEST_WORDS = 20;

/** A single word is never an echo, and two only when they were said side by side. */
export function isEchoOfSpeech(heard: string, spoken: string, ratio = ECHO_RATIO): boolean {
  const said = wordsOf(spoken);
  const words = wordsOf(heard).slice(-NEWEST_WORDS);
  const isUnspaced = unspacedLetters(heard) > 0;
  if (words.length === 2 && !isUnspaced) {
    return said.some((word, at) => word === words[0] && said[at + 1] === words[1]);
  }
  const matches = bestAlignment(words, said, isUnspaced ? 8 : 4);
  return matches >= leastEcho(heard) && matches / words.length >= ratio;
}

/** How many heard words follow each other in what was said, with a few left out in between. */
function bestAlignment(
  heard: readonly string[],
  said: readonly string[],
  lookAhead: number,
): number {
  const beginnings = new Set(heard.slice(0, 3));
  let best = 0;
  for (let start = 0; start < said.length && best < heard.length; start += 1) {
    if (!beginnings.has(said[start] ?? "")) continue;
    best = Math.max(best, alignedFrom(heard, said.slice(start), lookAhead));
  }
  return best;
}

function alignedFrom(heard: readonly string[], said: readonly string[], lookAhead: number): number {
  let at = 0;
  let matches = 0;
  for (const word of heard) {
    const found = said.slice(at, at + lookAhead).indexOf(word);
    if (found < 0) continue;
    matches += 1;
    at += found + 1;
  }
  return matches;
}

/** Numbers and signs are heard as any words, as several or as none, but only behind one that the bot has said. */
const READ_OUT = /[^\p{L}']/u;
const NEWEST = 100;

/**
 * How many of the heard words are the bot's: up to where the most more of them follow what it said than
 * don't. Smith and Waterman align texts in this way.
 */
export function echoLength(heard: readonly string[], spoken: readonly string[]): number {
  const said = spoken.slice(-NEWEST).map((word) => ({ word, isReadOut: READ_OUT.test(word) }));
  let most = leastEcho(heard.join("")) - 1;
  let length = 0;
  /** For each word said, how well the heard ones fit if it was the last of them. */
  let fits = said.map(() => 0);
  for (const [at, heardWord] of heard.entries()) {
    /** What fits no better has no word of the bot's in it. */
    const start = -at;
    let before = start;
    let fit = Number.NEGATIVE_INFINITY;
    fits = fits.map((above, place) => {
      const { word, isReadOut } = said[place] ?? {};
      const isSame = word === heardWord || (isReadOut && before > start);
      const isReadOn = isReadOut && above > start;
      fit = Math.max(
        before + (isSame ? 1 : -1),
        above - (isReadOn ? 0 : 1),
        fit - (isReadOut ? 0 : 1),
      );
      before = above;
      return fit;
    });
    const best = Math.max(...fits);
    if (best <= most) continue;
    most = best;
    length = at + 1;
  }
  return length;
}

const REMEMBERED_MS = 15_000;
const MOST_REMEMBERED = 16;

/** What was said aloud in the last seconds. */
export class SpokenMemory {
  private entries: { text: string; words: readonly string[]; at: number }[] = [];

  /** For a text that begins to sound. Gives the function that tells when it has ended. */
  remember(said: string): (at?: number) => void {
    const entry = {
      text: said.trim(),
      words: plainWords(said).map(({ word }) => word),
      at: Number.POSITIVE_INFINITY,
    };
    if (entry.text) this.entries = [...this.entries, entry].slice(-MOST_REMEMBERED);
    return (at = Date.now()) => {
      entry.at = at;
    };
  }

  isEcho(heard: string, ratio?: number, now = Date.now()): boolean {
    this.entries = this.entries.filter(({ at }) => at >= now - REMEMBERED_MS);
    return isEchoOfSpeech(heard, this.entries.map(({ text }) => text).join(". "), ratio);
  }

  endsWith(heard: string): boolean {
    const words = plainWords(heard).map(({ word }) => word);
    return this.words.slice(-words.length).join(" ") === words.join(" ");
  }

  /** So many words at the beginning are what the bot has said last, if most of that is among them. */
  lastIn(heard: readonly string[]): number {
    const last = this.entries.at(-1)?.words ?? [];
    const alike = last.flatMap((word, at) => (word === heard[at] ? at + 1 : []));
    return alike.length > last.length / 2 ? (alike.at(-1) ?? 0) : 0;
  }

  /** Later than now while it still sounds. */
  get endedAt(): number {
    return Math.max(...this.entries.map(({ at }) => at));
  }

  get words(): readonly string[] {
    return this.entries.flatMap(({ words }) => words);
  }

  /** For what is heard after the sound has ended: only its last words can still echo. */
  isLateEcho(heard: string): boolean {
    return isEchoOfSpeech(heard, this.entries.at(-1)?.text ?? "");
  }
}
