/**
 * A window is a stretch of older history, opened around a message that the user jumped to. It
 * grows forward page by page until it joins the newest messages. Its `newerCursor` is its end: no
 * message is missing up to there. Null means that there is no window, or that it has joined.
 */
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadMessagePage, ThreadSnapshot } from "@/contract/thread/snapshots";
import { durableSeq, seqBounds } from "./historyMerge";

interface Windowed {
  snapshot: ThreadSnapshot;
  newerCursor: number | null;
}

export function threadWindowMessages(
  messages: ThreadMessage[],
  newerCursor: number | null,
): ThreadMessage[] {
  if (newerCursor === null) return messages;
  return messages.filter((message) => isWithin(message, newerCursor));
}

const isWithin = (message: ThreadMessage, cursor: number) =>
  (durableSeq(message) ?? Number.POSITIVE_INFINITY) <= cursor;

export function openThreadWindow(snapshot: ThreadSnapshot, page: ThreadMessagePage): Windowed {
  if (snapshot.threadId !== page.threadId) return { snapshot, newerCursor: null };
  const messages = mergeBySeq(snapshot.messages, page.messages);
  const opened = { ...snapshot, messages, olderCursor: page.olderCursor };
  const top = seqBounds(page.messages).high;
  if (top === undefined) return { snapshot: opened, newerCursor: null };
  const next = seqBounds(messages.filter((message) => !isWithin(message, top))).low;
  const gapFollows = next !== undefined && next > top + 1;
  return { snapshot: opened, newerCursor: gapFollows ? top : null };
}

/** `coverage` is how far the server vouches that nothing is missing. */
export function appendNewerThreadPage(
  snapshot: ThreadSnapshot,
  newerCursor: number,
  page: ThreadMessagePage,
  coverage: number | null | undefined,
): Windowed {
  if (snapshot.threadId !== page.threadId) return { snapshot, newerCursor };
  const { high = newerCursor } = seqBounds(page.messages);
  const messages =
    high > newerCursor ? mergeBySeq(snapshot.messages, page.messages) : snapshot.messages;
  const vouched = coverage ?? overlappingPageCoverage(page, newerCursor);
  return {
    snapshot: messages === snapshot.messages ? snapshot : { ...snapshot, messages },
    newerCursor: forwardCursor(messages, newerCursor, vouched),
  };
}

/** A page that touches the window's end vouches for everything up to its own end. */
function overlappingPageCoverage(page: ThreadMessagePage, cursor: number): number | null {
  const { low, high } = seqBounds(page.messages);
  if (low === undefined || high === undefined) return null;
  return high > cursor && low <= cursor + 1 ? high : null;
}

/** Moves the window's end over loaded messages and vouched gaps. Null once nothing is missing. */
function forwardCursor(
  messages: readonly ThreadMessage[],
  cursor: number,
  coverage: number | null,
): number | null {
  const newer = messages
    .map(durableSeq)
    .filter((seq) => seq !== undefined && seq > cursor)
    .sort((a = 0, b = 0) => a - b);
  let end = cursor;
  for (const seq of newer) {
    const gapEnd = (seq ?? end) - 1;
    if (gapEnd > end && gapEnd > (coverage ?? end)) return end;
    end = gapEnd + 1;
  }
  return null;
}

/** Where to ask for the next page of a window, and whether asking still leads anywhere. */
export function forwardProbeAfterPage(asked: {
  probe: number;
  newerCursor: number;
  nextCursor: number | null | undefined;
  reportedCoverage: number | null | undefined;
  carriedCoverage: number | null | undefined;
}): { probe?: number; coverage?: number; stalled: boolean } {
  const { probe, nextCursor, reportedCoverage: reported } = asked;
  const covered = reported ?? undefined;
  const coverage =
    covered === undefined ? {} : { coverage: Math.max(covered, asked.carriedCoverage ?? covered) };
  if (nextCursor === null || nextCursor === undefined) return { ...coverage, stalled: false };
  const moved = nextCursor !== asked.newerCursor;
  const end = coverage.coverage ?? (moved ? nextCursor : undefined);
  const next = end === undefined ? probe : end + 1;
  const leadsOn = moved || next > probe;
  return leadsOn ? { probe: next, ...coverage, stalled: false } : { ...coverage, stalled: true };
}

/** Drops the window's stretch, so that older pages load from the newest messages on again. */
export function leaveThreadWindow(
  snapshot: ThreadSnapshot,
  newerCursor: number | null,
): ThreadSnapshot {
  if (newerCursor === null) return snapshot;
  const messages = snapshot.messages.filter((message) => !isWithin(message, newerCursor));
  return { ...snapshot, messages, olderCursor: seqBounds(messages).low ?? newerCursor + 1 };
}

/** The page's copy of a message wins. Messages without a sequence number stay at the end. */
function mergeBySeq(
  current: readonly ThreadMessage[],
  page: readonly ThreadMessage[],
): ThreadMessage[] {
  const ids = new Set(page.map(({ id }) => id));
  const merged = [...current.filter(({ id }) => !ids.has(id)), ...page];
  const place = ({ seq }: { seq?: number }) => seq ?? Number.POSITIVE_INFINITY;
  return merged.sort((a, b) => (place(a) === place(b) ? 0 : place(a) - place(b)));
}
