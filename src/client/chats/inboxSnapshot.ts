/**
 * The chats of all spaces as the inbox last saw them. Other screens read names and faces here, and
 * put in what they have just made, so that it shows before the server lists it.
 */
import { useEffect, useSyncExternalStore } from "react";
import type { Bot } from "@/contract/bots/bots";
import type { BotSection, Group } from "@/contract/bots/groups";
import type { Space, SpaceGroup } from "@/contract/bots/spaces";
import { createListeners } from "@/shared/state/store";
import type { SavedInbox } from "../cache/savedChats";
import { rpc } from "../rpc/rpc";
import { rememberSession } from "../server/place";
import { subscribeSessionGeneration } from "../session/sessionGeneration";

/** What is known of every bot, also of one in another space and of one that the device kept. */
export type InboxBot = Omit<SavedInbox["bots"][number], "threadId"> & { threadId?: string };
export type InboxGroup = SpaceGroup;
export type InboxSpace = Omit<
  Space,
  "bots" | "groups" | "botSections" | "externalConversations"
> & {
  bots: readonly InboxBot[];
  groups: readonly InboxGroup[];
  botSections: readonly BotSection[];
};

export type ChatAddition = { kind: "bot"; chat: Bot } | { kind: "group"; chat: Group };

const NOTHING: readonly InboxSpace[] = [];

let snapshot: readonly InboxSpace[] = NOTHING;
/** Nothing of one session or server ever shows in another. */
let isOurs = () => false;
/** Added here, and not yet listed by the server. */
let pending: ChatAddition[] = [];
const listeners = createListeners();
const removed = createListeners<[chatId: string]>();

/** Hears of chats that were archived or deleted, on whichever screen. */
export const onChatRemoved = removed.add;

/** To be taken before the first request of whatever makes a chat. */
export const searchInboxSession = rememberSession;

export const getSearchInbox = () => (isOurs() ? snapshot : NOTHING);

export function subscribeSearchInbox(listener: () => void): () => void {
  const stops = [listeners.add(listener), subscribeSessionGeneration(listener)];
  return () => {
    for (const stop of stops) stop();
  };
}

function show(next: readonly InboxSpace[]) {
  snapshot = next;
  listeners.tell();
}

/** Puts a chat at the end of its space, or of the default one when its own isn't known yet. */
function place(spaces: readonly InboxSpace[], addition: ChatAddition): readonly InboxSpace[] {
  const { id, spaceId } = addition.chat;
  const target =
    spaces.find((space) => space.id === spaceId) ??
    spaces.find(({ isDefault }) => isDefault) ??
    spaces[0];
  const others = <Chat extends { id: string }>(chats: readonly Chat[]) =>
    chats.filter((chat) => chat.id !== id);
  return spaces.map((space) => {
    if (space !== target) return space;
    return addition.kind === "bot"
      ? { ...space, bots: [...others(space.bots), addition.chat] }
      : { ...space, groups: [...others(space.groups), addition.chat] };
  });
}

/** A chat made between two loads survives an answer that was built before it existed. */
export function setSearchInbox(spaces: readonly InboxSpace[]) {
  const isSameSession = isOurs();
  isOurs = rememberSession();
  const listed = new Set(
    spaces.flatMap(({ bots, groups }) => [...bots, ...groups].map(({ id }) => id)),
  );
  const known = new Set(spaces.map(({ id }) => id));
  pending =
    isSameSession && spaces.length > 0
      ? pending.filter(
          ({ chat }) => !listed.has(chat.id) && (!chat.spaceId || known.has(chat.spaceId)),
        )
      : [];
  show(pending.reduce(place, spaces));
}

export function addToSearchInbox(addition: ChatAddition, isSameSession = () => true) {
  const spaces = getSearchInbox();
  if (!isSameSession() || spaces.length === 0) return;
  pending = [...pending.filter(({ chat }) => chat.id !== addition.chat.id), addition];
  show(place(spaces, addition));
}

export function removeFromSearchInbox(chatId: string | undefined) {
  if (!chatId) return;
  removed.tell(chatId);
  pending = pending.filter(({ chat }) => chat.id !== chatId);
  const spaces = getSearchInbox();
  const isIt = ({ id }: { id: string }) => id === chatId;
  if (!spaces.some(({ bots, groups }) => bots.some(isIt) || groups.some(isIt))) return;
  show(
    spaces.map((space) => ({
      ...space,
      bots: space.bots.filter((bot) => !isIt(bot)),
      groups: space.groups.filter((group) => !isIt(group)),
    })),
  );
}

const useSearchInbox = () => useSyncExternalStore(subscribeSearchInbox, getSearchInbox);

/** Where a link has opened the screen before any inbox, the chats are asked for. */
export function useKnownChats(): readonly InboxSpace[] {
  useEffect(() => {
    if (getSearchInbox().length > 0) return;
    const isSameSession = rememberSession();
    rpc("spaces/list").then(
      ({ spaces }) => {
        if (isSameSession() && getSearchInbox().length === 0) setSearchInbox(spaces);
      },
      () => {},
    );
  }, []);
  return useSearchInbox();
}

export function useInboxBot(botId: string | undefined): InboxBot | undefined {
  const spaces = useSearchInbox();
  return botId ? spaces.flatMap(({ bots }) => bots).find(({ id }) => id === botId) : undefined;
}

export function useInboxGroup(groupId: string | undefined): InboxGroup | undefined {
  const spaces = useSearchInbox();
  return groupId
    ? spaces.flatMap(({ groups }) => groups).find(({ id }) => id === groupId)
    : undefined;
}
