/** The number on the app's icon: how many chats have unread messages. */
import { notifications } from "@/platform/notifications";

let generation = 0;
let lastSent: number | undefined;

interface Unread {
  unread: boolean;
}

export const unreadChatCount = (
  spaces: readonly { bots: readonly Unread[]; groups: readonly Unread[] }[],
) =>
  spaces.flatMap(({ bots, groups }) => [...bots, ...groups]).filter((chat) => chat.unread).length;

/** An inbox that began to load before this number moved must not set the badge any more. */
export const appBadgeGeneration = () => generation;

export function forgetAppBadge() {
  generation += 1;
  lastSent = undefined;
}

export async function syncAppBadge(count: number): Promise<void> {
  if (count === lastSent) return;
  lastSent = count;
  const isSet = await notifications.setBadge(count).catch(() => false);
  if (!isSet && lastSent === count) lastSent = undefined;
}

export async function syncInboxAppBadge(count: number, ofGeneration: number): Promise<void> {
  if (ofGeneration === generation) await syncAppBadge(count);
}

export async function clearAppBadge(): Promise<void> {
  forgetAppBadge();
  await syncAppBadge(0);
}
