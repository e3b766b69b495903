/** What a chat does when it comes into view, and what it takes back when it leaves. */
import { useFocusEffect, useNavigation } from "expo-router";
import { type RefObject, useCallback, useEffect } from "react";
import { cancelFocusPrompt, focusPromptThreadActive } from "@/client/chats/focusPrompt";
import {
  dismissThreadNotifications,
  type NotificationThreadTarget,
  setOpenNotificationThread,
} from "@/client/notifications/shownNotifications";
import { saveLastBotId } from "@/client/preferences/lastBot";
import { appState } from "@/platform/appState";

interface FocusOptions {
  botId: string | undefined;
  readOnly: boolean;
  notificationThreadId: string | undefined;
  markReadIfVisible: () => void;
  /** Reads a reply aloud that was finished while the user was away. */
  speakFinishedReplyRef: RefObject<(() => void) | null>;
}

export function useThreadFocus({
  botId,
  readOnly,
  notificationThreadId: threadId,
  markReadIfVisible,
  speakFinishedReplyRef,
}: FocusOptions) {
  const navigation = useNavigation<Navigation>();
  // The thread is often known only after the first answer, when the chat is long in view.
  useEffect(() => {
    if (!threadId || !isLookedAt(navigation)) return;
    noteOpenThread({ botId, threadId });
    dismissThreadNotifications({ threadId }).catch(() => {});
  }, [botId, threadId, navigation]);
  useEffect(() => (botId ? () => cancelFocusPrompt(botId) : undefined), [botId]);

  useFocusEffect(
    useCallback(() => {
      if (botId && !readOnly) {
        focusPromptThreadActive(botId);
        saveLastBotId(botId).catch(() => {});
      } else {
        cancelFocusPrompt();
      }
      markReadIfVisible();
      if (!readOnly) speakFinishedReplyRef.current?.();
    }, [botId, readOnly, markReadIfVisible, speakFinishedReplyRef]),
  );
  useOpenNotificationThread({ botId, threadId, navigation, markReadIfVisible });
}

interface Navigation {
  isFocused: () => boolean;
}

const isLookedAt = (navigation: Navigation) =>
  appState.current() === "active" && navigation.isFocused();

/** While a chat is noted as open, its notifications stay silent. */
const noteOpenThread = (target: NotificationThreadTarget | null) =>
  void setOpenNotificationThread(target).catch(() => {});

export function useOpenNotificationThread({
  botId,
  threadId,
  navigation,
  markReadIfVisible,
}: Pick<FocusOptions, "botId" | "markReadIfVisible"> & {
  threadId: string | undefined;
  navigation: Navigation;
}) {
  useFocusEffect(
    useCallback(() => {
      if (threadId && appState.current() === "active") noteOpenThread({ botId, threadId });
      return () => noteOpenThread(null);
    }, [botId, threadId]),
  );
  useEffect(
    () =>
      appState.subscribe((activity) => {
        if (activity !== "active") return noteOpenThread(null);
        if (!threadId || !navigation.isFocused()) return;
        noteOpenThread({ botId, threadId });
        markReadIfVisible();
      }),
    [botId, threadId, navigation, markReadIfVisible],
  );
}
