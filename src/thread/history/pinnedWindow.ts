/** How the stretch of history that a jump opened grows towards the newest message. */
import type { ThreadMessagePage, ThreadSnapshot } from "@/contract/thread/snapshots";
import {
  appendNewerThreadPage,
  forwardProbeAfterPage,
  threadWindowMessages,
} from "@/shared/thread/historyWindow";
import type { PinnedWindow } from "../types";

/** A window that has not reached the newest message yet. */
export type OpenWindow = PinnedWindow & { newerCursor: number };

export const nextProbe = ({ probeSeq, newerCursor }: OpenWindow) => probeSeq ?? newerCursor + 1;

export function growPinnedWindow(
  snapshot: ThreadSnapshot,
  pinned: OpenWindow,
  page: ThreadMessagePage,
) {
  const { newerCursor, coveredThroughSeq: carried } = pinned;
  const reported = page.coveredThroughSeq;
  const coverage = reported === undefined ? undefined : Math.max(reported, carried ?? reported);
  const grown = appendNewerThreadPage(snapshot, newerCursor, page, coverage);
  const next = forwardProbeAfterPage({
    probe: nextProbe(pinned),
    newerCursor,
    nextCursor: grown.newerCursor,
    reportedCoverage: reported,
    carriedCoverage: carried,
  });
  const before = threadWindowMessages(snapshot.messages, newerCursor).length;
  const after = threadWindowMessages(grown.snapshot.messages, grown.newerCursor).length;
  return {
    snapshot: grown.snapshot,
    pinned: {
      ...pinned,
      newerCursor: grown.newerCursor,
      coveredThroughSeq: next.coverage,
      probeSeq: next.probe,
    },
    /** Asking further leads nowhere for now. */
    stalled: next.stalled,
    /** Whether the reader sees more than before. */
    visible: after !== before,
  };
}
