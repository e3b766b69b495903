import { useRef } from "react";
import { rpcQuery } from "@/client/cache/queryCache";
import { isAnswered, useLoaded } from "@/client/screen/useLoaded";

export type BotContext = ReturnType<typeof useBotContext>;

/** What a bot is working on, and what it remembers. */
export function useBotContext(botId: string) {
  const work = useLoaded(rpcQuery("scratchpad/list", { botId }));
  const memory = useLoaded(rpcQuery("memory/list", { botId, scope: "bot" }));
  /** What stands below the cards waits until it is known how much room they take. */
  const isKnown = useRef(false);
  isKnown.current ||= [work, memory].every(isAnswered);
  return { botId, work, memory, isKnown: isKnown.current };
}
