/** When routines are due. */
import { ORPCError } from "@orpc/server";
import {
  hasMixedOneShotSchedule,
  isOneShotRoutineCron,
  isOneShotRoutineCrons,
} from "@/shared/cron/presets";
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

/** A reminder can be switched on again while its date lies ahead. */
export function checkReminder({ crons, lastRunAt, nextRunAt }: Routine) {
  if (!isOneShotRoutineCrons(crons)) return;
  const missing = lastRunAt ? "This one-shot already ran." : "Add a run time for this one-shot.";
  if (!nextRunAt) throw new ORPCError("BAD_REQUEST", { message: missing });
  if (Date.parse(nextRunAt) > Date.now()) return;
  throw new ORPCError("BAD_REQUEST", { message: "Run time must be in the future." });
}

/** Sets the next run by the routine's schedules. One that is paused has none, but a reminder keeps its date. */
export function planNextRun(routine: Routine, after = new Date()) {
  const { active, crons, createdAt, timezone } = routine;
  if (isOneShotRoutineCrons(crons)) return;
  const next = active && nextRoutineRunDateAcross(crons, new Date(createdAt), after, timezone);
  routine.nextRunAt = next ? next.toISOString() : null;
}
