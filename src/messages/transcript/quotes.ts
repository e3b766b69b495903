/** What of a message can be quoted, and what a reply remembers of it. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { MessageRole, ReplyPreview } from "@/contract/thread/repliesAndReactions";
import { truncateReplyQuote } from "@/contract/thread/replyValues";
import { textBoundary } from "@/shared/text/textCut";
import { wordsOf } from "@/shared/thread/blockWords";
import { replyAttachment } from "@/shared/thread/replyPreview";
import { visibleTextFromMarkdown } from "./visibleText";

type Blocks = readonly MessageBlock[];

/** Longer texts take too long to read back as plain text. */
export const MAX_QUOTABLE_SOURCE_LENGTH = 100_000;
const EXCERPT_LENGTH = 280;

const textsOf = (blocks: Blocks) =>
  blocks.flatMap((block) => (block.kind === "text" && block.text ? [block.text] : []));

const isTooLong = (texts: readonly string[]) =>
  texts.reduce((length, text) => length + text.length, 0) > MAX_QUOTABLE_SOURCE_LENGTH;

const segments = new WeakMap<Blocks, Map<MessageRole, string[]>>();

/** Worked out once for each list of blocks. */
export function quotableMessageSegments(role: MessageRole, blocks: Blocks): string[] {
  const known = segments.get(blocks) ?? new Map<MessageRole, string[]>();
  segments.set(blocks, known);
  const found = known.get(role) ?? findSegments(role, textsOf(blocks));
  known.set(role, found);
  return found;
}

function findSegments(role: MessageRole, texts: string[]): string[] {
  if (isTooLong(texts)) return [];
  const visible = role === "user" ? texts : texts.map(visibleTextFromMarkdown);
  return visible.filter((text) => text.trim() !== "");
}

/** A letter or an emoji, also behind the marks of a heading, a list, a table, a quote or emphasis. */
const BEGINS_WITH_WORDS = /^(?:[\s#*_>|+-]|\d+[.)]\s)*[\p{L}\p{So}]/u;

/** Every row asks. Most messages tell by how they begin, without being read as Markdown. */
export function canQuoteMessage(role: MessageRole, blocks: Blocks): boolean {
  const texts = textsOf(blocks);
  const saysSomething = texts.some((text) => BEGINS_WITH_WORDS.test(text));
  return saysSomething ? !isTooLong(texts) : quotableMessageSegments(role, blocks).length > 0;
}

/** The first line of a message that says anything. Its texts come before everything else. */
export function messageReplyExcerpt(blocks: Blocks, role: MessageRole): string {
  const texts = blocks.filter(({ kind }) => kind === "text");
  const others = blocks.filter(({ kind }) => kind !== "text");
  for (const block of [...texts, ...others]) {
    const source = wordsOf(block).quoted(block).slice(0, MAX_QUOTABLE_SOURCE_LENGTH);
    const isMarkdown = block.kind === "text" && role !== "user";
    const text = isMarkdown ? visibleTextFromMarkdown(source) : source;
    const line = text.split(/\r?\n/).find((each) => each.trim() !== "");
    if (!line) continue;
    const trimmed = line.trim();
    return trimmed.slice(0, textBoundary(trimmed, EXCERPT_LENGTH));
  }
  return "";
}

export function messageReplyPreview(
  blocks: Blocks,
  role: MessageRole,
  botId: string | undefined,
): ReplyPreview {
  const attachment = replyAttachment(blocks);
  const said = blocks.filter(({ kind }) => kind !== "image" && kind !== "file");
  const text =
    messageReplyExcerpt(said, role) || (attachment?.kind === "file" ? attachment.name : "");
  return { role, ...(botId && { botId }), text, ...(attachment && { attachment }) };
}

/** Finds what somebody selected on the screen in the text of the message, as it stands there. */
export function deriveMessageQuote(
  blocks: Blocks,
  selected: string,
  format: "markdown" | "text",
): string | undefined {
  const needle = normalizeWithOffsets(truncateReplyQuote(selected.trim())).text;
  const texts = textsOf(blocks);
  if (!needle || isTooLong(texts)) return undefined;
  for (const source of texts) {
    const shown = format === "markdown" ? visibleTextFromMarkdown(source) : source;
    const visible = shown.normalize("NFC");
    const { text, starts, ends } = normalizeWithOffsets(visible);
    const at = text.indexOf(needle);
    if (at < 0) continue;
    const quoted = visible.slice(starts[at], ends[at + needle.length - 1]);
    return truncateReplyQuote(cleanVisibleExcerpt(quoted));
  }
  return undefined;
}

/** One blank for each stretch of white space, and for each character the place that it came from. */
export function normalizeWithOffsets(source: string) {
  const normalized = source.normalize("NFC");
  const starts: number[] = [];
  const ends: number[] = [];
  let text = "";
  for (const { 0: run, index } of normalized.matchAll(/\s+|\S+/g)) {
    const isSpace = !run.trim();
    if (isSpace && (index === 0 || index + run.length === normalized.length)) continue;
    text += isSpace ? " " : run;
    for (let at = 0; at < (isSpace ? 1 : run.length); at += 1) {
      starts.push(index + at);
      ends.push(isSpace ? index + run.length : index + at + 1);
    }
  }
  return { text, starts, ends };
}

const cleanVisibleExcerpt = (text: string) =>
  text
    .replace(/\r\n?/g, "\n")
    .split("\n")
    .map((line) => line.replace(/\s+/g, " ").trim())
    .join("\n")
    .replace(/\n{3,}/g, "\n\n")
    .trim();
