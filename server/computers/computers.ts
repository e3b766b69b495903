/** Which computer a bot works on: the one that a space's bots share, or one of its own. */
import type { Bot } from "../world/records";
import type { Space } from "../world/Space";
import { Computer } from "./Computer";

const ofSpaces = new WeakMap<Space, Computer>();
const ofBots = new WeakMap<Bot, Computer>();

export function computerOf(space: Space, bot: Bot): Computer {
  const isOwn = bot.computerMode === "dedicated";
  const known = isOwn ? ofBots.get(bot) : ofSpaces.get(space);
  if (known) return known;
  const computer = new Computer(isOwn ? "dedicated" : "team");
  if (isOwn) ofBots.set(bot, computer);
  else ofSpaces.set(space, computer);
  return computer;
}
