/**
 * The one copy of the open chat. Everything that learns something of the chat commits it here, and
 * the screen draws what is left when streaming text is switched off.
 */
import { useCallback, useEffect, useMemo, useRef, useState } from "react";
import {
  getCachedResponseStreamingEnabled,
  subscribeResponseStreaming,
} from "@/client/preferences/appPreferences";
import type { Group, GroupMember } from "@/contract/bots/groups";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { liveMessageComposing } from "@/shared/live/liveBlocks";
import { isStreamingMessageId, withLiveStreamingProgress } from "@/shared/live/liveMessages";
import { retainEqual } from "@/shared/state/retainEqual";
import { createStore } from "@/shared/state/store";
import type { ThreadHistory } from "../types";
import { type GrowingMessages, growingMessages, onlyGrows } from "./growth";
import { createHistorySlots, leavePinnedPage } from "./historySlots";

/**
 * A phone takes longer to draw a word than a bot to write it. Words that come close together are
 * drawn together, which leaves time for what the user does meanwhile.
 */
const WORDS_TOGETHER_MS = 80;

export function useThreadSnapshot(): ThreadHistory {
  const [slots] = useState(createHistorySlots);
  const [growing] = useState(() => createStore<GrowingMessages>([]));
  const shown = useRef<ThreadSnapshot | null>(null);
  const [snap, setSnap] = useState<ThreadSnapshot | null>(null);
  const [composingBots, setComposingBots] = useState("");
  const [showingSaved, setShowingSaved] = useState(false);

  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(waiting.current), []);
  const show = useCallback(() => {
    clearTimeout(waiting.current);
    waiting.current = undefined;
    const streaming = getCachedResponseStreamingEnabled();
    const visible = withLiveStreamingProgress(slots.snap ?? undefined, streaming) ?? null;
    const next = reconcileVisibleThreadSnapshot(shown.current, visible);
    growing.set(growingMessages(next));
    setComposingBots(composingBotIds(slots.snap));
    if (onlyGrows(shown.current, next)) return;
    shown.current = next;
    setSnap(next);
  }, [slots, growing]);
  const commitSnap = useCallback(
    (snapshot: ThreadSnapshot | null, isGrowth = false) => {
      // A word that is added leaves all else as it was.
      slots.snap = isGrowth ? snapshot : retainEqual(slots.snap, snapshot);
      if (isGrowth) waiting.current ??= setTimeout(show, WORDS_TOGETHER_MS);
      else show();
    },
    [slots, show],
  );
  useEffect(() => {
    show();
    return subscribeResponseStreaming(show);
  }, [show]);

  const clear = useCallback(() => {
    slots.expandedHistoryThread = null;
    leavePinnedPage(slots);
    slots.historyEpoch += 1;
    commitSnap(slots.snap && { ...slots.snap, messages: [], olderCursor: null, run: null });
  }, [commitSnap, slots]);

  return useMemo(
    () => ({
      snap,
      growing,
      composingBots,
      showingSaved,
      setShowingSaved,
      commitSnap,
      clear,
      slots,
    }),
    [snap, growing, composingBots, showingSaved, commitSnap, clear, slots],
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
