/** Bots that give themselves standing work, and tell how others can set it off. */
import { formatCron } from "@/shared/cron/description";
import { webhookCommand } from "../world/webhooks";
import type { Scene, Script } from "./scene";

/** "routine 0 9 * * 1-5: Tell me the news" */
const WISH = /\broutine((?:\s+[\d*/,-]+){5})\s*:\s*(\S[\s\S]*)/i;

const EVERY_MINUTE = { cron: "*/1 * * * *", prompt: "Tell me how things stand." };

const NAME_LENGTH = 40;

function addRoutine({ space, account, botId }: Scene, crons: string[], prompt: string) {
  return space.addRoutine({
    botId,
    name: prompt.replace(/[.!?]?\s*$/, "").slice(0, NAME_LENGTH),
    prompt,
    crons,
    timezone: account.timezone ?? "UTC",
    webhookEnabled: crons.length === 0,
  });
}

export const routineScripts: Record<string, Script> = {
  routine: (scene) => {
    const [, wanted, wish] = WISH.exec(scene.text) ?? [];
    const cron = wanted?.trim() ?? EVERY_MINUTE.cron;
    const { name } = addRoutine(scene, [cron], wish?.trim() ?? EVERY_MINUTE.prompt);
    return scene.run.say(`From now on I do this by myself: “${name}”. ${formatCron(cron)}.`);
  },
  webhook: (scene) => {
    const { account, space, botId, run } = scene;
    const waits = [...space.routines.values()].some(
      (routine) => routine.botId === botId && routine.webhookEnabled,
    );
    if (!waits) addRoutine(scene, [], "Say that somebody has called.");
    const command = webhookCommand(account, space, botId);
    return run.say(`This sets me to work:\n\n\`\`\`sh\n${command}\n\`\`\``);
  },
};
