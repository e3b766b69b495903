/** Joins the chats that the device knows with what the server has found. */
import type { Href } from "expo-router";
import type { InboxBot, InboxGroup, InboxSpace } from "@/client/chats/inboxSnapshot";
import type { SearchHit } from "@/contract/thread/search";
import { t } from "@/i18n/translate";
import { dedupeSearchHits, searchHitListKey } from "@/shared/search/searchHits";
import { plainTextFromMarkdown } from "@/shared/text/plainText";
import { filterBots, previewSnippet } from "../inbox/rowText";

export interface SearchRow {
  id: string;
  title: string;
  /** What the server has found. For thousands of chats, it is worked out where they are drawn. */
  snippet?: string;
  label: string;
  kind: SearchHit["kind"];
  bot?: InboxBot | undefined;
  group?: InboxGroup | undefined;
  /** Where the chat lives, if that is known. */
  spaceId?: string | undefined;
  destination: Href;
}

const PREVIEW_WORDS = 40;

export function searchSheetRows(
  spaces: readonly InboxSpace[],
  typed: string,
  hits: readonly SearchHit[],
): SearchRow[] {
  const query = typed.trim().toLowerCase();
  const bots = spaces.flatMap((space) => space.bots).filter((bot) => !isArchived(bot));
  const groups = spaces.flatMap((space) => space.groups);
  const chats = [
    ...filterBots(bots, query).map(botRow),
    ...groups
      .filter(({ name, preview }) => `${name} ${preview}`.toLowerCase().includes(query))
      .map(groupRow),
  ];
  if (query === "") return chats;

  const listed = new Set(chats.map(({ id }) => id));
  const found = dedupeSearchHits(hits).flatMap((hit) => {
    const chatKey = hit.groupId ? `group-${hit.groupId}` : `bot-${hit.botId}`;
    if (hit.kind === "conversation" && listed.has(chatKey)) return [];
    const bot = bots.find(({ id }) => id === hit.botId);
    const group = groups.find(({ id }) => id === hit.groupId);
    return hitRow(hit, bot, group);
  });
  return [...chats, ...found];
}

/** An archived bot is known only while somebody reads its chat. */
const isArchived = (bot: InboxBot) => "archivedAt" in bot && Boolean(bot.archivedAt);

const rowsOfChats = new WeakMap<InboxBot | InboxGroup, SearchRow>();

/** Each key asks for thousands of rows again. In another language they say something else. */
function keptRow(chat: InboxBot | InboxGroup, label: string, row: () => Omit<SearchRow, "label">) {
  const held = rowsOfChats.get(chat);
  if (held?.label === label) return held;
  const made = { ...row(), label };
  rowsOfChats.set(chat, made);
  return made;
}

const botRow = (bot: InboxBot): SearchRow =>
  keptRow(bot, t("Bot"), () => ({
    id: `bot-${bot.id}`,
    title: bot.name,
    kind: "conversation",
    bot,
    spaceId: bot.spaceId,
    destination: { pathname: "/thread", params: { botId: bot.id, name: bot.name } },
  }));

const groupRow = (group: InboxGroup): SearchRow =>
  keptRow(group, t("Group"), () => ({
    id: `group-${group.id}`,
    title: group.name,
    kind: "conversation",
    group,
    spaceId: group.spaceId,
    destination: { pathname: "/group-thread", params: { groupId: group.id, name: group.name } },
  }));

const hitRow = (
  hit: SearchHit,
  bot: InboxBot | undefined,
  group: InboxGroup | undefined,
): SearchRow => ({
  id: searchHitListKey(hit),
  title: hit.title,
  snippet: searchHitRowPreview(hit),
  label: searchKindLabel(hit),
  kind: hit.kind,
  bot,
  group,
  spaceId: group?.spaceId ?? bot?.spaceId,
  destination: mobileSearchDestination(hit),
});

/** The second line of a row. */
export function searchRowPreview({ snippet, bot, group }: SearchRow): string {
  if (snippet !== undefined) return snippet;
  const lastMessage = previewSnippet((group ?? bot)?.preview ?? "", PREVIEW_WORDS);
  const members = group?.members.map(({ name }) => name).join(", ");
  return lastMessage || (members ?? t("No messages yet"));
}

export function searchKindLabel({ kind, groupId }: SearchHit): string {
  switch (kind) {
    case "conversation":
      return groupId ? t("Group") : t("Bot");
    case "message":
      return t("Message");
    case "file":
      return t("File");
    case "link":
      return t("Link");
    case "routine":
      return t("Routine");
    default:
      return "";
  }
}

export function mobileSearchDestination(hit: SearchHit): Href {
  const { botId = "", botName = "", routineId, groupId, groupName, title } = hit;
  if (routineId) return { pathname: "/routine", params: { botId, botName, routineId } };
  const message = hit.kind !== "conversation" && hit.messageId && { messageId: hit.messageId };
  return groupId
    ? { pathname: "/group-thread", params: { groupId, name: groupName || title, ...message } }
    : { pathname: "/thread", params: { botId, name: botName || title, ...message } };
}

/** Pictures inside a message are long texts, of which a snippet may hold a piece. */
export const searchHitPreview = (snippet: string): string =>
  plainTextFromMarkdown(
    withoutCutPicture(snippet).replace(/(?<![a-z\d_])data:[^)\s,]{0,200},[^\s)]*/gi, " "),
  );

/** Drops a picture whose data goes on to the end, without the bracket that would close it. */
function withoutCutPicture(snippet: string): string {
  const afterLast = snippet.lastIndexOf(")") + 1;
  const found = snippet.slice(afterLast).search(/\]\(\s*data:/i);
  if (found < 0) return snippet;
  const labelEnd = afterLast + found;
  const start = snippet.indexOf("![", snippet.lastIndexOf("]", labelEnd - 1) + 1);
  return start >= 0 && start < labelEnd ? `${snippet.slice(0, start)} ` : snippet;
}

export function searchHitRowPreview({ groupName, botName, snippet }: SearchHit): string {
  const text = searchHitPreview(snippet);
  return [groupName || botName, text].filter(Boolean).join(": ");
}
