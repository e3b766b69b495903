/** Keeps the open chat in step with the server, and opens it at the message that was asked for. */
import { type RefObject, useCallback, useEffect, useEffectEvent, useMemo } from "react";
import { errorText } from "@/client/errors/errorText";
import { t } from "@/i18n/translate";
import type { ThreadIds } from "@/messages/types";
import type { ThreadHistory, ThreadListScroll } from "../types";
import { leavePinnedPage, threadTargetOf } from "./historySlots";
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
  activeBotId: RefObject<string | undefined>;
  activeGroupId: RefObject<string | undefined>;
  setExpandedPeerMarkers: ExpandPeerMarkers;
  /** Hears which chat has been fetched again. */
  onRefreshed: (threadKey: string | undefined) => void;
}

export function useThreadSync(options: ThreadSyncOptions) {
  const { history, botId, groupId, activeBotId, activeGroupId, onRefreshed } = options;
  const { slots, commitSnap, setShowingSaved } = history;

  const isCurrentTarget = useCallback(
    (bot: string | undefined, group: string | undefined) =>
      activeBotId.current === bot && activeGroupId.current === group,
    [activeBotId, activeGroupId],
  );
  const refresh = useCallback(async () => {
    const shared = { slots, commitSnap, setShowingSaved };
    const chat = { botId, groupId, activeBotId, activeGroupId, history: shared };
    const shown = await refreshThread(chat);
    if (shown && isCurrentTarget(botId, groupId)) onRefreshed(groupId ?? botId);
    return shown;
  }, [
    slots,
    commitSnap,
    setShowingSaved,
    botId,
    groupId,
    activeBotId,
    activeGroupId,
    isCurrentTarget,
    onRefreshed,
  ]);

  const live = useThreadLiveSubscription({ ...options, refresh });
  useSavedCopy(options);
  useRefreshPoll({ ...options, status: history.snap?.run?.status, live, slots, refresh });
  const { applyMessageJump, showLatest } = useMessageJump(options, refresh);
  return { isCurrentTarget, refresh, applyMessageJump, showLatest };
}

function useMessageJump(options: ThreadSyncOptions, refresh: () => Promise<unknown>) {
  const { botId, groupId, messageId, sessionEpoch, setError } = options;
  const { activeBotId, activeGroupId, setExpandedPeerMarkers } = options;
  const { slots, commitSnap, setShowingSaved } = options.history;
  const { behavior, setState } = options.scroll;
  const chat = useMemo<OpenChat>(
    () => ({
      history: { slots, commitSnap, setShowingSaved },
      scroll: { behavior, setState },
      activeBotId,
      activeGroupId,
      setExpandedPeerMarkers,
    }),
    [
      slots,
      commitSnap,
      setShowingSaved,
      behavior,
      setState,
      activeBotId,
      activeGroupId,
      setExpandedPeerMarkers,
    ],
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
      applyMessageJump({ botId, groupId, messageId }).catch((error) => {
        setError(errorText(error, t("Could not open message")));
        // Otherwise nothing at all would show.
        if (!slots.snap) refresh().catch(() => {});
      });
      return;
    }
    const wasPinned = slots.pinnedAround !== null || slots.jumpAnchor.holds;
    leavePinnedPage(slots);
    if (!wasPinned) return;
    slots.expandedHistoryThread = null;
    commitSnap(slots.snap);
  });
  useEffect(() => openAtMessage(), [botId, groupId, messageId, sessionEpoch]);
  return { applyMessageJump, showLatest };
}
