/**
 * A mention in the composer is the text "@Scout" with a binding to what was picked. These functions
 * keep the bindings true through every edit. Positions count UTF-16 units, as the input does.
 */
import type { BotAvatarSet } from "@/contract/bots/avatar";
import {
  type ComposerEdit,
  editBetween,
  type SelectionHints,
  type TextRange,
} from "./editInference";

export const COMPOSER_MENTION_KINDS = ["bot", "group", "routine", "connector", "everyone"] as const;

export interface ComposerMention {
  kind: (typeof COMPOSER_MENTION_KINDS)[number];
  id: string;
  name: string;
  subtitle?: string;
  color?: string;
  /** The bot that owns a routine. */
  botId?: string;
  connectionId?: string;
  authStatus?: "connected" | "needs_auth";
  avatarSet?: BotAvatarSet;
  /** Where the mention stands in a prompt that is about to be sent. */
  ranges?: TextRange[];
}

export interface ComposerMentionBinding extends TextRange {
  mention: ComposerMention;
}

export const mentionChipKey = ({ kind, id }: Pick<ComposerMention, "kind" | "id">) =>
  `${kind}:${id}`;

const NAME_BEFORE = /[\p{L}\p{N}_-]$/u;
const NAME_AFTER = /^[\p{L}\p{N}_-]/u;

function validBinding(text: string, { start, end, mention }: ComposerMentionBinding): boolean {
  return (
    Number.isInteger(start) &&
    Number.isInteger(end) &&
    start >= 0 &&
    start < end &&
    end <= text.length &&
    text.slice(start, end) === `@${mention.name}` &&
    !NAME_BEFORE.test(text.slice(Math.max(0, start - 2), start)) &&
    !NAME_AFTER.test(text.slice(end, end + 2))
  );
}

/** Reads the bindings of a saved draft. Whatever no longer fits the text is left out. */
export function validateComposerMentionBindings(
  text: string,
  stored: unknown,
): ComposerMentionBinding[] {
  if (!Array.isArray(stored)) return [];
  const bindings = stored
    .flatMap((entry) => readBinding(entry) ?? [])
    .filter((binding) => validBinding(text, binding))
    .sort((a, b) => a.start - b.start);
  return bindings.filter(({ start }, at) => start >= (bindings[at - 1]?.end ?? 0));
}

function readBinding(entry: unknown): ComposerMentionBinding | undefined {
  const { start, end, mention } = (entry ?? {}) as Partial<ComposerMentionBinding>;
  if (typeof mention !== "object" || mention === null) return undefined;
  const { kind, id, name, authStatus } = mention;
  const named = [id, name].every((value) => typeof value === "string" && value !== "");
  if (!COMPOSER_MENTION_KINDS.includes(kind) || !named) return undefined;
  const kept: ComposerMention = { kind, id, name };
  for (const member of ["subtitle", "color", "botId", "connectionId"] as const) {
    const value = mention[member];
    if (typeof value === "string") kept[member] = value;
  }
  if (authStatus === "connected" || authStatus === "needs_auth") kept.authStatus = authStatus;
  return { start: start as number, end: end as number, mention: kept };
}

/** Moves the bindings behind an edit along with it, and drops those that it touches. */
function throughEdit(
  bindings: readonly ComposerMentionBinding[],
  { start, end, length }: ComposerEdit,
  text: string,
): ComposerMentionBinding[] {
  const moved = length - (end - start);
  return bindings
    .flatMap((binding) => {
      if (binding.end <= start) return [binding];
      if (binding.start < end) return [];
      return [{ ...binding, start: binding.start + moved, end: binding.end + moved }];
    })
    .filter((binding) => validBinding(text, binding));
}

export function updateComposerMentionBindings(
  before: string,
  after: string,
  bindings: readonly ComposerMentionBinding[],
  hints?: SelectionHints,
): ComposerMentionBinding[] {
  if (before === after) return bindings.filter((binding) => validBinding(after, binding));
  return throughEdit(bindings, editBetween(before, after, hints), after);
}

/** Widens a deletion to the whole of every mention that it touches. */
export function composerMentionDeletionRange(
  bindings: readonly ComposerMentionBinding[],
  deleted: TextRange,
): TextRange | undefined {
  const touched = bindings.filter(({ start, end }) => start < deleted.end && end > deleted.start);
  const start = Math.min(deleted.start, ...touched.map((binding) => binding.start));
  const end = Math.max(deleted.end, ...touched.map((binding) => binding.end));
  return start === deleted.start && end === deleted.end ? undefined : { start, end };
}

