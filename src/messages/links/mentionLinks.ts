/**
 * Turns the names of mentioned bots in Markdown into links that the app draws as chips. Code and
 * other links stay as they are. Each text is read once, also one full of open brackets.
 */
import type { MessageBlock } from "@/contract/thread/messageBlocks";

export interface Mention {
  id: string;
  name: string;
}

const SCHEME = "tuvi-mention:";

export function markdownMentionId(target: string): string | undefined {
  if (!target.startsWith(SCHEME)) return undefined;
  try {
    return decodeURIComponent(target.slice(SCHEME.length)) || undefined;
  } catch {
    return undefined;
  }
}

/** A stretch of Markdown. In code and links no name is looked for. */
interface Piece {
  text: string;
  kind: "text" | "code" | "link";
}

export function withMentions(texts: readonly string[], mentions: readonly Mention[]): string[] {
  const all = texts.map((text) => pieces(withoutMentionLinks(text)));
  const [first] = all;
  for (const { id, name } of first ? mentions : []) {
    const wanted = name.trim();
    if (!wanted) continue;
    const link: Piece = {
      text: `[${wanted.replace(/[\\[\]*_`<>]/g, "\\$&")}](${SCHEME}${encodeURIComponent(id)})`,
      kind: "link",
    };
    if (all.some((text) => linkFirst(text, wanted, link))) continue;
    const gap = STARTS_BLOCK.test(joined(first ?? [])) ? "\n\n" : " ";
    first?.unshift(link, { text: gap, kind: "text" });
  }
  return all.map(joined);
}

/** In front of these a link would break the heading, quote, table, list or code. */
const STARTS_BLOCK = /^\s*(?:[#>|]|```|~~~|[-*+]\s|\d+[.)]\s)/;

const joined = (text: readonly Piece[]) => text.map((piece) => piece.text).join("");

/** Puts the link where the name first stands as a word of its own. */
function linkFirst(text: Piece[], name: string, link: Piece): boolean {
  for (const [at, piece] of text.entries()) {
    const found = piece.kind === "text" ? findWord(piece.text, name) : -1;
    if (found < 0) continue;
    const before: Piece = { ...piece, text: piece.text.slice(0, found) };
    const after: Piece = { ...piece, text: piece.text.slice(found + name.length) };
    text.splice(at, 1, before, link, after);
    return true;
  }
  return false;
}

const ENDS_IN_WORD = /[\p{L}\p{N}_]$/u;
const STARTS_IN_WORD = /^[\p{L}\p{N}_]/u;

function findWord(text: string, word: string): number {
  let found = text.indexOf(word);
  while (found >= 0) {
    const end = found + word.length;
    const before = text.slice(Math.max(0, found - 2), found);
    if (!ENDS_IN_WORD.test(before) && !STARTS_IN_WORD.test(text.slice(end, end + 2))) break;
    found = text.indexOf(word, found + 1);
  }
  return found;
}

const MENTION_LINK = /^\[((?:[^\]\\]|\\.)*)\]\(\s*<?tuvi-mention:/i;

/** The service may have linked names already, from an older list. */
const hasMentionLinks = (text: string) => text.toLowerCase().includes(SCHEME);

function withoutMentionLinks(text: string): string {
  if (!hasMentionLinks(text)) return text;
  return pieces(text)
    .map((piece) => {
      const label = piece.kind === "link" ? MENTION_LINK.exec(piece.text)?.[1] : undefined;
      return label?.replace(/\\([\\[\]*_`<>])/g, "$1") ?? piece.text;
    })
    .join("");
}

/** Names become links in what a bot says, not in what the app says about its work. */
export function withBlockMentions(
  blocks: readonly MessageBlock[],
  mentions: readonly Mention[],
): readonly MessageBlock[] {
  const spoken = blocks.filter(isSpoken);
  // A growing answer comes here with each of its words, and mostly there is nothing to look for.
  if (mentions.length === 0 && !spoken.some(({ text }) => hasMentionLinks(text))) return blocks;
  const texts = withMentions(
    spoken.map(({ text }) => text),
    mentions,
  );
  if (spoken.every(({ text }, at) => text === texts[at])) return blocks;
  const linked = texts.values();
  return blocks.map((block) =>
    isSpoken(block) ? { ...block, text: linked.next().value ?? block.text } : block,
  );
}

type SpokenBlock = Extract<MessageBlock, { kind: "text" | "progress" }>;

const isSpoken = (block: MessageBlock): block is SpokenBlock =>
  block.kind === "text" || (block.kind === "progress" && !block.activity);

/** Where code or a link may begin. An indented line is code as well. */
const STARTS = /```|~~~|`|!?\[|(?:^|\n)(?: {4}|\t)/g;

function pieces(text: string): Piece[] {
  const found: Piece[] = [];
  const label = nextOf(text, /(?<!\\)\]|\n/g);
  const target = nextOf(text, /[)\n]/g);
  const code = nextOf(text, /[`\n]/g);
  let read = 0;

  function endOf(start: string, at: number): number | undefined {
    const inside = at + start.length;
    if (start === "```" || start === "~~~") {
      const close = text.indexOf(start, inside);
      return close < 0 ? text.length : close + start.length;
    }
    if (start === "`") {
      const close = code(inside);
      return close > inside && text[close] === "`" ? close + 1 : undefined;
    }
    if (start.endsWith("[")) {
      const open = label(inside);
      const close = text.startsWith("](", open) ? target(open + 2) : -1;
      return text[close] === ")" ? close + 1 : undefined;
    }
    const lineEnd = text.indexOf("\n", inside);
    return lineEnd < 0 ? text.length : lineEnd;
  }

  for (let match = STARTS.exec(text); match; match = STARTS.exec(text)) {
    const end = endOf(match[0], match.index);
    if (end === undefined) continue;
    const kind = match[0].endsWith("[") ? "link" : "code";
    found.push({ text: text.slice(read, match.index), kind: "text" });
    found.push({ text: text.slice(match.index, end), kind });
    read = end;
    STARTS.lastIndex = end;
  }
  found.push({ text: text.slice(read), kind: "text" });
  return found;
}

/** Finds the next match from a place on. Places may only grow, so that nothing is read twice. */
function nextOf(text: string, pattern: RegExp): (from: number) => number {
  let next = -1;
  return (from) => {
    if (next < from) {
      pattern.lastIndex = from;
      next = pattern.exec(text)?.index ?? text.length;
    }
    return next;
  };
}
