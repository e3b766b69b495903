import { newId, now, type Routine } from "../world/records";
import type { Handlers } from "./caller";

/** They are kept and listed. This server has no clock that would run them. */
export const routineProcedures: Handlers = {
  "routines/list": ({ botId }, { space }) =>
    [...space.routines.values()].filter((routine) => routine.botId === botId),
  "routines/create": ({ timezone, ...given }, { account, space }) => {
    const routine: Routine = {
      ...given,
      id: newId(),
      timezone: timezone ?? account.timezone ?? "UTC",
      watchState: null,
      lastRunAt: null,
      nextRunAt: null,
      createdAt: now(),
    };
    space.routines.set(routine.id, routine);
    return routine;
  },
};
