/** The runs of a routine: when each was, how long it took, and how the pages of them fit together. */
import type { ProcedureInput, ProcedureReply } from "@/contract/procedures/types";
import type { RoutineRun } from "@/contract/thread/runLists";
import {
  ROUTINE_HISTORY_FIRST_PAGE_SIZE,
  ROUTINE_HISTORY_PAGE_SIZE,
} from "@/contract/thread/runValues";
import { momentText } from "../locale/dateText";

export type RoutineHistoryPage = ProcedureReply<"routines/history">;
export type RoutineRunCursor = NonNullable<RoutineHistoryPage["nextCursor"]>;

/** "250ms", "2.5s", "42s", "1m 05s". */
export function formatCompactDuration(ms: number | null | undefined): string | undefined {
  if (ms == null || !Number.isFinite(ms) || ms < 0) return undefined;
  if (ms < 1000) return `${Math.round(ms)}ms`;
  if (ms < 10_000) return `${Math.round(ms / 100) / 10}s`;
  const seconds = Math.round(ms / 1000);
  if (ms < 60_000) return `${seconds}s`;
  return `${Math.floor(seconds / 60)}m ${String(seconds % 60).padStart(2, "0")}s`;
}

type RunTimes = Pick<RoutineRun, "startedAt" | "createdAt">;

export const routineRunAt = ({ startedAt, createdAt }: RunTimes) => startedAt ?? createdAt;

export const formatRoutineRunAt = (run: RunTimes, locale: string, now?: Date) =>
  momentText(new Date(routineRunAt(run)), locale, { now });

export const routineHistoryPage = (
  routineId: string,
  before?: RoutineRunCursor,
): ProcedureInput<"routines/history"> =>
  before
    ? { routineId, before, limit: ROUTINE_HISTORY_PAGE_SIZE }
    : { routineId, limit: ROUTINE_HISTORY_FIRST_PAGE_SIZE };

/** New runs push older ones onto the next page, where they would show a second time. */
export function mergeRoutineRunPages(pages: readonly RoutineHistoryPage[]): RoutineRun[] {
  const runs = new Map<string, RoutineRun>();
  for (const run of pages.flatMap((page) => page.runs))
    if (!runs.has(run.id)) runs.set(run.id, run);
  return [...runs.values()];
}
