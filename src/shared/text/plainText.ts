/**
 * The words of a Markdown text on one line: for previews, search hits and text to copy. No parser,
 * but a row of small rewrites. What a rewrite has recognised as literal is set aside, so that no
 * later one finds markup in it.
 */
import {
  dropTags,
  protectAutolinks,
  protectCodeSpans,
  protectEscapes,
  stripStarsAndTildes,
  stripUnderscoreEmphasis,
  unwrapLinks,
} from "./markdownInline";
import { flattenLines, protectCodeBlocks } from "./markdownLines";
import { replaceEach } from "./replaceEach";
import { textBoundary, truncatePlainText } from "./textCut";

/** Enough for every preview. Most messages are shorter. */
const MAX_SOURCE = 4096;

export function plainTextFromMarkdown(
  markdown: string,
  { maxSource = MAX_SOURCE }: { maxSource?: number } = {},
): string {
  const { source, isCut } = cutSource(markdown.replaceAll("\r\n", "\n"), maxSource);
  const literals = new Literals();
  const protect = (piece: string) => literals.protect(piece);

  let text = literals.protectMarks(source);
  text = protectCodeBlocks(text, isCut, protect);
  text = protectCodeSpans(text, protect);
  text = protectEscapes(text, protect);
  text = unwrapLinks(text);
  text = protectAutolinks(text, protect);
  text = dropTags(text);
  text = stripUnderscoreEmphasis(text);
  text = flattenLines(text);
  text = stripStarsAndTildes(text);
  return literals.restore(text).replace(/\s+/g, " ").trim();
}

export function truncatedPlainText(markdown: string, maxLength: number): string {
  return truncatePlainText(plainTextFromMarkdown(markdown), maxLength);
}

function cutSource(text: string, maxSource: number): { source: string; isCut: boolean } {
  if (text.length <= maxSource) return { source: text, isCut: false };
  const source = text.trimStart();
  const isCut = source.length > maxSource;
  return { source: isCut ? source.slice(0, textBoundary(source, maxSource)) : source, isCut };
}

/**
 * A control character for private use, on both sides of the number of the piece for which it
 * stands. Being in Latin-1, it leaves most texts at one byte a character.
 */
const MARK = "\u0091";

class Literals {
  /** The first is the mark itself, for texts that hold one of their own. */
  private readonly pieces = [MARK];
  private readonly tokens = new Map<string, string>();

  protectMarks(text: string): string {
    return text.replaceAll(MARK, `${MARK}0${MARK}`);
  }

  protect(piece: string): string {
    const known = this.tokens.get(piece);
    if (known) return known;
    const token = `${MARK}${this.pieces.push(piece) - 1}${MARK}`;
    this.tokens.set(piece, token);
    return token;
  }

  /** Pieces may hold others: an address with an escaped character, code around a code block. */
  restore(text: string): string {
    return replaceEach(text, /\u0091(\d+)\u0091/g, ([, at]) =>
      at === "0" ? MARK : this.restore(this.pieces[Number(at)] ?? ""),
    );
  }
}
