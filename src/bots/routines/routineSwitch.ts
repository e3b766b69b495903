import type { Routine } from "@/contract/bots/routines";
import type { ProcedureInput } from "@/contract/procedures/types";
import { isOneShotRoutineCrons } from "@/shared/cron/presets";

/** When reminders were due that have been switched off since, as the server no longer says that. */
const dueDates = new Map<string, string>();

/** What switches a routine. A reminder takes its date along, and nothing switches one on without a date. */
export function routineSwitch(
  { id: routineId, crons, nextRunAt }: Routine,
  active: boolean,
): ProcedureInput<"routines/update"> | undefined {
  if (!isOneShotRoutineCrons(crons)) return { routineId, active };
  const runAt = nextRunAt ?? dueDates.get(routineId);
  if (runAt && !active) dueDates.set(routineId, runAt);
  if (!active) return { routineId, active };
  return runAt && Date.parse(runAt) > Date.now() ? { routineId, active, runAt } : undefined;
}
