/** What the user has just done to a chat, shown before the server has heard of it. */

export type ChatKind = "bot" | "group";

interface RowAction {
  /** An English text, to be translated where it is shown. */
  label: string;
}

export const INBOX_ROW_ACTIONS = {
  read: { label: "Mark as Read" },
  unread: { label: "Mark as Unread" },
  archive: { label: "Archive" },
  pin: { label: "Pin" },
  unpin: { label: "Unpin" },
} satisfies Record<string, RowAction>;

export type InboxRowAction = keyof typeof INBOX_ROW_ACTIONS;

export const inboxRowActionList = (chat: {
  unread: boolean;
  pinned: boolean;
}): InboxRowAction[] => [chat.unread ? "read" : "unread", "archive", chat.pinned ? "unpin" : "pin"];

export const chatTarget = (kind: ChatKind, id: string) =>
  kind === "bot" ? { botId: id } : { groupId: id };

/** Bots and groups may share an id. */
export const chatKey = (kind: ChatKind, id: string) => `${kind}:${id}`;

export function applyUnreadOverrides<Chat extends { id: string; unread: boolean }>(
  kind: ChatKind,
  chats: readonly Chat[],
  overrides: ReadonlyMap<string, boolean>,
): readonly Chat[] {
  if (overrides.size === 0) return chats;
  return chats.map((chat) => {
    const unread = overrides.get(chatKey(kind, chat.id)) ?? chat.unread;
    return unread === chat.unread ? chat : { ...chat, unread };
  });
}

export function withoutArchiving<Chat extends { id: string }>(
  kind: ChatKind,
  chats: readonly Chat[],
  archiving: ReadonlySet<string>,
): readonly Chat[] {
  if (archiving.size === 0) return chats;
  return chats.filter(({ id }) => !archiving.has(chatKey(kind, id)));
}

/**
 * Sends values one at a time for each key. Of those that come while one is on its way, only the
 * last is sent, and only if it is another one. `settle` runs when all is done or one has failed.
 */
export function createLatestQueue<Value>() {
  const latest = new Map<string, Value>();
  return async (
    key: string,
    value: Value,
    run: (value: Value) => Promise<void>,
    settle: () => void,
  ): Promise<void> => {
    const isUnderWay = latest.has(key);
    latest.set(key, value);
    if (isUnderWay) return;
    try {
      let sent: Value;
      do {
        sent = latest.get(key) as Value;
        await run(sent);
      } while (!Object.is(latest.get(key), sent));
    } finally {
      latest.delete(key);
      settle();
    }
  };
}
