import { ORPCError } from "@orpc/server";
import { ROUTINE_HISTORY_PAGE_SIZE } from "@/contract/thread/runValues";
import { startRoutine } from "../bots/routineRuns";
import type { Routine } from "../world/records";
import type { Space } from "../world/Space";
import { checkReminder, checkSchedules, planNextRun } from "../world/schedules";
import { type Handlers, OK } from "./caller";

function routineOf(space: Space, routineId: string): Routine {
  const routine = space.routines.get(routineId);
  if (!routine) throw new ORPCError("NOT_FOUND", { message: "Routine not found" });
  return routine;
}

const routinesOf = (space: Space, wanted: string) =>
  [...space.routines.values()].filter(({ botId }) => botId === wanted);

export const routineProcedures: Handlers = {
  "routines/list": ({ botId }, { space }) => routinesOf(space, botId),
  "routines/listForMentions": ({ botIds }, { space }) =>
    botIds.map((botId) => ({ botId, routines: routinesOf(space, botId) })),
  "routines/create": ({ timezone: wanted, ...routine }, { account, space }) => {
    const timezone = wanted ?? account.timezone ?? "UTC";
    checkSchedules(routine.crons, timezone);
    return space.addRoutine({ ...routine, timezone });
  },
  "routines/update": ({ routineId, runAt, ...changes }, { space }) => {
    const routine = routineOf(space, routineId);
    checkSchedules(changes.crons ?? [], changes.timezone ?? routine.timezone);
    const date = runAt && { nextRunAt: runAt };
    if (changes.active) checkReminder({ ...routine, ...changes, ...date });
    Object.assign(routine, changes);
    planNextRun(routine);
    return Object.assign(routine, date);
  },
  "routines/remove": ({ routineId }, { space }) => {
    space.routines.delete(routineOf(space, routineId).id);
    return OK;
  },
  "routines/testRun": ({ routineId, clientNonce }, { account, space }) =>
    account.once(clientNonce, () => {
      const run = startRoutine({ account, space }, routineOf(space, routineId), "routine");
      return { runId: run.id };
    }),
  "routines/history": ({ routineId, before, limit = ROUTINE_HISTORY_PAGE_SIZE }, { space }) => {
    const { botId } = routineOf(space, routineId);
    const thread = space.thread({ botId });
    const all = (thread?.runs ?? []).filter((run) => run.routineId === routineId).reverse();
    const start = before ? all.findIndex(({ id }) => id === before.id) + 1 : 0;
    const runs = all.slice(start, start + limit).map((run) => ({
      ...run,
      groupId: null,
      messageId: thread?.messages.findLast(({ runId }) => runId === run.id)?.id ?? null,
    }));
    const last = runs.at(-1);
    const hasMore = last && start + limit < all.length;
    return { runs, nextCursor: hasMore ? { id: last.id, createdAt: last.createdAt } : null };
  },
};
