/** From what was loaded to what is listed: the user's latest deeds applied, the pinned chats on top. */

import type { InboxSpace } from "@/client/chats/inboxSnapshot";
import { t } from "@/i18n/translate";
import type { ChatMarks } from "../inbox/chatActions";
import { chatItems, type InboxItem, spaceInboxItems } from "../inbox/inboxItems";
import { applyUnreadOverrides, withoutArchiving } from "../inbox/readState";
import type { InboxState } from "./Inbox";

type Loaded = Pick<InboxState, "bots" | "groups" | "botSections" | "spaces" | "account">;

/** All spaces, the current one with its own, fuller lists. */
export function inboxSpaces(
  loaded: Loaded,
  { unreadOverrides, archiving }: ChatMarks,
): InboxSpace[] {
  const { account, spaces, botSections } = loaded;
  const bots = withoutArchiving(
    "bot",
    applyUnreadOverrides("bot", loaded.bots, unreadOverrides),
    archiving,
  );
  const groups = withoutArchiving(
    "group",
    applyUnreadOverrides("group", loaded.groups, unreadOverrides),
    archiving,
  );
  const current = { bots, groups, botSections };
  if (spaces.length === 0) {
    if (!account) return [];
    const { spaceId: id } = account;
    return [{ id, name: t("Personal"), isDefault: true, hasContent: true, ...current }];
  }
  return spaces.map((space) => {
    // The server names everybody's first space in English.
    const name = space.isDefault && space.name === "Personal" ? t("Personal") : space.name;
    if (space.id === account?.spaceId) return { ...space, name, ...current };
    return {
      ...space,
      name,
      bots: withoutArchiving("bot", space.bots, archiving),
      groups: withoutArchiving("group", space.groups, archiving),
    };
  });
}

export function homeItems(
  spaces: readonly InboxSpace[],
  collapsedKeys: ReadonlySet<string>,
  currentSpaceId: string | undefined,
): InboxItem[] {
  const currentFirst = [
    ...spaces.filter(({ id }) => id === currentSpaceId),
    ...spaces.filter(({ id }) => id !== currentSpaceId),
  ];
  const isPinned = ({ pinned }: { pinned: boolean }) => pinned;
  const isListed = ({ pinned }: { pinned: boolean }) => !pinned;
  const chats = chatItems({
    bots: currentFirst.flatMap(({ bots }) => bots.filter(isPinned)),
    groups: currentFirst.flatMap(({ groups }) => groups.filter(isPinned)),
  });
  const listed = spaces.map((space) => ({
    ...space,
    bots: space.bots.filter(isListed),
    groups: space.groups.filter(isListed),
  }));
  const items = spaceInboxItems(listed, collapsedKeys, currentSpaceId);
  return chats.length > 0 ? [{ type: "pinned", chats }, ...items] : items;
}

/** What another app shares can only go to a bot. */
export const shareItems = (
  spaces: readonly InboxSpace[],
  collapsedKeys: ReadonlySet<string>,
): InboxItem[] =>
  spaceInboxItems(
    spaces.filter(({ bots }) => bots.length > 0).map((space) => ({ ...space, groups: [] })),
    collapsedKeys,
  );
