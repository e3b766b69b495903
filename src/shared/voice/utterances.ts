/** Cuts a text into pieces short enough to be spoken one at a time. Lengths are in UTF-16 units. */
import { letterBoundary } from "../text/textCut";
import { CODE_BLOCK, hasWords, speakable } from "./speakable";

interface Limits {
  /** A shorter piece is spoken together with its neighbour. */
  minChars?: number;
  maxChars?: number;
}

const MIN_CHARS = 12;
const MAX_CHARS = 320;

/** The first words are heard the sooner, the shorter the first piece is. */
const LONG_FIRST = 80;
const FIRST_CLAUSE_FROM = 30;

export function toUtterances(text: string, limits: Limits = {}): string[] {
  const { minChars = MIN_CHARS, maxChars = MAX_CHARS } = limits;
  if (!Number.isInteger(maxChars) || maxChars < 2) {
    throw new RangeError("maxChars must be an integer of at least 2");
  }
  const utterances: string[] = [];
  for (const sentence of sentences(speakable(text))) {
    const [first = "", ...rest] = splitLong(sentence, maxChars);
    const last = utterances.at(-1);
    const joined = `${last} ${first}`;
    const isShort = last !== undefined && Math.min(last.length, first.length) < minChars;
    if (isShort && joined.length <= maxChars) utterances[utterances.length - 1] = joined;
    else utterances.push(first);
    utterances.push(...rest);
  }
  return splitFirstClause(utterances);
}

/** Chinese and Japanese sentences end without a space. */
const FULL_WIDTH_END = "[。！？][」』”’）]*\\s*";
const CLOSERS = "[\"'”’)\\]]*";
const sentenceEnds = new RegExp(`[.!?]${CLOSERS}\\s+|${FULL_WIDTH_END}`, "g");
const ABBREVIATION = /(?:^|[^\p{L}\p{N}_])(?:e\.g|i\.e|etc|vs|Dr|Mr|Mrs|Ms|No|approx)$/u;

function sentences(text: string): string[] {
  const found: string[] = [];
  let from = 0;
  for (const { 0: mark, index } of text.matchAll(sentenceEnds)) {
    const before = text.slice(Math.max(0, index - 8), index);
    if (mark.startsWith(".") && (/[.\d]$/.test(before) || ABBREVIATION.test(before))) continue;
    found.push(text.slice(from, index + mark.length).trim());
    from = index + mark.length;
  }
  found.push(text.slice(from).trim());
  return found.filter(Boolean);
}

function splitLong(sentence: string, max: number): string[] {
  const pieces: string[] = [];
  let rest = sentence;
  while (rest.length > max) {
    const cut = cutWithin(rest, max);
    pieces.push(rest.slice(0, cut).trim());
    rest = rest.slice(cut).trim();
  }
  return [...pieces, rest].filter(Boolean);
}

function cutWithin(text: string, max: number): number {
  const window = text.slice(0, max);
  const clause = Math.max(...[", ", "; ", " — ", "，", "、"].map((end) => window.lastIndexOf(end)));
  if (clause > max / 2) return clause + 1;
  const space = window.lastIndexOf(" ");
  return space > 0 ? space : letterBoundary(text, max);
}

function splitFirstClause(utterances: string[]): string[] {
  const [first = "", ...rest] = utterances;
  if (first.length <= LONG_FIRST) return utterances;
  const clause = /, |; | — | – |: |，|、/g;
  clause.lastIndex = FIRST_CLAUSE_FROM;
  if (!clause.test(first)) return utterances;
  const halves = [first.slice(0, clause.lastIndex).trim(), first.slice(clause.lastIndex).trim()];
  return halves.every(Boolean) ? [...halves, ...rest] : utterances;
}

const steps = new RegExp(`${CODE_BLOCK}|[.!?…]${CLOSERS}\\s+|${FULL_WIDTH_END}|\\n+`, "g");

/**
 * The pieces of a growing text that are complete from offset `from` on. The next call goes on at
 * `next`. A code block is never cut, or what it holds would be read aloud.
 */
export function streamedUtterances(
  text: string,
  from: number,
  final: boolean,
  limits: Limits = {},
): { utterances: string[]; next: number } {
  const { minChars = MIN_CHARS } = limits;
  const utterances: string[] = [];
  let next = from;
  let read = from;
  const take = (end: number) => {
    utterances.push(...toUtterances(text.slice(next, end), limits));
    next = end;
  };
  steps.lastIndex = from;
  for (let step = steps.exec(text); step; step = steps.exec(text)) {
    const [, fence, , closing] = step;
    if (fence && !closing) break;
    if (fence) continue;
    const end = steps.lastIndex;
    // Lines and dots add nothing to hear. A long row of them would be read anew with each.
    const isLonger = hasWords(text.slice(read, end));
    read = end;
    if (isLonger && speakable(text.slice(next, end)).length >= minChars) take(end);
  }
  if (final && next < text.length) take(text.length);
  return { utterances, next };
}

/** What one request may hold. */
const LONGEST_REQUEST = 20_000;

/** A text in parts that can be sent. Only one that has to be cut loses its Markdown on the way. */
export function speechParts(text: string): string[] {
  if (text.length <= LONGEST_REQUEST) return [text];
  const parts: string[] = [];
  for (const utterance of toUtterances(text)) {
    const joined = `${parts.at(-1)} ${utterance}`;
    if (parts.length > 0 && joined.length <= LONGEST_REQUEST) parts[parts.length - 1] = joined;
    else parts.push(utterance);
  }
  return parts;
}
