import { me } from "./account";
import type { Handlers } from "./caller";
import { snapshotOf } from "./threads";

/** Everything that a first screen needs, with the chat of one bot if the client names it. */
export const bootstrapProcedures: Handlers = {
  bootstrap: ({ botId }, caller) => {
    const { account, space } = caller;
    return {
      me: me(caller),
      bots: space.activeBots,
      groups: space.activeGroups,
      botSections: [...space.sections.values()],
      archivedBots: space.archivedBots,
      archivedGroups: space.archivedGroups,
      thread: botId ? snapshotOf(space, { botId }) : null,
      routines: [...space.routines.values()].filter((routine) => !botId || routine.botId === botId),
      spaces: [...account.spaces.values()].map(({ record }) => record),
    };
  },
};
