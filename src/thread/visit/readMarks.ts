/**
 * Marks the chat read while the user is looking at it, and remembers for the rest of the visit
 * where the unread messages began.
 */

import { useNavigation } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { markSavedChatRead } from "@/client/cache/savedChats";
import { alertFailure } from "@/client/errors/alertFailure";
import { dismissThreadNotifications } from "@/client/notifications/shownNotifications";
import { rpc } from "@/client/rpc/rpc";
import { threadTargetOf } from "@/client/thread/threadTarget";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { t } from "@/i18n/translate";
import type { ThreadIds } from "@/messages/types";
import { appState } from "@/platform/appState";
import { createChatQueues, type ReadBoundary, settleReadBoundary } from "@/shared/thread/readMarks";

interface ReadVisit {
  /** The number of the visit. Coming back to the chat begins the next one. */
  visit: number;
  focused: boolean;
}

export function useThreadRead({
  botId,
  groupId,
  focused,
  readOnly,
}: ThreadIds & { focused: boolean; readOnly: boolean }) {
  const threadKey = groupId ?? botId;
  const navigation = useNavigation();
  const activeThreadId = useRef<string | undefined>(undefined);
  const readVisit = useRef<ReadVisit>({ visit: 1, focused });
  /** The chat that this visit has marked read, or is marking. */
  const readVisibleTarget = useRef<string | null>(null);
  const unreadInVisit = useRef<number | null>(null);
  const [readBoundary, setReadBoundary] = useState<ReadBoundary>();
  const [markedUnread, setMarkedUnread] = useState<{ visit: number; messageId: string }>();
  const [enqueue] = useState(createChatQueues);

  /** A screen hears of its focus before it is drawn again: whoever comes first begins the visit. */
  const noteVisit = useCallback((isFocused: boolean): number => {
    const last = readVisit.current;
    const begins = isFocused && !last.focused;
    const visit = begins ? last.visit + 1 : last.visit;
    readVisit.current = { visit, focused: isFocused };
    if (begins) readVisibleTarget.current = null;
    return visit;
  }, []);
  noteVisit(focused);

  const markReadIfVisible = useCallback(() => {
    const target = threadTargetOf({ botId, groupId });
    const isLookedAt = () => appState.current() === "active" && navigation.isFocused();
    if (readOnly || !target || !threadKey || !isLookedAt()) return;
    const visit = noteVisit(true);
    if (unreadInVisit.current === visit || readVisibleTarget.current === threadKey) return;
    readVisibleTarget.current = threadKey;
    const threadId = activeThreadId.current;
    if (threadId) dismissThreadNotifications({ threadId }).catch(() => {});

    // By the time its turn comes, the user may have left or marked the chat unread.
    const isWanted = () =>
      readVisit.current.visit === visit && unreadInVisit.current !== visit && isLookedAt();
    const allowAgain = () => {
      if (readVisibleTarget.current === threadKey) readVisibleTarget.current = null;
    };
    enqueue(threadKey, async () => (isWanted() ? rpc("threads/markRead", target) : undefined)).then(
      (reply) => {
        if (!reply) return allowAgain();
        void markSavedChatRead(threadKey);
        const candidate = { visit, seq: reply.unreadAfterSeq ?? null };
        setReadBoundary((held) => settleReadBoundary(held, readVisit.current.visit, candidate));
      },
      allowAgain,
    );
  }, [botId, groupId, threadKey, readOnly, navigation, noteVisit, enqueue]);

  const markUnreadFrom = useCallback(
    async ({ id: messageId }: Pick<ThreadMessage, "id">) => {
      const target = threadTargetOf({ botId, groupId });
      if (!target || !threadKey) return;
      const { visit } = readVisit.current;
      unreadInVisit.current = visit;
      try {
        await enqueue(threadKey, () => rpc("threads/markUnread", { ...target, messageId }));
        if (readVisit.current.visit === visit) setMarkedUnread({ visit, messageId });
      } catch (error) {
        if (unreadInVisit.current === visit) unreadInVisit.current = null;
        alertFailure(t("Could not update chat"), error);
      }
    },
    [botId, groupId, threadKey, enqueue],
  );

  const { visit } = readVisit.current;
  return {
    threadKey,
    activeThreadId,
    readVisit,
    readVisibleTarget,
    readBoundary,
    setReadBoundary,
    markedUnreadMessageId: markedUnread?.visit === visit ? markedUnread.messageId : undefined,
    markUnreadFrom,
    markReadIfVisible,
  };
}
