/** The shared slots of an open chat: how they begin, and the questions that several flows ask. */
import type { HistorySlots } from "../types";
import { ThreadJumpAnchor } from "./jumpAnchor";

export const createHistorySlots = (): HistorySlots => ({
  snap: null,
  snapshotOrigin: null,
  pendingSave: null,
  expandedHistoryThread: null,
  historyEpoch: 0,
  jumpGeneration: 0,
  refreshGeneration: 0,
  pinnedAround: null,
  jumpScrollTarget: null,
  jumpAnchor: new ThreadJumpAnchor(),
  joinPinnedAfterLayout: null,
  newerLoadFailed: false,
  pinnedScrollMetrics: { offset: 0, viewport: 0, content: 0 },
  loadingOlderContent: false,
  loadingNewerContent: false,
});

/** More than the newest page is on screen. A refresh would take it away from the reader. */
export const isHistoryWidened = (slots: HistorySlots) =>
  slots.jumpScrollTarget !== null || slots.expandedHistoryThread !== null;

/** Lets go of the stretch that a jump opened. The newest messages show again. */
export function leavePinnedPage(slots: HistorySlots) {
  slots.pinnedAround = null;
  slots.jumpScrollTarget = null;
  slots.joinPinnedAfterLayout = null;
  slots.jumpAnchor.release();
}
