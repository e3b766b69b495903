import { ORPCError } from "@orpc/server";
import type { Computer } from "../computers/Computer";
import { computerOf } from "../computers/computers";
import { screenUrl } from "../computers/screenRequests";
import { dismissUpdate, startUpdate, updatesOf } from "../computers/updates";
import type { Bot } from "../world/records";
import type { Space } from "../world/Space";
import { type Handlers, OK } from "./caller";

const HOUR_MS = 3_600_000;

function at(space: Space, botId: string): { bot: Bot; computer: Computer } {
  const bot = space.bots.get(botId);
  if (!bot) throw new ORPCError("NOT_FOUND", { message: "Tuvi not found" });
  return { bot, computer: computerOf(space, bot) };
}

/** For what changes the computer under whoever works there. */
function free(space: Space, botId: string) {
  const found = at(space, botId);
  if (found.computer.isBusyFor(botId) || found.computer.isUpdating) {
    throw new ORPCError("CONFLICT", { message: "Computer is busy" });
  }
  return found;
}

export const computerProcedures: Handlers = {
  "computer/status": ({ botId }, { space }) => at(space, botId).computer.statusFor(botId),
  "computer/screenUrl": ({ botId }, { space }) => ({
    url: screenUrl(at(space, botId).computer, botId),
  }),
  "computer/boot": async ({ botId }, { space }) => {
    const { computer } = free(space, botId);
    await computer.boot();
    return computer.statusFor(botId);
  },
  "computer/stop": async ({ botId }, { space }) => {
    const { computer } = free(space, botId);
    await computer.shutDown("stopped");
    return computer.statusFor(botId);
  },
  "computer/reset": async ({ botId }, { space }) => {
    const { computer } = free(space, botId);
    await computer.reset();
    await computer.boot();
    return computer.statusFor(botId);
  },
  "computer/update": ({ botId }, { account, space }) => {
    const { bot, computer } = free(space, botId);
    return startUpdate(account, bot, computer, "update");
  },
  "computer/recover": ({ botId }, { account, space }) => {
    const { bot, computer } = free(space, botId);
    return startUpdate(account, bot, computer, "recover");
  },
  "computer/updates": (_, { account }) => updatesOf(account),
  "computer/dismissUpdate": ({ id }, { account }) => {
    dismissUpdate(account, id);
    return OK;
  },
  "computer/takeover": ({ botId }, { space }) => ({
    leaseId: at(space, botId).computer.hold(botId),
    expiresAt: new Date(Date.now() + HOUR_MS).toISOString(),
  }),
  "computer/release": async ({ botId, reason }, { space }) => {
    await at(space, botId).computer.release(botId, reason);
    return OK;
  },
  "computer/heartbeat": ({ botId }, { space }) => {
    const { computer } = at(space, botId);
    if (computer.state === "running") computer.stayAwake();
    return OK;
  },
  "bots/setComputer": ({ botId, mode }, { space }) => {
    const { bot } = at(space, botId);
    bot.computerMode = mode;
    return space.shownBot(bot);
  },
};
