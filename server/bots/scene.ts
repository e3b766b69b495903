/** What a script knows while it plays. */
import type { Account } from "../world/Account";
import type { Space } from "../world/Space";
import type { BotRun } from "./BotRun";

export interface Scene {
  run: BotRun;
  account: Account;
  space: Space;
  botId: string;
  /** The words that picked the script. */
  text: string;
  /** What a model would read in place of those words. */
  prompt: string;
  /** The voice call in which the user asked. */
  callId?: string | undefined;
  /** The name of the model that answers. */
  model: string;
  /** How often bots have passed the matter on, when one of them asks. */
  hop?: number;
}

export type Script = (scene: Scene) => Promise<unknown>;
