/**
 * Which bots of a group have failed. The chat itself has room for a single run, which is another one
 * as soon as the next bot works or asks.
 */
import type { ProductEvent, ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { Run, ThreadSnapshot } from "@/contract/thread/snapshots";
import { isRunTerminalEvent, runFailureError } from "@/shared/live/liveMessages";
import { isBackgroundRunTrigger } from "@/shared/runs/runStatus";

export interface RunFailure {
  runId: string;
  botId: string | undefined;
  error?: string | undefined;
}

interface DatedFailure extends RunFailure {
  at: string;
}

/** The last run of each bot: a failure, or null. Runs in the background, by their own ids, are null. */
export type LastRuns = ReadonlyMap<string, DatedFailure | null>;

export function afterRunEvent(known: LastRuns, event: ProductEvent): LastRuns {
  const { type, runId, botId, createdAt: at, payload } = event;
  const starts = type === "run.started";
  if (!runId || known.has(runId) || !(starts || isRunTerminalEvent(event))) return known;
  if (starts && isBackgroundRunTrigger(String(payload?.trigger))) {
    return new Map(known).set(runId, null);
  }
  const failure = { runId, botId, at, error: runFailureError(event) ?? undefined };
  return new Map(known).set(botId, type === "run.failed" ? failure : null);
}

/** Who opens the chat later has heard of nothing, and finds the run that the chat holds. */
function withRunOfChat(heard: LastRuns, run: Run | null): LastRuns {
  if (run?.status !== "failed" || !run.error) return heard;
  const { id: runId, botId, error, completedAt, createdAt } = run;
  return new Map([[botId, { runId, botId, error, at: completedAt ?? createdAt }], ...heard]);
}

/** Each failure counts until its bot works again or the user writes. */
export function openFailures(
  heard: LastRuns,
  { run, activeRuns = [] }: Pick<ThreadSnapshot, "run" | "activeRuns">,
  messages: readonly ThreadMessage[],
): RunFailure[] {
  const since = messages.findLast(({ role }) => role === "user") ?? messages[0];
  const isOpen = (failure: DatedFailure | null): failure is DatedFailure =>
    failure !== null &&
    since !== undefined &&
    Date.parse(failure.at) >= Date.parse(since.createdAt) &&
    !activeRuns.some(({ botId }) => botId === failure.botId);
  return [...withRunOfChat(heard, run).values()]
    .filter(isOpen)
    .sort((a, b) => Date.parse(a.at) - Date.parse(b.at))
    .map(({ runId, botId, error }) => ({ runId, botId, error }));
}
