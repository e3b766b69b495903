import { rpcQuery } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";

export type BotContext = ReturnType<typeof useBotContext>;

/** What a bot is working on, and what it remembers. */
export function useBotContext(botId: string) {
  const work = useLoaded(rpcQuery("scratchpad/list", { botId }));
  const memory = useLoaded(rpcQuery("memory/list", { botId, scope: "bot" }));
  return { botId, work, memory };
}
