/** Updates and recoveries of computers. They pass a stage every two seconds. */
import { setTimeout as wait } from "node:timers/promises";
import { ORPCError } from "@orpc/server";
import type { ComputerUpdate } from "@/contract/bots/computer";
import { computerUpdateStages } from "@/shared/computer/computerUpdates";
import type { Account } from "../world/Account";
import { type Bot, newId } from "../world/records";
import type { Computer } from "./Computer";

const STAGE_MS = 2_000;

const listed = new WeakMap<Account, ComputerUpdate[]>();

export const updatesOf = (account: Account) => listed.get(account) ?? [];

export function dismissUpdate(account: Account, id: string) {
  listed.set(
    account,
    updatesOf(account).filter((update) => update.id !== id),
  );
}

export function startUpdate(
  account: Account,
  bot: Bot,
  computer: Computer,
  action: ComputerUpdate["action"],
): ComputerUpdate {
  if (computer.isUpdating) throw new ORPCError("CONFLICT", { message: "Computer is busy" });
  for (const { id, botId } of updatesOf(account)) if (botId === bot.id) dismissUpdate(account, id);
  const { id: botId, name } = bot;
  const about = { id: newId(), botId, name, mode: computer.mode, action };
  const update: ComputerUpdate = { ...about, status: "running", stage: "preparing" };
  listed.set(account, [...updatesOf(account), update]);
  void carryOut(account, computer, update);
  return update;
}

async function carryOut(account: Account, computer: Computer, update: ComputerUpdate) {
  computer.isUpdating = true;
  try {
    for (const stage of computerUpdateStages(update.action)) {
      update.stage = stage;
      if (stage === "recreating") await recreate(computer, update.action);
      if (stage === "reconnecting") await computer.boot();
      await wait(STAGE_MS, undefined, { ref: false });
    }
    dismissUpdate(account, update.id);
  } catch {
    update.status = "failed";
  } finally {
    computer.isUpdating = false;
  }
}

async function recreate(computer: Computer, action: ComputerUpdate["action"]) {
  await computer.renew();
  computer.state = "booting";
  const fails = action === "update" && computer.breaks.update;
  computer.breaks.update = false;
  if (!fails) return;
  computer.state = "error";
  throw new Error("The new computer did not start");
}
