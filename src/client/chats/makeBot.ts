/**
 * Makes a bot as the inbox does, without any questions. Its id is chosen here and kept until the bot
 * is there, so that another try never makes another bot.
 */
import type { Bot } from "@/contract/bots/bots";
import { newClientId } from "../clientId";
import { rpc } from "../rpc/rpc";
import { createMakeOnce } from "../screen/useMakeOnce";
import { rememberPlace } from "../server/place";

const newAttempt = (name: string) => ({
  name,
  id: `c${newClientId().replaceAll("-", "").slice(0, 24)}`,
  isStillThere: rememberPlace(),
  makeOnce: createMakeOnce(),
});

let open: ReturnType<typeof newAttempt> | undefined;

export async function makeBot(name: string): Promise<Bot> {
  if (open?.name !== name || !open.isStillThere()) open = newAttempt(name);
  const { id, makeOnce } = open;
  const input = { id, name, notifyOnFinish: true, computerMode: "team" } as const;
  const find = async () => (await rpc("bots/list")).find((each) => each.id === id);
  const bot = await makeOnce("bots/create", input, find);
  open = undefined;
  return bot;
}
