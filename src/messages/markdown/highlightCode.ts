/**
 * Colours code line by line, each from where the one before has ended. So a block that grows costs
 * its last line, and long or odd code costs no more than its length.
 */
import { type CodeLanguage, codeLanguage } from "./codeLanguages";

export type CodeKind =
  | "comment"
  | "string"
  | "keyword"
  | "constant"
  | "function"
  | "type"
  | "name"
  | "added"
  | "removed";

export interface CodeToken {
  text: string;
  kind?: CodeKind;
}

export interface CodeLine {
  text: string;
  tokens: readonly CodeToken[];
  /** What an earlier line has opened, such as a comment, and what this one leaves open. */
  begins?: string;
  ends?: string;
}

/** A phone would draw more of them for seconds. */
const MOST_PIECES = 2_000;
/** Enough that long code has few texts, and few enough that a line that grows is drawn at once. */
const PIECES_IN_TEXT = 100;

/** `earlier` are the lines of the same block before it grew. Those that stay are the same objects. */
export function highlightCode(
  code: string,
  languageName: string,
  earlier: readonly CodeLine[] = [],
): CodeLine[] {
  const language = codeLanguage(languageName);
  let open: string | undefined;
  let pieces = 0;
  return code.split("\n").map((text, at) => {
    const known = earlier[at];
    const coloured = pieces < MOST_PIECES ? language : undefined;
    const line = known?.text === text && known.begins === open ? known : read(text, coloured, open);
    open = line.ends;
    pieces += line.tokens.length;
    return line;
  });
}

/** The lines that are drawn as one text each. */
export function inTexts(lines: readonly CodeLine[]): CodeLine[][] {
  const texts: CodeLine[][] = [];
  let pieces = PIECES_IN_TEXT;
  for (const line of lines) {
    if (pieces >= PIECES_IN_TEXT) {
      texts.push([]);
      pieces = 0;
    }
    texts.at(-1)?.push(line);
    pieces += line.tokens.length;
  }
  return texts;
}

function read(text: string, language: CodeLanguage | undefined, begins?: string): CodeLine {
  if (!language) return { text, tokens: [{ text }] };
  if (language.isDiff) return { text, tokens: [{ text, kind: diffKind(text) }] };
  const tokens: CodeToken[] = [];
  let ends: string | undefined;
  let read = 0;
  if (begins !== undefined) {
    const end = endOfBlock(text, 0, language.blocks?.[begins] ?? "");
    read = end ?? text.length;
    tokens.push({ text: text.slice(0, read), kind: blockKind(begins) });
    if (end === undefined) ends = begins;
  }
  const pattern = patternOf(language);
  pattern.lastIndex = read;
  for (let match = pattern.exec(text); match; match = pattern.exec(text)) {
    if (tokens.length >= MOST_PIECES) break;
    const open = match.groups?.open;
    const kind = open === undefined ? kindOf(match, language) : blockKind(open);
    if (!kind) continue;
    if (match.index > read) tokens.push({ text: text.slice(read, match.index) });
    read = match.index + match[0].length;
    if (open !== undefined) {
      const end = endOfBlock(text, read, language.blocks?.[open] ?? "");
      read = end ?? text.length;
      pattern.lastIndex = read;
      if (end === undefined) ends = open;
    }
    tokens.push({ text: text.slice(match.index, read), kind });
  }
  if (read < text.length) tokens.push({ text: text.slice(read) });
  return { text, tokens, begins, ends };
}

const blockKind = (open: string): CodeKind => (/^(?:\/\*|<!--)$/.test(open) ? "comment" : "string");

/** Nothing when the block goes on behind this line. */
function endOfBlock(text: string, start: number, close: string): number | undefined {
  let at = text.indexOf(close, start);
  while (at > start && text[at - 1] === "\\") at = text.indexOf(close, at + 1);
  return at < 0 ? undefined : at + close.length;
}

const diffKinds: Record<string, CodeKind | undefined> = {
  "@": "function",
  "+": "added",
  "-": "removed",
};
const diffKind = (line: string) => diffKinds[line.charAt(0)];

const patterns = new Map<CodeLanguage, RegExp>();

/** The phone's engine may lack \p in patterns that are built there. */
const LETTERS = "A-Za-z\\u{80}-\\u{10FFFF}";

/**
 * Every part takes what it begins with, so that nothing is read twice. A name counts only with what
 * stands behind it, so it begins where no other could have begun before.
 */
function patternOf(language: CodeLanguage): RegExp {
  const known = patterns.get(language);
  if (known) return known;
  const { comment, blocks = {}, quotes = `"'`, isMarkup, isSettings } = language;
  const opens = Object.keys(blocks).map((open) => open.replace(/[*[]/g, "\\$&"));
  const strings = [...quotes]
    .map((quote) => [quote, `[^${quote}\\\\]*`])
    .map(([quote, plain]) => `${quote}${plain}(?:\\\\[^]${plain})*(?:${quote}|\\\\?$)`)
    .join("|");
  const parts = [
    opens.length > 0 && `(?<open>${opens.join("|")})`,
    comment && `(?<comment>${comment}.*)`,
    isMarkup
      ? `(?<keyword></?[\\w:.-]+|/?>)|(?<name>(?<![\\w:@.-])[\\w:@.-]+(?==))|(?<string>(?<==)(?:${strings}))`
      : `(?<string>${strings})`,
    isSettings && `(?<name>(?<![${LETTERS}\\d_.-])[${LETTERS}_-][${LETTERS}\\d_.-]*(?=\\s?[:=]))`,
    !isMarkup &&
      `(?<constant>(?<![${LETTERS}\\d_])\\d[\\w.]*%?)|(?<word>[${LETTERS}_$][${LETTERS}\\d_$]*)`,
  ];
  const pattern = new RegExp(parts.filter(Boolean).join("|"), "gu");
  patterns.set(language, pattern);
  return pattern;
}

const CONSTANTS = /^(?:true|false|null|nil|none|undefined|nan)$/i;
const TYPE = /^\p{Lu}.*\p{Ll}/u;

function kindOf({ groups = {}, input, 0: text, index }: RegExpExecArray, language: CodeLanguage) {
  const after = input.charAt(index + text.length);
  if (groups.word === undefined) {
    const kind = Object.keys(groups).find((name) => groups[name] !== undefined) as CodeKind;
    return kind === "string" && after === ":" ? "name" : kind;
  }
  const word = language.ignoresCase ? text.toLowerCase() : text;
  if (language.keywords?.has(word)) return "keyword";
  if (CONSTANTS.test(text)) return "constant";
  if (after === "(") return "function";
  if (TYPE.test(text)) return "type";
  return after === ":" && input.charAt(index + text.length + 1) !== ":" ? "name" : undefined;
}
