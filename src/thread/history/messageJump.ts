/** Opens the chat at one message, however far back, and returns to the newest ones. */
import { isIntegrationsScopeCurrent } from "@/client/cache/integrationsScope";
import { liveSavedChatsScope } from "@/client/cache/savedChats";
import { rpc } from "@/client/rpc/rpc";
import { threadTargetOf } from "@/client/thread/threadTarget";
import type { ThreadMessagePage, ThreadSnapshot } from "@/contract/thread/snapshots";
import type { ThreadIds } from "@/messages/types";
import { leaveThreadWindow, openThreadWindow } from "@/shared/thread/historyWindow";
import { peerExchangeLines } from "@/shared/thread/peerLines";
import { foldPeerReplies, jumpTargetId } from "@/shared/thread/peerReplies";
import type { PinnedWindow, ThreadHistory, ThreadListScroll } from "../types";
import { leavePinnedPage } from "./historySlots";
import { withLiveMessages } from "./refreshThread";

export type ExpandPeerMarkers = (
  change: (expanded: ReadonlySet<string>) => ReadonlySet<string>,
) => void;

export interface OpenChat {
  history: Pick<ThreadHistory, "slots" | "commitSnap" | "setShowingSaved">;
  scroll: Pick<ThreadListScroll, "behavior" | "setState">;
  setExpandedPeerMarkers: ExpandPeerMarkers;
}

export async function applyThreadMessageJump(
  chat: OpenChat,
  { messageId, ...ids }: ThreadIds & { messageId: string },
): Promise<void> {
  const target = threadTargetOf(ids);
  if (!target) return;
  const { slots } = chat.history;
  const epoch = slots.historyEpoch;
  slots.jumpGeneration += 1;
  const generation = slots.jumpGeneration;
  const scope = await liveSavedChatsScope();
  if (!scope || !isIntegrationsScopeCurrent(scope)) return;

  const [thread, page] = await Promise.all([
    rpc("threads/get", target),
    rpc("threads/messages", { ...target, around: { messageId } }),
  ]);
  const isWanted = slots.historyEpoch === epoch && slots.jumpGeneration === generation;
  if (!isWanted || !isIntegrationsScopeCurrent(scope)) return;

  slots.snapshotOrigin = scope;
  const targetId = shownTargetId(page, messageId);
  const pinned = { jump: generation, messageId: targetId };
  showAround(chat, withLiveMessages(slots.snap, thread), page, pinned);
}

/** A message that was merged into another one, or lies on a line of several, shows there. */
function shownTargetId({ messages }: ThreadMessagePage, messageId: string): string {
  const fold = foldPeerReplies(messages, { includePeerReceipts: true });
  const id = jumpTargetId(fold, messageId);
  return peerExchangeLines(fold).lineOf.get(id) ?? id;
}

/** Shows the newest messages instead where the page does not hold the message. */
function showAround(
  { history, scroll, setExpandedPeerMarkers }: OpenChat,
  thread: ThreadSnapshot,
  page: ThreadMessagePage,
  pinned: Omit<PinnedWindow, "newerCursor">,
) {
  const { slots } = history;
  const { messageId: targetId } = pinned;
  leavePinnedPage(slots);
  slots.expandedHistoryThread = null;
  slots.newerLoadFailed = false;
  slots.pinnedScrollMetrics = { offset: 0, viewport: 0, content: 0 };

  let shown = thread;
  if (page.messages.some(({ id }) => id === targetId)) {
    const { snapshot, newerCursor } = openThreadWindow(thread, page);
    slots.expandedHistoryThread = page.threadId;
    slots.pinnedAround = { ...pinned, newerCursor };
    slots.jumpAnchor.begin(targetId);
    slots.jumpScrollTarget = targetId;
    shown = snapshot;
    const { markerOf } = foldPeerReplies(shown.messages, { includePeerReceipts: true });
    const marker = markerOf.get(targetId);
    if (marker) setExpandedPeerMarkers((expanded) => withMarker(expanded, marker));
  }
  scroll.setState(scroll.behavior.state);
  history.commitSnap(shown);
  history.setShowingSaved(false);
}

const withMarker = (expanded: ReadonlySet<string>, marker: string) =>
  expanded.has(marker) ? expanded : new Set([...expanded, marker]);

export function showLatestThread({ history, scroll }: Pick<OpenChat, "history" | "scroll">) {
  const { slots } = history;
  const left = slots.pinnedAround;
  leavePinnedPage(slots);
  slots.expandedHistoryThread = null;
  scroll.behavior.jumpToLatest();
  scroll.setState(scroll.behavior.state);
  const { snap } = slots;
  history.commitSnap(snap && left ? leaveThreadWindow(snap, left.newerCursor) : snap);
}

/** The end of a run is not on screen while messages between are still missing. */
export const liveEndRunError = <E>(
  runError: E | null | undefined,
  pinnedNewerCursor: number | null,
) => (pinnedNewerCursor === null ? (runError ?? null) : null);
