import { ORPCError } from "@orpc/server";
import type { Handlers } from "./caller";

export const spaceProcedures: Handlers = {
  "spaces/list": (_, { account, space }) => ({
    current: {
      id: space.id,
      name: space.name,
      bots: space.activeBots,
      groups: space.activeGroups,
      externalConversations: space.externalConversations,
      botSections: [...space.sections.values()],
    },
    spaces: [...account.spaces.values()].map(({ record }) => record),
  }),
  "spaces/create": ({ name }, { account }) => account.addSpace(name).record,
  "spaces/rename": ({ spaceId, name }, { account }) => {
    const space = account.spaces.get(spaceId);
    if (!space) throw new ORPCError("NOT_FOUND");
    space.name = name;
    return { id: spaceId, name };
  },
  "spaces/remove": ({ spaceId }, { account }) => {
    if (account.spaces.get(spaceId)?.isDefault) {
      throw new ORPCError("CONFLICT", { message: "The first space stays" });
    }
    account.spaces.delete(spaceId);
    return { ok: true, activeSpaceId: account.defaultSpace.id };
  },
  "spaceSettings/overrides": (_, { space }) => [...space.ownSettings],
  "spaceSettings/setOverride": ({ setting, enabled }, { space }) => {
    if (enabled) space.ownSettings.add(setting);
    else space.ownSettings.delete(setting);
    return [...space.ownSettings];
  },
};
