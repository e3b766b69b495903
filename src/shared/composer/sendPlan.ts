/**
 * What one press of Send does with a text and its mentions: run routines, go to another group, and
 * tell the server which bots and connected apps are meant.
 */
import type { TextRange } from "./editInference";
import type { ComposerMention } from "./mentionBindings";
import { composerMentionSpans } from "./mentionOptions";

type Kind = ComposerMention["kind"];
type Named = Pick<ComposerMention, "name">;

/**
 * "everyone" is left out because the payload never carries it.
 */
export interface MentionTarget {
  kind: Exclude<Kind, "everyone">;
  id: string;
}

export interface ComposerSendPlan {
  /** The text to send. It may be empty. */
  trimmed: string;
  /**
   * Without duplicates, in the order of their first mention.
   */
  routineIds: string[];
  /** Another group that the message goes to. */
  rerouteGroupId: string | null;
  rerouteGroupName: string | null;
  mentionPayload: MentionTarget[];
  /**
   * True for attachments alone, even when the text is empty.
   */
  shouldSend: boolean;
  shouldOpenGroup: boolean;
  shouldRunRoutines: boolean;
  /**
   * True when there is nothing to send, no group to open and no routine to run.
   */
  isNoOp: boolean;
}

/**
 * Cuts groups, routines and connectors from the text, then derives the flags from what is left.
 * Bots and "everyone" stay in the text. Nothing is sent or run here; the caller acts on the plan.
 */
export function resolveComposerSendPlan(composed: {
  text: string;
  mentions: readonly ComposerMention[];
  hasAttachments: boolean;
}): ComposerSendPlan {
  const { text, mentions, hasAttachments } = composed;
  const { groups, routines, connectors } = partitionComposerMentions(mentions);
  const rest = stripMentionKinds(text, mentions, ["group", "routine", "connector"]);
  // Needs the names from the mentions, since the text has already lost them.
  const withIntent = appendConnectorIntent(rest, needsAuthConnectorNames(mentions));
  const trimmed = withIntent || connectors.map(({ name }) => `@${name}`).join(" ");
  const routineIds = [...new Set(routines.map(({ id }) => id))];
  // The first group is the target. Further ones are cut from the text all the same.
  const [group] = groups;

  const shouldSend = trimmed !== "" || hasAttachments;
  const shouldOpenGroup = group !== undefined;
  const shouldRunRoutines = routineIds.length > 0;
  return {
    trimmed,
    routineIds,
    rerouteGroupId: group?.id ?? null,
    rerouteGroupName: group?.name ?? null,
    mentionPayload: toThreadMentionPayload(
      mentions.filter(({ kind }) => kind !== "group" && kind !== "routine"),
    ),
    shouldSend,
    shouldOpenGroup,
    shouldRunRoutines,
    isNoOp: !shouldSend && !shouldOpenGroup && !shouldRunRoutines,
  };
}

export function partitionComposerMentions(mentions: readonly ComposerMention[]) {
  const of = (kind: Kind) => mentions.filter((mention) => mention.kind === kind);
  return {
    bots: of("bot"),
    groups: of("group"),
    routines: of("routine"),
    connectors: of("connector"),
    everyone: of("everyone").length > 0,
  };
}

/**
 * Turns mentions into targets for the server. Bots, groups and routines pass with their own id,
 * "everyone" is dropped, and a connector passes only if it can be used; the send plan filters
 * groups and routines out beforehand.
 */
export function toThreadMentionPayload(mentions: readonly ComposerMention[]): MentionTarget[] {
  return mentions.flatMap(({ kind, id, connectionId, authStatus }): MentionTarget[] => {
    if (kind === "everyone") return [];
    if (kind !== "connector") return [{ kind, id }];
    // A connection's id takes precedence over the mention's own, which may be a catalog id such as
    // "catalog:x:notes". Such an id names no connection and is dropped below.
    const target = connectionId || id;
    // A connector that needs a sign-in counts only if it already has a connection.
    const usable = authStatus !== "needs_auth" || connectionId;
    return usable && target && !target.startsWith("catalog:") ? [{ kind, id: target }] : [];
  });
}

