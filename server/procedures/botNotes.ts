/** A bot's open work, its memory and its instructions, and all of it as one document. */
import { ORPCError } from "@orpc/server";
import { addWork, notesOf } from "../world/botNotes";
import { now } from "../world/records";
import type { Space } from "../world/Space";
import { botOf } from "./bots";
import { type Handlers, OK } from "./caller";

function workOf(space: Space, itemId: string) {
  for (const bot of space.bots.values()) {
    const { work } = notesOf(bot);
    const at = work.findIndex(({ id }) => id === itemId);
    const item = work[at];
    if (item) return { item, remove: () => work.splice(at, 1) };
  }
  throw new ORPCError("NOT_FOUND", { message: "Scratchpad item not found" });
}

export const botNoteProcedures: Handlers = {
  "scratchpad/list": ({ botId, status, includeDone = false }, { space }) =>
    notesOf(botOf(space, botId)).work.filter((item) =>
      status ? item.status === status : includeDone || item.status !== "done",
    ),
  "scratchpad/create": ({ botId, ...work }, { space }) => addWork(botOf(space, botId), work),
  "scratchpad/update": ({ itemId, ...changes }, { space }) =>
    Object.assign(workOf(space, itemId).item, changes, { updatedAt: now() }),
  "scratchpad/remove": ({ itemId }, { space }) => {
    workOf(space, itemId).remove();
    return OK;
  },
  "memory/list": ({ botId, scope }, { space }) => {
    const bots = botId ? [botOf(space, botId)] : [...space.bots.values()];
    return bots
      .flatMap((bot) => notesOf(bot).memory)
      .filter((document) => !scope || document.scope === scope);
  },
  "export/bot": ({ botId }, { space }) => {
    const bot = botOf(space, botId);
    const routines = [...space.routines.values()].filter((routine) => routine.botId === botId);
    return {
      version: 1,
      exportedAt: now(),
      bot,
      memory: notesOf(bot).memory,
      routines,
      files: [],
      history: space.thread({ botId })?.messages ?? [],
    };
  },
};
