/**
 * What Markdown means within its lines: code, escapes, links, tags and emphasis. Each function
 * reads the text once from one end to the other, whatever somebody has put into it.
 */

import { replaceEach } from "./replaceEach";
import { textBoundary } from "./textCut";

type Protect = (piece: string) => string;

/** Takes code out of its backticks. As many must close it as have opened it. */
export function protectCodeSpans(text: string, protect: Protect): string {
  const lastOfLength = new Map<number, number>();
  for (const { index, 0: run } of text.matchAll(/`+/g)) lastOfLength.set(run.length, index);
  let out = "";
  let read = 0;
  let opener: { start: number; length: number } | undefined;
  for (const { index, 0: run } of text.matchAll(/`+/g)) {
    const { length } = run;
    if (!opener) {
      const isClosed = (lastOfLength.get(length) ?? index) > index;
      if (isClosed) opener = { start: index, length };
    } else if (length === opener.length) {
      const code = text.slice(opener.start + length, index);
      out += text.slice(read, opener.start) + protect(code);
      read = index + length;
      opener = undefined;
    }
  }
  return out + text.slice(read);
}

export function protectEscapes(text: string, protect: Protect): string {
  return replaceEach(text, /\\([!-/:-@[-`{-~])/g, ([, character = ""]) => protect(character));
}

const NOWHERE = -1;

/** For each place with an opening bracket, the place where it closes. */
function closingBrackets(text: string, open: string, close: string): Int32Array {
  const closing = new Int32Array(text.length).fill(NOWHERE);
  const opened = new Int32Array(text.length);
  let depth = 0;
  for (let at = 0; at < text.length; at++) {
    const character = text[at];
    if (character === "\\") at++;
    else if (character === open) opened[depth++] = at;
    else if (character === close && depth > 0) closing[opened[--depth] ?? 0] = at;
  }
  return closing;
}

/** Leaves of links and images the text between their square brackets. */
export function unwrapLinks(text: string): string {
  if (!text.includes("](")) return text;
  const squares = closingBrackets(text, "[", "]");
  const rounds = closingBrackets(text, "(", ")");
  let out = "";
  let read = 0;
  for (let at = text.indexOf("["); at >= 0; at = text.indexOf("[", Math.max(at + 1, read))) {
    const close = squares[at] ?? NOWHERE;
    const end = close === NOWHERE ? NOWHERE : (rounds[close + 1] ?? NOWHERE);
    if (end === NOWHERE) continue;
    const isImage = at > read && text[at - 1] === "!";
    out += text.slice(read, isImage ? at - 1 : at) + text.slice(at + 1, close);
    read = end + 1;
  }
  return out + text.slice(read);
}

const URI = /^[A-Za-z][A-Za-z0-9+.-]{1,31}:/;

/** Something, an "@", and a dot with something on both sides. */
function isEmailLike(text: string): boolean {
  const at = text.indexOf("@", 1);
  return at > 0 && text.lastIndexOf(".", text.length - 2) > at + 1;
}

/** Addresses in angle brackets stay as they are, without the brackets. */
export function protectAutolinks(text: string, protect: Protect): string {
  return replaceEach(text, /<([^<>\s]+)>/g, ([link, address = ""]) =>
    URI.test(address) || isEmailLike(address) ? protect(address) : link,
  );
}

const TAG_START =
  /<(?:[!?]|\/?[A-Za-z][A-Za-z0-9-]*(?:[/>]|\s+(?:[/>]|[A-Za-z_:@][^\s"'<>/=&]*(?:[\s=/>]|$))))/g;

/** Puts a space in place of each HTML tag. */
export function dropTags(text: string): string {
  let ends: Int32Array | undefined;
  let out = "";
  let read = 0;
  for (const { index } of text.matchAll(TAG_START)) {
    ends ??= tagEnds(text);
    const end = ends[index + 1] ?? NOWHERE;
    if (index < read || end === NOWHERE) continue;
    out += `${text.slice(read, index)} `;
    read = end + 1;
  }
  return out + text.slice(read);
}

/**
 * For each place outside quotes, where a tag that is open there ends. A quote that nothing closes
 * ends with the first ">" in it, or with the text.
 */
function tagEnds(text: string): Int32Array {
  const ends = new Int32Array(text.length + 1).fill(NOWHERE);
  const next = { '"': NOWHERE, "'": NOWHERE, ">": NOWHERE };
  for (let at = text.length - 1; at >= 0; at--) {
    const character = text[at];
    if (character === ">") {
      ends[at] = at;
      next[">"] = at;
    } else if (character === '"' || character === "'") {
      const close = next[character];
      const unclosed = next[">"] === NOWHERE ? text.length - 1 : next[">"];
      ends[at] = close === NOWHERE ? unclosed : (ends[close + 1] ?? NOWHERE);
      next[character] = at;
    } else {
      ends[at] = ends[at + 1] ?? NOWHERE;
    }
  }
  return ends;
}

const WORD_CHARACTER = /[\p{L}\p{N}\p{M}]/u;

/** Whole characters, which may take two units. */
const characterBefore = (text: string, at: number) => text.slice(textBoundary(text, at - 1), at);
const characterAt = (text: string, at: number) =>
  text.slice(at, textBoundary(text, at + 1) === at ? at + 2 : at + 1);

interface Run {
  start: number;
  end: number;
}

function* underscoreRuns(text: string): Generator<Run> {
  let end = 0;
  for (let start = text.indexOf("_"); start >= 0; start = text.indexOf("_", end)) {
    end = start + 1;
    while (text[end] === "_") end++;
    yield { start, end };
  }
}

/** Drops underscores in pairs around words, and leaves those within words. */
export function stripUnderscoreEmphasis(text: string): string {
  if (!text.includes("_")) return text;
  const dropped = pairedUnderscores(text);
  let out = "";
  let read = 0;
  for (const { start, end } of underscoreRuns(text)) {
    out += text.slice(read, end - (dropped[start] ?? 0));
    read = end;
  }
  return out + text.slice(read);
}

/** For the place of each run, how many of its underscores have a partner on the same line. */
function pairedUnderscores(text: string): Int32Array {
  const paired = new Int32Array(text.length);
  const left = ({ start, end }: Run) => end - start - (paired[start] ?? 0);
  let open: Run[] = [];
  let read = 0;
  for (const run of underscoreRuns(text)) {
    if (text.slice(read, run.start).includes("\n")) open = [];
    read = run.end;
    const before = characterBefore(text, run.start);
    const after = characterAt(text, run.end);
    const canClose = before.trim() !== "" && !WORD_CHARACTER.test(after);
    for (let opener = open.at(-1); canClose && opener && left(run) > 0; opener = open.at(-1)) {
      const pairs = Math.min(left(run), left(opener));
      paired[run.start] = (paired[run.start] ?? 0) + pairs;
      paired[opener.start] = (paired[opener.start] ?? 0) + pairs;
      if (left(opener) === 0) open.pop();
    }
    if (left(run) > 0 && after.trim() && !WORD_CHARACTER.test(before)) open.push(run);
  }
  return paired;
}

export function stripStarsAndTildes(text: string): string {
  const marks = [/\*\*(.*?)\*\*/g, /\*([^*\n]+)\*/g, /~~(.*?)~~/g];
  return marks.reduce((left, mark) => replaceEach(left, mark, ([, inner = ""]) => inner), text);
}
