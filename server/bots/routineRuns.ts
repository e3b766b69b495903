/** Runs of routines: by hand, or because somebody called the bot's webhook. */
import type { Account } from "../world/Account";
import { now, type Routine, type Run } from "../world/records";
import type { Space } from "../world/Space";
import { startRun } from "./replies";

export function startRoutine(
  { account, space }: { account: Account; space: Space },
  routine: Routine,
  trigger: "routine" | "webhook",
): Run {
  const { id: routineId, botId, prompt: text } = routine;
  const thread = space.thread({ botId });
  if (!thread) throw new Error("A routine always has a bot");
  routine.lastRunAt = now();
  return startRun({ account, space, thread }, { botId, text, trigger, routineId });
}
