/** Keeps the open chat in step with the server, and opens it at the message that was asked for. */
import { useCallback, useEffect, useEffectEvent, useMemo } from "react";
import { errorText } from "@/client/errors/errorText";
import { threadTargetOf } from "@/client/thread/threadTarget";
import { t } from "@/i18n/translate";
import type { ThreadIds } from "@/messages/types";
import type { ThreadHistory, ThreadListScroll } from "../types";
import { leavePinnedPage } from "./historySlots";
import { type LiveChat, useThreadLiveSubscription } from "./liveSubscription";
import {
  applyThreadMessageJump,
  type ExpandPeerMarkers,
  type OpenChat,
  showLatestThread,
} from "./messageJump";
import { useRefreshPoll } from "./refreshPoll";
import { refreshThread } from "./refreshThread";
import { useSavedCopy } from "./savedCopy";

interface ThreadSyncOptions extends Omit<LiveChat, "history" | "refresh"> {
  history: ThreadHistory;
  scroll: ThreadListScroll;
  foreground: boolean;
  sessionEpoch: number;
  setExpandedPeerMarkers: ExpandPeerMarkers;
  onRefreshed: () => void;
}

export function useThreadSync(options: ThreadSyncOptions) {
  const { history, botId, groupId, onRefreshed } = options;
  const { slots, commitSnap, setShowingSaved } = history;
  const { behavior } = options.scroll;

  const refresh = useCallback(async () => {
    const shared = { slots, commitSnap, setShowingSaved };
    const chat = { botId, groupId, behavior, history: shared };
    const shown = await refreshThread(chat);
    if (shown) onRefreshed();
    return shown;
  }, [slots, commitSnap, setShowingSaved, behavior, botId, groupId, onRefreshed]);

  const live = useThreadLiveSubscription({ ...options, refresh });
  useSavedCopy(history);
  useRefreshPoll({ ...options, status: history.snap?.run?.status, live, slots, refresh });
  const { applyMessageJump, showLatest } = useMessageJump(options, refresh);
  return { refresh, applyMessageJump, showLatest };
}

function useMessageJump(options: ThreadSyncOptions, refresh: () => Promise<unknown>) {
  const { botId, groupId, messageId, sessionEpoch, setError, setExpandedPeerMarkers } = options;
  const { slots, commitSnap, setShowingSaved } = options.history;
  const { behavior, setState } = options.scroll;
  const chat = useMemo<OpenChat>(
    () => ({
      history: { slots, commitSnap, setShowingSaved },
      scroll: { behavior, setState },
      setExpandedPeerMarkers,
    }),
    [slots, commitSnap, setShowingSaved, behavior, setState, setExpandedPeerMarkers],
  );
  const applyMessageJump = useCallback(
    (request: ThreadIds & { messageId: string }) => applyThreadMessageJump(chat, request),
    [chat],
  );
  const showLatest = useCallback(() => showLatestThread(chat), [chat]);

  const openAtMessage = useEffectEvent(() => {
    if (!threadTargetOf({ botId, groupId })) return;
    if (messageId) {
      slots.jumpAnchor.begin(messageId);
      applyMessageJump({ botId, groupId, messageId }).catch(async (error) => {
        // Otherwise nothing at all would show. The error comes last, as a refresh clears it.
        if (!slots.snap) await refresh().catch(() => {});
        setError(errorText(error, t("Could not open message")));
      });
      return;
    }
    const wasPinned = slots.pinnedAround !== null || slots.jumpAnchor.holds;
    leavePinnedPage(slots);
    if (!wasPinned) return;
    slots.expandedHistoryThread = null;
    commitSnap(slots.snap);
  });
  useEffect(() => openAtMessage(), [messageId, sessionEpoch]);
  return { applyMessageJump, showLatest };
}