/** What a change of the composer's text comes to. A caret is given where it has to move. */
export function resolveComposerMentionEdit(
  before: string,
  after: string,
  bindings: readonly ComposerMentionBinding[],
  hints?: SelectionHints,
): { text: string; bindings: ComposerMentionBinding[]; caret: number | undefined } {
  if (after.length < before.length) {
    const edit = editBetween(before, after, hints);
    const deleted = edit.length === 0 ? composerMentionDeletionRange(bindings, edit) : undefined;
    if (deleted) {
      const text = before.slice(0, deleted.start) + before.slice(deleted.end);
      const kept = throughEdit(bindings, { ...deleted, length: 0 }, text);
      return { text, bindings: kept, caret: deleted.start };
    }
  }
  const kept = updateComposerMentionBindings(before, after, bindings, hints);
  return { text: after, bindings: kept, caret: undefined };
}

export function completeComposerMention(
  text: string,
  query: TextRange,
  { name }: Pick<ComposerMention, "name">,
): { text: string; caret: number } {
  const before = text.slice(0, query.start);
  const rest = text.slice(query.end);
  // A name right beside a letter would be none.
  const start = NAME_BEFORE.test(before.slice(-2)) ? `${before} ` : before;
  const spaced = rest === "" || NAME_AFTER.test(rest.slice(0, 2)) ? ` ${rest}` : rest;
  const completed = `${start}@${name}`;
  const caret = completed.length + (spaced.startsWith(" ") ? 1 : 0);
  return { text: completed + spaced, caret };
}

export function bindComposerMention(
  text: string,
  query: TextRange,
  picked: ComposerMention,
  bindings: readonly ComposerMentionBinding[],
): { text: string; caret: number; bindings: ComposerMentionBinding[] } {
  const completed = completeComposerMention(text, query, picked);
  const length = completed.text.length - text.length + query.end - query.start;
  const { ranges, ...mention } = picked;
  // Where a space was put before it, it begins one later.
  const start = completed.text.indexOf("@", query.start);
  const bound = { start, end: start + picked.name.length + 1, mention };
  const kept = throughEdit(bindings, { ...query, length }, completed.text);
  return { ...completed, bindings: [...kept, bound].sort((a, b) => a.start - b.start) };
}

export interface ComposerSegment {
  text: string;
  binding?: ComposerMentionBinding;
}

/** The text in pieces, so that its mentions can be drawn in their colours. */
export function composerMentionSegments(
  text: string,
  bindings: readonly ComposerMentionBinding[],
): ComposerSegment[] {
  const segments: ComposerSegment[] = [];
  let cursor = 0;
  for (const binding of bindings) {
    if (binding.start < cursor) continue;
    if (binding.start > cursor) segments.push({ text: text.slice(cursor, binding.start) });
    segments.push({ text: text.slice(binding.start, binding.end), binding });
    cursor = binding.end;
  }
  if (cursor < text.length) segments.push({ text: text.slice(cursor) });
  return segments;
}

export function composerSelectedMentions(
  bindings: readonly ComposerMentionBinding[],
): ComposerMention[] {
  const mentions = new Map<string, ComposerMention>();
  for (const { mention } of bindings) {
    const key = mentionChipKey(mention);
    if (!mentions.has(key)) mentions.set(key, mention);
  }
  return [...mentions.values()];
}

/**
 * The mentions as a send needs them. The prompt drops the text's leading white space and may begin
 * with a skill's line, so the places of mentions that it will cut out are moved along.
 */
export function composerMentionsForPrompt(
  text: string,
  skill: { name: string } | undefined,
  bindings: readonly ComposerMentionBinding[],
): ComposerMention[] {
  const leading = text.length - text.trimStart().length;
  const offset = (skill ? skill.name.length + 2 : 0) - leading;
  return composerSelectedMentions(bindings).map((mention) => {
    if (mention.kind === "bot" || mention.kind === "everyone") return mention;
    const own = bindings.filter((each) => mentionChipKey(each.mention) === mentionChipKey(mention));
    const ranges = own.map(({ start, end }) => ({ start: start + offset, end: end + offset }));
    return { ...mention, ranges };
  });
}
