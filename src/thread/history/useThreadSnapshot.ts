/**
 * The one copy of the open chat. Everything that learns something of the chat commits it here, and
 * the screen draws what is left when streaming text is switched off.
 */
import { useCallback, useEffect, useMemo, useState } from "react";
import {
  getCachedResponseStreamingEnabled,
  subscribeResponseStreaming,
} from "@/client/preferences/appPreferences";
import type { Group, GroupMember } from "@/contract/bots/groups";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { liveMessageComposing } from "@/shared/live/liveBlocks";
import { isStreamingMessageId, withLiveStreamingProgress } from "@/shared/live/liveMessages";
import { retainEqual } from "@/shared/state/retainEqual";
import type { ThreadHistory } from "../types";
import { createHistorySlots, leavePinnedPage } from "./historySlots";

export function useThreadSnapshot(): ThreadHistory {
  const [slots] = useState(createHistorySlots);
  const [snap, setSnap] = useState<ThreadSnapshot | null>(null);
  const [composingBots, setComposingBots] = useState("");
  const [showingSaved, setShowingSaved] = useState(false);

  const commitSnap = useCallback(
    (snapshot: ThreadSnapshot | null) => {
      slots.snap = retainEqual(slots.snap, snapshot);
      const streaming = getCachedResponseStreamingEnabled();
      const visible = withLiveStreamingProgress(slots.snap ?? undefined, streaming) ?? null;
      setSnap((shown) => reconcileVisibleThreadSnapshot(shown, visible));
      // Read when the screen is drawn: it looks at the whole text, of which many words come at once.
      setComposingBots(() => composingBotIds(slots.snap));
    },
    [slots],
  );
  useEffect(() => {
    const showAgain = () => commitSnap(slots.snap);
    showAgain();
    return subscribeResponseStreaming(showAgain);
  }, [commitSnap, slots]);

  const clear = useCallback(() => {
    slots.expandedHistoryThread = null;
    leavePinnedPage(slots);
    slots.historyEpoch += 1;
    commitSnap(slots.snap && { ...slots.snap, messages: [], olderCursor: null, run: null });
  }, [commitSnap, slots]);

  return useMemo(
    () => ({ snap, composingBots, showingSaved, setShowingSaved, commitSnap, clear, slots }),
    [snap, composingBots, showingSaved, commitSnap, clear, slots],
  );
}

/** A live event often moves only the cursor. Nothing is drawn again for that. */
export function reconcileVisibleThreadSnapshot(
  previous: ThreadSnapshot | null,
  next: ThreadSnapshot | null,
): ThreadSnapshot | null {
  if (!previous || !next) return next;
  const shown = withoutCursor(previous);
  const retained = retainEqual(shown, withoutCursor(next));
  return retained === shown ? previous : { ...next, ...retained };
}

const withoutCursor = ({ cursor, ...shown }: ThreadSnapshot) => shown;

/** Taken from the chat as it is, so that a bot also counts while its text is not shown. */
function composingBotIds(snapshot: ThreadSnapshot | null): string {
  const composing = snapshot?.messages.filter(
    ({ id, blocks }) => isStreamingMessageId(id) && liveMessageComposing(blocks),
  );
  return (composing ?? [])
    .map(({ botId }) => botId ?? snapshot?.botId ?? "")
    .sort()
    .join(",");
}

export function threadGroupMembers(
  groupId: string | undefined,
  snapshot: ThreadSnapshot | null,
  groups: readonly Pick<Group, "id" | "members">[],
): GroupMember[] | undefined {
  if (!groupId) return undefined;
  return snapshot?.members ?? groups.find(({ id }) => id === groupId)?.members;
}
