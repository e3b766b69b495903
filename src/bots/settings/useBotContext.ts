import { useRef } from "react";
import { rpc } from "@/client/rpc/rpc";
import { isAnswered, useLoaded } from "@/client/useLoaded";

export type BotContext = ReturnType<typeof useBotContext>;

/** What a bot is working on, and what it remembers. */
export function useBotContext(botId: string) {
  const work = useLoaded(
    async () => (botId ? rpc("scratchpad/list", { botId }) : []),
    undefined,
    botId,
  );
  const memory = useLoaded(
    async () => (botId ? rpc("memory/list", { botId, scope: "bot" }) : []),
    undefined,
    botId,
  );
  /** What stands below the cards waits until it is known how much room they take. */
  const isKnown = useRef(false);
  isKnown.current ||= [work, memory].every(isAnswered);
  const reload = () => {
    void work.reload();
    void memory.reload();
  };
  return { botId, work, memory, isKnown: isKnown.current, reload };
}
