/**
 * Folds one live event into the chat on screen. An event that changes nothing gives back the very
 * same snapshot, and everything that stays is shared, so only changed rows are drawn again.
 */
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { settleRunSubagents, stopsRunHelpers } from "@/shared/live/liveMessages";
import {
  foldCloudAgent,
  foldMessage,
  foldProgress,
  foldSubagent,
  foldToolCall,
} from "./messageEvents";
import { endRun, releaseTakeover, startRun, waitForUser } from "./runEvents";

export function applyMobileThreadEvent<S extends ThreadSnapshot | null | undefined>(
  snapshot: S,
  event: ProductEvent,
): S {
  if (!snapshot || event.type === "heartbeat") return snapshot;
  return fold(withSettledHelpers(snapshot, event), event) as S;
}

/**
 * Folds in an event of a stream, which after a pause begins before the moment at which the chat was
 * read. What the chat holds already isn't done again. Of an answer that still grows it holds
 * nothing.
 */
export function applyStreamedThreadEvent<S extends ThreadSnapshot | null | undefined>(
  snapshot: S,
  event: ProductEvent,
): S {
  if (!snapshot || event.seq === undefined || event.seq > snapshot.cursor) {
    return applyMobileThreadEvent(snapshot, event);
  }
  if (!stillGrows(snapshot, event)) return snapshot;
  return { ...applyMobileThreadEvent(snapshot, event), cursor: snapshot.cursor };
}

const GROWTH: readonly string[] = ["thread.progress", "agent.tool.called", "thread.subagent"];

function stillGrows({ run, activeRuns, messages }: ThreadSnapshot, event: ProductEvent): boolean {
  const runs = activeRuns ?? (run ? [run] : []);
  return (
    GROWTH.includes(event.type) &&
    runs.some(({ id }) => id === event.runId) &&
    !messages.some(({ runId, seq }) => runId === event.runId && seq >= event.seq)
  );
}

function withSettledHelpers(snapshot: ThreadSnapshot, event: ProductEvent): ThreadSnapshot {
  if (!stopsRunHelpers(event)) return snapshot;
  const messages = settleRunSubagents(snapshot.messages, event.runId);
  return messages === snapshot.messages ? snapshot : { ...snapshot, messages };
}

function fold(snapshot: ThreadSnapshot, event: ProductEvent): ThreadSnapshot {
  const cursor = event.seq ?? snapshot.cursor;
  switch (event.type) {
    case "thread.progress":
      return { ...snapshot, cursor, messages: foldProgress(snapshot.messages, event) };
    case "thread.cleared":
      return { ...snapshot, cursor, messages: [], activeRuns: [], olderCursor: null, run: null };
    case "run.started":
      return startRun(snapshot, event);
    case "run.waiting_input":
    case "computer.takeover.requested":
      return waitForUser(snapshot, event);
    case "computer.takeover.released":
      return releaseTakeover(snapshot, event);
    case "run.completed":
    case "run.failed":
    case "run.cancelled":
      return endRun(snapshot, event);
    case "agent.tool.called":
      return { ...snapshot, cursor, messages: foldToolCall(snapshot.messages, event) };
    case "agent.tool.completed":
      return { ...snapshot, cursor };
    case "thread.subagent":
      return { ...snapshot, cursor, messages: foldSubagent(snapshot.messages, event) };
    case "thread.cloud_agent":
      return { ...snapshot, cursor, messages: foldCloudAgent(snapshot.messages, event) };
    case "thread.message.created":
    case "thread.message.updated":
      return { ...snapshot, cursor, messages: foldMessage(snapshot, event) };
    default:
      return snapshot;
  }
}