export const needsAuthConnectorNames = (mentions: readonly ComposerMention[]) =>
  mentions
    .filter(({ kind, authStatus }) => kind === "connector" && authStatus === "needs_auth")
    .map(({ name }) => name);

/**
 * Names are trimmed, blank ones dropped and repeated ones listed once. With none left the result
 * is empty, and no line is appended.
 */
export function connectorIntentLine(names: readonly string[]): string {
  const distinct = [...new Set(names.map((name) => name.trim()).filter(Boolean))];
  return distinct.length > 0 ? `Use these connectors if relevant: ${distinct.join(", ")}.` : "";
}

/**
 * Filtering out empty parts avoids a stray blank line when either the text or the sentence is
 * missing.
 */
export function appendConnectorIntent(text: string, names: readonly string[]): string {
  return [text.trim(), connectorIntentLine(names)].filter(Boolean).join("\n\n");
}

/**
 * Cuts the spans whose name equals this one, ignoring outer spaces and case. The other mentions
 * are passed along so that their names are known when spans are looked for. Spaces around the cut
 * stay; stripMentionToken tidies them.
 */
export function removeComposerMention(
  text: string,
  mention: Named,
  others: readonly Named[] = [],
): string {
  const name = mention.name.trim().toLowerCase();
  const spans = composerMentionSpans(text, [...others, mention]);
  return cutOut(
    text,
    spans.filter((span) => span.name === name),
  );
}

export function stripMentionToken(
  text: string,
  name: string,
  others: readonly Named[] = [],
): string {
  // A blank name has nothing to look for, so the text is merely trimmed.
  return name.trim() ? tidy(removeComposerMention(text, { name }, others)) : text.trim();
}

/**
 * Mentions with ranges are cut by position, those without by name. A mention that has ranges is
 * not searched for by name, even if none of them fits any more.
 */
export function stripMentionKinds(
  text: string,
  mentions: readonly ComposerMention[],
  kinds: readonly Kind[],
): string {
  const cut = mentions.filter(({ kind }) => kinds.includes(kind));
  // A range counts only while the text there still reads "@" and the name, so one made stale by an
  // edit cuts nothing. A negative start is refused because slice would count it from the end.
  const placed = cut.flatMap(({ name, ranges = [] }) =>
    ranges.filter(({ start, end }) => start >= 0 && text.slice(start, end) === `@${name}`),
  );
  // Positions refer to the original text, so they are cut first, as the starting value; the search
  // by name then works on the result. All mentions are passed to it, not just those being cut.
  const rest = cut
    .filter(({ ranges }) => !ranges)
    .reduce(
      (left, { name }) => stripMentionToken(left, name, mentions),
      cutOut(
        text,
        placed.sort((a, b) => a.start - b.start),
      ),
    );
  // If nothing was cut, spacing inside the text stays as typed.
  return placed.length > 0 ? tidy(rest) : rest.trim();
}

/** Expects the ranges in order. One that overlaps the next is kept. */
function cutOut(text: string, ranges: readonly TextRange[]): string {
  // Goes from the last range to the first so that earlier positions stay valid. With 0 to 3 and 2
  // to 6, the second is cut and the first, ending after 2, is kept; two equal ranges are cut once.
  return ranges.reduceRight(
    ({ left, from }, { start, end }) =>
      end > from ? { left, from } : { left: left.slice(0, start) + left.slice(end), from: start },
    { left: text, from: text.length },
  ).left;
}

/** One space between words, none before a line break. */
function tidy(text: string): string {
  // Splitting first protects the line breaks, which the whitespace pattern would otherwise
  // swallow.
  return text
    .split("\n")
    .map((line, at, lines) => {
      const spaced = line.replace(/\s+/g, " ");
      return at < lines.length - 1 ? spaced.trimEnd() : spaced;
    })
    .join("\n")
    .trim();
}

/** The server reads a first line "/name" as the choice of that skill. */
export function serializeComposerPrompt(text: string, skill: { name: string } | undefined): string {
  if (!skill) return text.trim();
  // The end is left as typed. A blank text yields the skill's line alone.
  const rest = text.trimStart();
  return rest ? `/${skill.name}\n${rest}` : `/${skill.name}`;
}
