/** Turns the chats of all spaces into the one list that the inbox shows. */

import type { InboxBot, InboxGroup, InboxSpace } from "@/client/chats/inboxSnapshot";
import type { BotSection } from "@/contract/bots/groups";
import { t } from "@/i18n/translate";
import { isRunWaitingOnUser } from "@/shared/runs/runStatus";

export type InboxChat = { type: "bot"; bot: InboxBot } | { type: "group"; group: InboxGroup };

export interface SpaceHeading {
  type: "heading";
  key: string;
  title: string;
  space: InboxSpace;
}

export interface SectionHeading {
  type: "heading";
  /** Remembered on the device while the section is folded away. */
  key: string;
  title: string;
  space?: undefined;
  collapsed: boolean;
  count: number;
  /** Only where the user may change the section. */
  sectionId?: string;
}

export type InboxItem =
  { type: "pinned"; chats: readonly InboxChat[] } | SpaceHeading | SectionHeading | InboxChat;

const SECTION = "section:";

interface SidebarGroup {
  key: string;
  title?: string;
  chats: InboxChat[];
}

const recordOf = (chat: InboxChat) => (chat.type === "bot" ? chat.bot : chat.group);

/** Chats with news stand above old ones. Pinned chats keep their places. */
const newestFirst = (a: InboxChat, b: InboxChat) =>
  Date.parse(recordOf(b).updatedAt) - Date.parse(recordOf(a).updatedAt) || 0;

/** Pinned chats first, then the sections in their order, then what belongs to none. */
export function groupChats(
  chats: readonly InboxChat[],
  sections: readonly BotSection[],
): SidebarGroup[] {
  const ordered = [...sections]
    .sort((a, b) => a.position - b.position)
    .map(({ id, name }): SidebarGroup => ({ key: SECTION + id, title: name, chats: [] }));
  const byKey = new Map(ordered.map((group) => [group.key, group]));
  const pinned: SidebarGroup = { key: "pinned", title: t("Pinned"), chats: [] };
  const unassigned: SidebarGroup = { key: "unassigned", chats: [] };
  if (sections.length > 0) unassigned.title = t("Unassigned");
  for (const chat of chats) {
    const { pinned: isPinned, sectionId } = recordOf(chat);
    const group = isPinned ? pinned : byKey.get(SECTION + sectionId);
    (group ?? unassigned).chats.push(chat);
  }
  for (const { chats } of [...ordered, unassigned]) chats.sort(newestFirst);
  const whereFilled = (group: SidebarGroup) => (group.chats.length > 0 ? [group] : []);
  return [...whereFilled(pinned), ...ordered, ...whereFilled(unassigned)];
}

const known = new WeakMap<InboxBot | InboxGroup, InboxChat>();

/** Gives the same item for the same record: the list draws each row whose item is another one. */
function itemOf(record: InboxBot | InboxGroup, make: () => InboxChat): InboxChat {
  const item = known.get(record) ?? make();
  known.set(record, item);
  return item;
}

export const chatItems = ({ bots, groups }: Pick<InboxSpace, "bots" | "groups">): InboxChat[] => [
  ...bots.map((bot) => itemOf(bot, () => ({ type: "bot", bot }))),
  ...groups.map((group) => itemOf(group, () => ({ type: "group", group }))),
];

export function spaceInboxItems(
  spaces: readonly InboxSpace[],
  collapsedKeys: ReadonlySet<string> = new Set(),
  currentSpaceId?: string,
): InboxItem[] {
  return spaces.flatMap((space): InboxItem[] => {
    const chats = chatItems(space);
    // Who has one space only need not know that there are spaces.
    const isNamed = spaces.length > 1 || !space.isDefault || chats.length === 0;
    const heading: SpaceHeading = { type: "heading", key: space.id, title: space.name, space };
    const groups = groupChats(chats, space.botSections).flatMap((group) =>
      groupItems(group, space.id, collapsedKeys, space.id === currentSpaceId),
    );
    return isNamed ? [heading, ...groups] : groups;
  });
}

function groupItems(
  { key: groupKey, title, chats }: SidebarGroup,
  spaceId: string,
  collapsedKeys: ReadonlySet<string>,
  isCurrentSpace: boolean,
): InboxItem[] {
  if (!title) return chats;
  const key = `${spaceId}:${groupKey}`;
  const collapsed = collapsedKeys.has(key);
  const heading: SectionHeading = { type: "heading", key, title, collapsed, count: chats.length };
  if (isCurrentSpace && groupKey.startsWith(SECTION)) {
    heading.sectionId = groupKey.slice(SECTION.length);
  }
  return collapsed ? [heading] : [heading, ...chats];
}

export function inboxItemKey(item: InboxItem): string {
  switch (item.type) {
    case "pinned":
      return "pinned";
    case "heading":
      return `heading-${item.key}`;
    case "bot":
      return item.bot.id;
    case "group":
      return `group-${item.group.id}`;
  }
}

/** How many chats of an item have something new, and how many wait for the user. */
export interface InboxSignal {
  unread: number;
  attention: number;
}

export function inboxSignal(item: InboxItem): InboxSignal {
  switch (item.type) {
    case "pinned": {
      const signals = item.chats.map(inboxSignal);
      const sum = (part: keyof InboxSignal) =>
        signals.reduce((total, signal) => total + signal[part], 0);
      return { unread: sum("unread"), attention: sum("attention") };
    }
    case "heading":
      return { unread: 0, attention: 0 };
    case "bot":
      return {
        unread: Number(Boolean(item.bot.unread)),
        attention: Number(isRunWaitingOnUser(item.bot.status)),
      };
    case "group":
      return { unread: Number(Boolean(item.group.unread)), attention: 0 };
  }
}

/** A folded section holds chats too. */
export const inboxHasNoChats = (items: readonly InboxItem[]): boolean =>
  items.every((item) => item.type === "heading" && (item.space !== undefined || item.count === 0));

export const inboxNeedsCreateHint = (items: readonly InboxItem[]): boolean =>
  items.length > 0 && inboxHasNoChats(items);
