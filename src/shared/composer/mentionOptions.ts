/** What the composer offers after an "@", and where the text that it completes begins and ends. */
import type { Connection, ConnectionCatalogItem } from "@/contract/integrations/connections";
import { type CronLabels, ENGLISH_CRON_LABELS } from "../cron/description";
import { spokenSchedule } from "../cron/spokenSchedule";
import { displayName } from "../identity/displayName";
import type { TextRange } from "./editInference";
import type { ComposerMention, ComposerMentionBinding } from "./mentionBindings";

/**
 * The range runs from the "@" to the end of what a pick replaces, while `query` stops at the
 * caret. The two differ when the caret stands inside a word.
 */
export interface ComposerMentionQuery extends TextRange {
  query: string;
  /**
   * Set when the caret is in a known name that has no binding; it is in lower case.
   */
  name?: string;
}

type Named = Pick<ComposerMention, "name">;

// A pattern made of the names would be built on the phone, whose engine may lack \p there.
const MENTION_SIGN = /(?<![\p{L}\p{N}_-])@/gu;
/**
 * Tested on two UTF-16 units, so that a letter made of a surrogate pair is seen whole.
 */
const NAME_GOES_ON = /^[\p{L}\p{N}_-]/u;

/** Every "@name" in the text. A longer name wins over one that it begins with. */
export function composerMentionSpans(
  text: string,
  mentions: readonly Named[],
): (TextRange & { name: string })[] {
  // Blank names are dropped, as they would match a bare "@". Longest first lets "Scout Two" be
  // found before "Scout".
  const names = [...new Set(mentions.map(({ name }) => name.trim()).filter(Boolean))].sort(
    (a, b) => b.length - a.length,
  );
  // The sign's pattern refuses an "@" right after a letter, digit, "_" or "-", so "a@Scout" gives
  // no span.
  return [...text.matchAll(MENTION_SIGN)].flatMap(({ index: start }) => {
    const endOf = (name: string) => start + 1 + name.length;
    const name = names.find(
      (each) =>
        text.slice(start + 1, endOf(each)).toLowerCase() === each.toLowerCase() &&
        !NAME_GOES_ON.test(text.slice(endOf(each), endOf(each) + 2)),
    );
    return name ? [{ start, end: endOf(name), name: name.toLowerCase() }] : [];
  });
}

/**
 * An empty string doesn't match, which is what stops the loops below at either end of the text,
 * where charAt returns "".
 */
const isQueryCharacter = (character: string) => /^[\p{L}\p{M}\p{N}_-]$/u.test(character);

/** These scripts put no space between words: a name may follow any of their signs. */
const isSpaceless = (character: string) =>
  /^[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}\u3000-\u303f\u30fc\uff00-\uffef]$/u.test(
    character,
  );

/**
 * Opens at the start of the text, after white space or after a spaceless sign. "a@b" opens
 * nothing.
 */
const opensMention = (before: string) => /^\s?$/.test(before) || isSpaceless(before);

/**
 * Finds the mention being written at the caret. A binding wins over a known name, and that wins
 * over a plain run of letters, because the first two know their full extent, even for names with
 * spaces in them.
 */
export function composerMentionQuery(
  text: string,
  caret = text.length,
  selectionEnd = caret,
  known: readonly Named[] = [],
  bindings: readonly ComposerMentionBinding[] = [],
): ComposerMentionQuery | undefined {
  if (caret !== selectionEnd || caret < 0 || caret > text.length) return undefined;
  // A caret right before the "@" is outside and one right after the last letter is inside: a
  // mention from 0 to 6 holds carets 1 to 6.
  const holdsCaret = ({ start, end }: TextRange) => start < caret && caret <= end;
  const bound = bindings.find(holdsCaret);
  if (bound) {
    const { start, end } = bound;
    // The end stays that of the whole mention, so a new pick replaces the full name and leaves no
    // remainder.
    return { start, end, query: text.slice(start + 1, caret) };
  }
  const span = composerMentionSpans(text, known).find(holdsCaret);
  if (span) return { ...span, query: text.slice(span.start + 1, caret) };

  let start = caret;
  while (isQueryCharacter(text.charAt(start - 1))) start -= 1;
  const opens = text.charAt(start - 1) === "@" && opensMention(text.charAt(start - 2));
  if (!opens) return undefined;
  let end = caret;
  // The rest of a word goes, but not the next words of a sentence without spaces.
  while (isQueryCharacter(text.charAt(end)) && !isSpaceless(text.charAt(end))) end += 1;
  return { start: start - 1, end, query: text.slice(start, caret) };
}

export interface ConnectorCandidate {
  id: string;
  name: string;
  authStatus: "connected" | "needs_auth";
  /**
   * Present for connected apps; a catalog entry has no connection yet.
   */
  connectionId?: string;
}

export interface MentionRoutine {
  id: string;
  name: string;
  crons: readonly string[];
  botId: string;
  botName?: string;
}

