/**
 * Reads Markdown into blocks. A text that grows, as a reply does, costs only its end: the blocks
 * before keep their nodes, so that nothing of them is drawn again either.
 */
import MarkdownIt, { type StateInline, type Token } from "markdown-it";
import { linkifyExplicitUrls } from "../links/linkText";
import { begunTable, finishedLine } from "./finishedLine";
import { asWritten, type MarkdownNode, nodesFromTokens, partsOf } from "./nodes";
import { readUnspacedEmphasis } from "./unspacedEmphasis";

/** Every link target becomes a link here. What it may do is decided where it is drawn. */
const keepMarkdownLinkToken = () => true;

const parser = readUnspacedEmphasis(linkifyExplicitUrls(new MarkdownIt()));
parser.validateLink = keepMarkdownLinkToken;
parser.inline.ruler.push("break_tag", breakTag);

/** Tables have no other way to write a line break in a cell. All other tags stay text. */
function breakTag(state: StateInline, isSilent: boolean): boolean {
  const tag = /^<br\s?\/?>/i.exec(state.src.slice(state.pos, state.pos + 6))?.[0];
  if (!tag) return false;
  if (!isSilent) state.push("hardbreak", "br", 0);
  state.pos += tag.length;
  return true;
}

/** A paragraph, list, table or the like that stands in nothing else. */
export interface MarkdownBlock {
  /** The place of the block in the text. It stays the same while the text grows. */
  start: number;
  end: number;
  node: MarkdownNode;
}

export interface MarkdownDocument {
  text: string;
  blocks: readonly MarkdownBlock[];
  /** Links are defined apart from their text, anywhere. So every block depends on all others. */
  hasReferences: boolean;
}

/** `earlier` is what the text was before. It saves work when the text has only grown since. */
export function parseMarkdown(text: string, earlier?: MarkdownDocument): MarkdownDocument {
  if (!earlier || earlier.hasReferences || !continues(text, earlier.text))
    return parseFrom(text, 0);
  if (text.length === earlier.text.length) return earlier;
  const count = openBlocks(earlier);
  const settled = earlier.blocks.slice(0, -count);
  const open = earlier.blocks.slice(-count);
  const start = settled.length > 0 ? (open[0]?.start ?? 0) : 0;
  const end = parseFrom(text, start);
  if (end.hasReferences) return start === 0 ? end : parseFrom(text, 0);
  const blocks = end.blocks.map(
    (block) => open.find((old) => old.start === block.start && old.end === block.end) ?? block,
  );
  return { ...end, blocks: [...settled, ...blocks] };
}

const TWO_WORDS = /\s*\S+\s+[\p{L}\p{N}]/uy;

/**
 * The last block may go on. So may the one before: "2." continues a list only with text behind it, and what
 * looks like a table may be more of a paragraph.
 */
function openBlocks({ text, blocks }: MarkdownDocument): 1 | 2 {
  const last = blocks.at(-1);
  TWO_WORDS.lastIndex = last?.start ?? 0;
  return last?.node.type === "paragraph" && TWO_WORDS.test(text) ? 1 : 2;
}

/** Compares long texts many times faster than `startsWith`. */
const continues = (text: string, start: string) => text.slice(0, start.length) === start;

function parseFrom(text: string, start: number): MarkdownDocument {
  const rest = text.slice(start);
  const environment: { references?: Record<string, unknown> } = {};
  const tokens = parser.parse(rest, environment);
  const lines = lineStarts(rest);
  const placeOf = (line: number) => start + (lines[line] ?? rest.length);
  const places = tokens.flatMap(({ level, nesting, map }) =>
    level === 0 && nesting >= 0 && map ? [{ start: placeOf(map[0]), end: placeOf(map[1]) }] : [],
  );
  const blocks = nodesFromTokens(tokens).map((node, at) => ({
    start,
    end: text.length,
    ...places[at],
    node,
  }));
  return {
    text,
    blocks: drawable(blocks, text),
    hasReferences: Object.keys(environment.references ?? {}).length > 0,
  };
}

/** A phone would draw more of them for minutes. */
const MOST_PARTS = 20_000;

/** What comes after them is shown as it was written. */
function drawable(blocks: MarkdownBlock[], text: string): MarkdownBlock[] {
  let parts = 0;
  const at = blocks.findIndex(({ node }) => {
    parts += partsOf(node);
    return parts > MOST_PARTS;
  });
  const first = blocks[at];
  if (!first) return blocks;
  const { start } = first;
  return [...blocks.slice(0, at), { start, end: text.length, node: asWritten(text.slice(start)) }];
}

/** Lines as the parser counts them. */
function lineStarts(text: string): number[] {
  const starts = [0];
  for (const { index, 0: end } of text.matchAll(/\r\n?|\n/g)) starts.push(index + end.length);
  return starts;
}

/** The blocks of a text that still grows, the last as it will look once its line is complete. */
export function growingBlocks({ text, blocks }: MarkdownDocument): readonly MarkdownBlock[] {
  const last = blocks.at(-1);
  if (!last || !endsInText(last.node)) return blocks;
  const lineStart = Math.max(last.start, text.lastIndexOf("\n") + 1);
  const line = text.slice(lineStart);
  const table = begunTable(text.slice(last.start));
  const finished = finishedLine(line);
  if (!table && finished === line) return blocks;
  const end = parseFrom(table ?? text.slice(last.start, lineStart) + finished, 0).blocks;
  return [
    ...blocks.slice(0, -1),
    ...end.map((block) => ({ ...block, start: last.start + block.start })),
  ];
}

function endsInText({ type, children }: MarkdownNode): boolean {
  const last = children.at(-1);
  return type === "textgroup" || (last ? endsInText(last) : type === "list_item");
}

/** The code of all blocks that hold any, also of those within lists and quotes. */
export function markdownCodeBlocks(text: string): string[] {
  const tokens: Token[] = [];
  // Every row asks, and what stands within the lines is most of the work.
  parser.block.parse(text.replace(/\r\n?/g, "\n"), parser, {}, tokens);
  return tokens
    .filter(({ type }) => type === "fence" || type === "code_block")
    .map(({ content }) => content.replace(/\n$/, ""))
    .filter((code) => code.trim() !== "");
}
