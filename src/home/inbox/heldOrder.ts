/**
 * News brings a chat to the top. Whoever has scrolled down would see all rows move for it, so there
 * the chats keep their places until the user is back at the top.
 */
import { type InboxItem, inboxItemKey } from "./inboxItems";

const isChat = ({ type }: InboxItem) => type === "bot" || type === "group";

/** The new items in the order of the shown ones, if it is only the chats that have changed places. */
export function inHeldOrder(
  shown: readonly InboxItem[],
  items: readonly InboxItem[],
): readonly InboxItem[] {
  const byKey = new Map(items.map((item) => [inboxItemKey(item), item]));
  const held = shown.flatMap((item) => byKey.get(inboxItemKey(item)) ?? []);
  const isWhole = held.length === items.length && shown.length === items.length;
  return isWhole && items.every((item, at) => isChat(item) || item === held[at]) ? held : items;
}
