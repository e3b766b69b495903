/** When routines are due. */
import { ORPCError } from "@orpc/server";
import { hasMixedOneShotSchedule, isOneShotRoutineCron } from "@/shared/cron/presets";
import { nextCronDate, nextRoutineRunDateAcross } from "@/shared/service/cron/nextRun";
import type { Routine } from "./records";

export function checkSchedules(crons: readonly string[], zone: string) {
  if (hasMixedOneShotSchedule(crons)) {
    const message = "A one-time schedule can't be combined with other schedules.";
    throw new ORPCError("BAD_REQUEST", { message });
  }
  for (const cron of crons.filter((each) => !isOneShotRoutineCron(each))) {
    try {
      nextCronDate(cron, new Date(), zone);
    } catch {
      throw new ORPCError("BAD_REQUEST", { message: "Enter a valid cron expression." });
    }
  }
}

/** Sets the next run by the routine's schedules. One that is paused has none. */
export function planNextRun(routine: Routine, after = new Date()) {
  const { active, crons, createdAt, timezone } = routine;
  const next = active && nextRoutineRunDateAcross(crons, new Date(createdAt), after, timezone);
  routine.nextRunAt = next ? next.toISOString() : null;
}
