/** What the header of an open chat shows and does. The chat publishes it, and the frame draws it. */
import type { Href } from "expo-router";
import type { BotAvatarSet } from "@/contract/bots/avatar";
import { createListeners } from "@/shared/state/store";
import type { AvatarMember } from "../bots/BotAvatarStack";

export interface ChatTitleBot {
  id: string;
  color: string;
  avatarSet?: BotAvatarSet | undefined;
  notifyOnFinish?: boolean | undefined;
}

export interface ChatTitle {
  bot?: ChatTitleBot | undefined;
  status?: string | undefined;
  composing: boolean;
  name?: string | undefined;
  members?: readonly AvatarMember[] | undefined;
  /** Where a tap on the title leads. */
  opens: Href | null;
  openBotActions: () => void;
  /** Only an archived chat has a button that restores it. */
  restore: () => void;
  isRestoring: boolean;
}

const titles = new Map<string, ChatTitle>();
const listeners = createListeners();

export const subscribeChatTitles = listeners.add;
export const chatTitleOf = (routeKey: string) => titles.get(routeKey);

/** Gives the function that takes it back, unless a newer title has taken its place. */
export function publishChatTitle(routeKey: string, title: ChatTitle): () => void {
  titles.set(routeKey, title);
  listeners.tell();
  return () => {
    if (titles.get(routeKey) !== title) return;
    titles.delete(routeKey);
    listeners.tell();
  };
}

interface ChatRouteInfo {
  groupId?: string | undefined;
  botId?: string | undefined;
  name?: string | undefined;
  readOnly?: boolean | undefined;
}

export function chatTitleRoute({ groupId, botId, name = "", readOnly }: ChatRouteInfo) {
  if (readOnly) return null;
  if (groupId) return { pathname: "/group-settings" as const, params: { groupId } };
  return botId ? { pathname: "/bot-profile" as const, params: { botId, name } } : null;
}

export function chatSettingsRoute({ groupId, botId, readOnly }: ChatRouteInfo) {
  if (readOnly) return null;
  if (groupId) return { pathname: "/group-settings" as const, params: { groupId } };
  return botId ? { pathname: "/bot-settings" as const, params: { botId } } : null;
}
