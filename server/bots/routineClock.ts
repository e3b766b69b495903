/** Starts every routine whose time has come. */
import { isOneShotRoutineCrons } from "@/shared/cron/presets";
import type { Account } from "../world/Account";
import { allAccounts } from "../world/accounts";
import type { Routine } from "../world/records";
import type { Space } from "../world/Space";
import { planNextRun } from "../world/schedules";
import { startRoutine } from "./routineRuns";

const TICK_MS = 1000;

export const startRoutineClock = () => setInterval(runWhatIsDue, TICK_MS);

function runWhatIsDue() {
  for (const account of allAccounts()) {
    for (const space of account.spaces.values()) {
      for (const routine of space.routines.values())
        if (isDue(routine)) run(account, space, routine);
    }
  }
}

const isDue = ({ active, nextRunAt }: Routine) =>
  active && nextRunAt !== null && Date.parse(nextRunAt) <= Date.now();

function run(account: Account, space: Space, routine: Routine) {
  // What runs once has done its work.
  if (isOneShotRoutineCrons(routine.crons)) {
    Object.assign(routine, { active: false, nextRunAt: null });
  }
  planNextRun(routine);
  startRoutine({ account, space }, routine, "routine");
}
