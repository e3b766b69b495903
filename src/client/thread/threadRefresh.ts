/** Whether a thread that was fetched may take the place of the one on screen. */
import type { ThreadSnapshot } from "@/contract/thread/snapshots";

export {
  mergeThreadHistory as mergeMobileSnapshot,
  prependThreadHistoryPage as prependMobileMessagePage,
} from "@/shared/thread/historyMerge";

interface RefreshedTarget {
  requestEpoch: number;
  currentEpoch: number;
  targetBotId?: string | undefined;
  targetGroupId?: string | undefined;
  activeBotId?: string | undefined;
  activeGroupId?: string | undefined;
}

export function shouldApplyMobileThreadRefresh(refresh: RefreshedTarget): boolean {
  return (
    refresh.requestEpoch === refresh.currentEpoch &&
    refresh.targetBotId === refresh.activeBotId &&
    refresh.targetGroupId === refresh.activeGroupId
  );
}

export function mobileThreadRefreshResult(
  refresh: RefreshedTarget & {
    fetched: ThreadSnapshot;
    onScreen: ThreadSnapshot | null;
    requestGeneration: number;
    currentGeneration: number;
  },
): { commit: boolean; snapshot: ThreadSnapshot | null } {
  const { fetched, onScreen } = refresh;
  const newer =
    onScreen?.threadId !== fetched.threadId || (fetched.cursor ?? -1) >= (onScreen.cursor ?? -1);
  const commit =
    newer &&
    refresh.requestGeneration === refresh.currentGeneration &&
    shouldApplyMobileThreadRefresh(refresh);
  return { commit, snapshot: commit ? fetched : onScreen };
}
