/** The open chat's copy on this device: shown before the server answers, and kept current. */
import { useEffect } from "react";
import {
  readSavedThread,
  savedChatsScope,
  savedChatTarget,
  writeSavedThread,
} from "@/client/cache/savedChats";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import type { ThreadIds } from "@/messages/types";
import type { HistorySlots, ThreadHistory } from "../types";
import { isHistoryWidened } from "./historySlots";

const SAVE_AFTER_MS = 600;

interface SavedChat extends ThreadIds {
  /** The message at which the chat opens. The saved copy rarely holds it. */
  messageId?: string | undefined;
  history: Pick<ThreadHistory, "slots" | "commitSnap" | "setShowingSaved">;
}

export async function showSavedCopy(chat: SavedChat, isWanted: () => boolean): Promise<void> {
  const { slots, commitSnap, setShowingSaved } = chat.history;
  const scope = await savedChatsScope();
  if (!scope || !isWanted() || chat.messageId || slots.snap) return;
  const saved = readSavedThread(scope, savedChatTarget(chat));
  if (!saved) return;
  slots.snapshotOrigin = scope;
  // A saved copy has no cursor: whatever the server sends is newer.
  commitSnap(saved as ThreadSnapshot);
  setShowingSaved(true);
}

function runPendingSave(slots: HistorySlots) {
  const save = slots.pendingSave;
  slots.pendingSave = null;
  save?.();
}

/** Keeps the copy current a moment after each change, and at once when the chat is left. */
export function useSavedCopy({ snap, showingSaved, slots }: ThreadHistory) {
  useEffect(() => () => runPendingSave(slots), [slots]);
  useEffect(() => {
    const { snapshotOrigin } = slots;
    const isWhole = !isHistoryWidened(slots) && !slots.pinnedAround;
    if (!snap || showingSaved || !snapshotOrigin || !isWhole) return;
    slots.pendingSave = () => writeSavedThread(snapshotOrigin, savedChatTarget(snap), snap);
    const timer = setTimeout(() => runPendingSave(slots), SAVE_AFTER_MS);
    return () => clearTimeout(timer);
  }, [snap, showingSaved, slots]);
}
