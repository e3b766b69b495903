/** The bot whose chat was open last. Apps are connected for it unless the user says otherwise. */
import { secureStorage } from "@/platform/secureStorage";

const KEY = "tuvi.last_bot_id";

/** Empty when no chat was open, or the device can't tell. */
export const loadLastBotId = async (): Promise<string> =>
  (await secureStorage.get(KEY).catch(() => null)) ?? "";

let saved = "";

/** Often it is the same bot again, and each write of the storage takes a phone a while. */
export async function saveLastBotId(botId: string): Promise<void> {
  if (!botId.trim() || botId === saved) return;
  await secureStorage.set(KEY, botId);
  saved = botId;
}

/** Whoever signs in next has other bots. */
export async function forgetLastBot(): Promise<void> {
  saved = "";
  await secureStorage.remove(KEY).catch(() => {});
}
