/** Fetches the open chat again, and shows the answer only where it is newer and still wanted. */
import { isIntegrationsScopeCurrent } from "@/client/cache/integrationsScope";
import { liveSavedChatsScope, savedChatTarget, writeSavedThread } from "@/client/cache/savedChats";
import { rpc } from "@/client/rpc/rpc";
import { rememberPlace } from "@/client/server/place";
import { mergeMobileSnapshot, mobileThreadRefreshResult } from "@/client/thread/threadRefresh";
import { threadTargetOf } from "@/client/thread/threadTarget";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import type { ThreadIds } from "@/messages/types";
import { isDurableMessage, subagentMessageId } from "@/shared/live/liveMessages";
import { isRunWorking } from "@/shared/runs/runStatus";
import { seqBounds } from "@/shared/thread/historyMerge";
import type { ThreadScrollBehavior } from "../list/scrollBehavior";
import type { ThreadHistory } from "../types";

interface RefreshedChat extends ThreadIds {
  behavior: ThreadScrollBehavior;
  history: Pick<ThreadHistory, "slots" | "commitSnap" | "setShowingSaved">;
}

/** Gives the chat that is on screen afterwards, or null where the answer came too late. */
export async function refreshThread(chat: RefreshedChat): Promise<ThreadSnapshot | null> {
  const target = threadTargetOf(chat);
  if (!target) return null;
  const { slots, commitSnap, setShowingSaved } = chat.history;
  const requestEpoch = slots.historyEpoch;
  const isSamePlace = rememberPlace();
  slots.refreshGeneration += 1;
  const requestGeneration = slots.refreshGeneration;

  const fetched = await rpc("threads/get", target);
  if (!isSamePlace()) return null;
  const scope = await liveSavedChatsScope();
  if (!scope || !isSamePlace() || !isIntegrationsScopeCurrent(scope)) return null;

  const { commit, snapshot } = mobileThreadRefreshResult({
    fetched,
    onScreen: slots.snap,
    requestGeneration,
    currentGeneration: slots.refreshGeneration,
    requestEpoch,
    currentEpoch: slots.historyEpoch,
  });
  if (!commit) return snapshot;
  slots.snapshotOrigin = scope;
  slots.pendingSave = null;
  writeSavedThread(scope, savedChatTarget(fetched), fetched);
  const isReading = chat.behavior.state.detached && sharesMessage(slots.snap, fetched);
  const keepHistory = isReading || slots.expandedHistoryThread === fetched.threadId;
  const merged = keepHistory ? withShownHistory(slots.snap, fetched) : fetched;
  commitSnap(withLiveMessages(slots.snap, merged));
  setShowingSaved(false);
  return fetched;
}

/** Whether the chats overlap. Otherwise messages may be missing between them. */
function sharesMessage(shown: ThreadSnapshot | null, fetched: ThreadSnapshot): boolean {
  const ids = new Set(shown?.messages.map(({ id }) => id));
  return fetched.messages.some(({ id }) => ids.has(id));
}

/**
 * A chat as it was fetched, with the older messages that are shown. The saved copy, which may still
 * be among these, doesn't know whether there are more.
 */
export function withShownHistory(
  shown: ThreadSnapshot | null,
  fetched: ThreadSnapshot,
): ThreadSnapshot {
  const merged = mergeMobileSnapshot(shown ?? undefined, fetched, true);
  const isSaved = shown?.cursor === undefined;
  if (!isSaved || fetched.olderCursor === null) return merged;
  return { ...merged, olderCursor: seqBounds(merged.messages).low ?? null };
}

/**
 * The server stores nothing of a reply that is still being written. What the stream has brought of
 * it stays while its run works, or the reader would lose the text in the middle of a sentence.
 */
export function withLiveMessages(
  shown: ThreadSnapshot | null,
  fetched: ThreadSnapshot,
): ThreadSnapshot {
  if (!shown || shown.threadId !== fetched.threadId) return fetched;
  const runs = fetched.activeRuns ?? (fetched.run ? [fetched.run] : []);
  const working = new Set(runs.filter(({ status }) => isRunWorking(status)).map(({ id }) => id));
  const stored = new Set(
    fetched.messages.flatMap(({ blocks }) =>
      blocks.flatMap((block) =>
        block.kind === "subagent" ? subagentMessageId(block.agentId) : [],
      ),
    ),
  );
  const live = shown.messages.filter(
    (message) =>
      !isDurableMessage(message) &&
      message.runId !== undefined &&
      working.has(message.runId) &&
      !stored.has(message.id),
  );
  if (live.length === 0) return fetched;
  const liveIds = new Set(live.map(({ id }) => id));
  const others = fetched.messages.filter(({ id }) => !liveIds.has(id));
  const begun = others.filter((message) => !isDurableMessage(message));
  return { ...fetched, messages: [...others.filter(isDurableMessage), ...live, ...begun] };
}
