/** The bot whose chat was open last. Apps are connected for it unless the user says otherwise. */
import { secureStorage } from "@/platform/secureStorage";

const KEY = "tuvi.last_bot_id";

export const loadLastBotId = () => secureStorage.get(KEY);

export async function saveLastBotId(botId: string): Promise<void> {
  if (botId.trim()) await secureStorage.set(KEY, botId);
}
