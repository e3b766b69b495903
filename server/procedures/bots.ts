import { ORPCError } from "@orpc/server";
import { greet } from "../bots/scripts";
import { type Bot, type Group, newId, now } from "../world/records";
import type { Space } from "../world/Space";
import { issueWebhook } from "../world/webhooks";
import { type Handlers, OK } from "./caller";

export function botOf(space: Space, botId: string): Bot {
  const bot = space.bots.get(botId);
  if (!bot) throw new ORPCError("NOT_FOUND", { message: "Tuvi not found" });
  return bot;
}

function groupOf(space: Space, groupId: string): Group {
  const group = space.groups.get(groupId);
  if (!group) throw new ORPCError("NOT_FOUND", { message: "Group not found" });
  return group;
}

function checkInstructions({ instructions }: Bot, expected = instructions) {
  if (expected === instructions) return;
  throw new ORPCError("CONFLICT", { message: "The instructions changed meanwhile" });
}

/** Former instructions can be brought back. The newest version comes first. */
function keepInstructions(bot: Bot, reason: string) {
  const { instructions, instructionHistory = [] } = bot;
  if (!instructions) return;
  const version = { id: newId(), instructions, reason, createdAt: now() };
  bot.instructionHistory = [version, ...instructionHistory];
}

const given = <T extends object>(changes: T) =>
  Object.fromEntries(Object.entries(changes).filter(([, value]) => value !== undefined));

export const botProcedures: Handlers = {
  "bots/list": (_, { space }) => space.activeBots,
  "bots/listArchived": (_, { space }) => space.archivedBots,
  "bots/get": ({ botId }, { space }) => space.shownBot(botOf(space, botId)),
  "bots/create": ({ color, avatarFamily, ...bot }, { space }) =>
    space.addBot({ ...bot, ...(color && { color }) } as Parameters<Space["addBot"]>[0]),
  "bots/update": (
    { botId, expectedInstructions, selfUpdateInstructions, ...changes },
    { space },
  ) => {
    const bot = botOf(space, botId);
    checkInstructions(bot, expectedInstructions);
    const { instructions = bot.instructions } = changes;
    if (instructions !== bot.instructions) keepInstructions(bot, "Edited");
    Object.assign(bot, given(changes), { updatedAt: now() });
    space.thread({ botId })?.publish("bot.updated", {});
    return space.shownBot(bot);
  },
  "bots/restoreInstructions": ({ botId, versionId, expectedInstructions }, { space }) => {
    const bot = botOf(space, botId);
    const version = bot.instructionHistory?.find(({ id }) => id === versionId);
    if (!version) throw new ORPCError("NOT_FOUND", { message: "Version not found" });
    checkInstructions(bot, expectedInstructions);
    keepInstructions(bot, "Restored");
    Object.assign(bot, { instructions: version.instructions, updatedAt: now() });
    space.thread({ botId })?.publish("bot.updated", {});
    return space.shownBot(bot);
  },
  "bots/reorder": ({ botIds }, { space }) => {
    for (const bot of botIds.map((botId) => botOf(space, botId))) {
      space.bots.delete(bot.id);
      space.bots.set(bot.id, bot);
    }
    return OK;
  },
  "bots/archive": ({ botId }, { space }) => {
    botOf(space, botId).archivedAt = now();
    space.thread({ botId })?.publish("bot.archived", {});
    return OK;
  },
  "bots/restore": ({ botId }, { space }) => {
    botOf(space, botId).archivedAt = null;
    space.thread({ botId })?.publish("bot.updated", {});
    return OK;
  },
  "bots/remove": ({ botId }, { space }) => {
    space.removeBot(botOf(space, botId).id);
    return OK;
  },
  "bots/rotateWebhookSecret": ({ botId }, { account, space }) => {
    botOf(space, botId).webhookConfigured = true;
    return { ...issueWebhook(account, space, botId), webhookConfigured: true };
  },

  "groups/list": (_, { space }) => space.activeGroups,
  "groups/listArchived": (_, { space }) => space.archivedGroups,
  "groups/get": ({ groupId }, { space }) => space.shownGroup(groupOf(space, groupId)),
  "groups/create": ({ name, botIds }, { space }) => space.addGroup(name, botIds),
  "groups/update": ({ groupId, botIds, expectedBotIds, ...changes }, { space }) => {
    const group = groupOf(space, groupId);
    const members = group.members.map(({ botId }) => botId);
    if (expectedBotIds && expectedBotIds.join() !== members.join()) {
      throw new ORPCError("CONFLICT", { message: "The members changed meanwhile" });
    }
    Object.assign(group, given(changes), { updatedAt: now() });
    if (botIds) group.members = space.membersOf(botIds);
    space.thread({ groupId })?.publish("group.updated", {});
    return space.shownGroup(group);
  },
  "groups/archive": ({ groupId }, { space }) => {
    groupOf(space, groupId).archivedAt = now();
    space.thread({ groupId })?.publish("group.updated", {});
    return OK;
  },
  "groups/restore": ({ groupId }, { space }) => {
    groupOf(space, groupId).archivedAt = null;
    space.thread({ groupId })?.publish("group.updated", {});
    return OK;
  },
  "groups/remove": ({ groupId }, { space }) => {
    space.removeGroup(groupOf(space, groupId).id);
    return OK;
  },

  "botSections/list": (_, { space }) => [...space.sections.values()],
  "botSections/create": ({ botId, groupId, name }, { space }) => {
    const chat = groupId ? groupOf(space, groupId) : botOf(space, botId ?? "");
    const section = space.addSection(name);
    chat.sectionId = section.id;
    return section;
  },
  "botSections/update": ({ sectionId, name }, { space }) => {
    const section = space.sections.get(sectionId);
    if (!section) throw new ORPCError("NOT_FOUND");
    return Object.assign(section, { name, updatedAt: now() });
  },
  "botSections/remove": ({ sectionId }, { space }) => {
    const release = (chats: Iterable<{ sectionId: string | null }>) => {
      const held = [...chats].filter((chat) => chat.sectionId === sectionId);
      for (const chat of held) chat.sectionId = null;
      return held.length;
    };
    space.sections.delete(sectionId);
    return {
      id: sectionId,
      releasedBots: release(space.bots.values()),
      releasedGroups: release(space.groups.values()),
    };
  },

  "onboarding/start": ({ botId }, { account, space }) => {
    greet(space, botOf(space, botId), account.id);
    return OK;
  },
  "onboarding/promptFocus": ({ botId }, { space }) => {
    const options = ["Plan my week", "Research something", "Write with me"].map((label, at) => ({
      id: `focus-${at}`,
      letter: "ABC".charAt(at),
      label,
    }));
    const question = "What should I help you with first?";
    const blocks = [{ kind: "choice" as const, question, options }];
    space.thread({ botId })?.add({ role: "bot", botId, blocks });
    return OK;
  },
  "onboarding/choose": ({ botId, optionId }, { space }) => answerChoice(space, botId, optionId),
  "onboarding/dismissFocus": ({ botId }, { space }) => answerChoice(space, botId, "_dismissed"),
};

function answerChoice(space: Space, botId: string, answerId: string) {
  const thread = space.thread({ botId });
  const open = thread?.messages.findLast(({ blocks }) =>
    blocks.some((block) => block.kind === "choice" && !block.answerId),
  );
  if (open) {
    thread?.update(open.id, (message) => ({
      ...message,
      blocks: message.blocks.map((block) =>
        block.kind === "choice" ? { ...block, answerId } : block,
      ),
    }));
  }
  return OK;
}