export interface MentionOptionSources {
  query: string;
  includeEveryone: boolean;
  /** The group of this chat, which can't be mentioned in itself. */
  currentGroupId?: string;
  bots: readonly Pick<ComposerMention, "id" | "name" | "color" | "avatarSet">[];
  groups: readonly { id: string; name: string }[];
  routines: readonly MentionRoutine[];
  connectors: readonly ConnectorCandidate[];
  cronLabels?: CronLabels;
  limit?: number;
}

const EVERYONE: ComposerMention = {
  kind: "everyone",
  id: "everyone",
  name: "everyone",
  subtitle: "Everyone in this group",
  color: "#85858A",
};

/**
 * The order of the kinds here is the order in which they are offered. There is no sorting
 * afterwards.
 */
export function buildComposerMentionOptions(sources: MentionOptionSources): ComposerMention[] {
  const options = [
    ...(sources.includeEveryone ? [EVERYONE] : []),
    ...sources.bots.map(botOption),
    ...sources.groups.filter(({ id }) => id !== sources.currentGroupId).map(groupOption),
    ...routineOptions(sources.routines, sources.cronLabels),
    ...sources.connectors.map(connectorOption),
  ];
  const query = sources.query.trim().toLowerCase();
  // Compares the beginning of the whole name, so "two" doesn't find "Scout Two". An empty query
  // matches every option.
  const matching = options.filter(({ name }) => name.toLowerCase().startsWith(query));
  // Cut after matching, so the limit counts real matches, and the kinds listed first take the
  // places.
  return sources.limit === undefined ? matching : matching.slice(0, sources.limit);
}

function botOption(bot: MentionOptionSources["bots"][number]): ComposerMention {
  const { id, color, avatarSet } = bot;
  // Unset members are left out altogether instead of being present as undefined.
  return {
    kind: "bot",
    id,
    name: displayName(bot.name, "Bot"),
    subtitle: "Bot",
    ...(color !== undefined && { color }),
    ...(avatarSet !== undefined && { avatarSet }),
  };
}

const groupOption = ({ id, name }: { id: string; name: string }): ComposerMention => ({
  kind: "group",
  id,
  name: displayName(name, "Group"),
  subtitle: "Group",
});

/** Routines of the same name are told apart by their bots. */
function routineOptions(
  routines: readonly MentionRoutine[],
  labels: CronLabels | undefined,
): ComposerMention[] {
  // Names go through displayName before they are counted, so routines whose names come out alike
  // count as the same.
  const named = routines.map((routine) => ({
    routine,
    name: displayName(routine.name, "Routine"),
  }));
  const uses = new Map<string, number>();
  for (const { name } of named) {
    // Letter case is ignored: "Daily" and "daily" both get their bot's name in the subtitle.
    const key = name.toLowerCase();
    uses.set(key, (uses.get(key) ?? 0) + 1);
  }
  return named.map(({ name, routine: { id, botId, crons, botName } }) => {
    const owner = (uses.get(name.toLowerCase()) ?? 0) > 1 ? botName : undefined;
    const subtitle = routineScheduleSubtitle(crons, owner, labels);
    return { kind: "routine", id, name, subtitle, botId };
  });
}

export function routineScheduleSubtitle(
  crons: readonly string[],
  ownerName: string | undefined,
  labels: CronLabels = ENGLISH_CRON_LABELS,
): string {
  // Several schedules are joined by commas, and an owner follows in brackets.
  const schedule = crons.map((cron) => spokenSchedule(cron, labels).text).join(", ");
  const owner = displayName(ownerName ?? "", "");
  return owner ? `${schedule} (${owner})` : schedule;
}

/**
 * The spread passes the connectionId on where the candidate has one, so a picked mention carries
 * it along.
 */
const connectorOption = (candidate: ConnectorCandidate): ComposerMention => ({
  kind: "connector",
  ...candidate,
  subtitle: candidate.authStatus === "connected" ? "Connected" : "Needs auth",
});

const same = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();

/** Connected apps first, then those of the catalog that still need a sign-in. */
export function mentionConnectorsFrom(
  connections: readonly Pick<Connection, "id" | "provider" | "displayName" | "status">[],
  catalog: readonly Pick<
    ConnectionCatalogItem,
    "connectorId" | "slug" | "name" | "connected" | "noAuth"
  >[],
): ConnectorCandidate[] {
  // A connection in any other status is not offered itself and doesn't hold back its catalog
  // entry.
  const connected = connections.filter(({ status }) => status === "connected");
  // An entry is left out if it is marked connected, needs no sign-in, or matches a connected app
  // by provider or by name. The last check also catches an entry whose own mark doesn't agree with
  // the connections.
  const missing = catalog.filter(
    (item) =>
      !item.connected &&
      !item.noAuth &&
      !connected.some(
        ({ provider, displayName: name }) => same(provider, item.slug) || same(name, item.name),
      ),
  );
  // A connected app uses its connection's id. Catalog ids get a prefix and include the slug, so
  // entries that share a connectorId stay distinct.
  return [
    ...connected.map(({ id, displayName: name }) => ({
      id,
      name,
      authStatus: "connected" as const,
      connectionId: id,
    })),
    ...missing.map(({ connectorId, slug, name }) => ({
      id: `catalog:${connectorId}:${slug}`,
      name,
      authStatus: "needs_auth" as const,
    })),
  ];
}
