import { spaceScope } from "@/client/cache/queryCache";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/screen/useLoaded";
import { loadPeerHistory, peerConversations } from "@/shared/thread/peerHistory";

/** Whoever comes back from a picture needn't read the whole chat again. */
const FRESH_MS = 60_000;

/** Reads the whole chat of a bot for what it has written to another one. */
export const usePeerConversation = (botId: string, peerBotId: string) =>
  useLoaded({
    queryKey: [...spaceScope(), "peer conversation", botId, peerBotId],
    queryFn: ({ signal }) => readConversation(botId, peerBotId, signal),
    enabled: botId !== "" && peerBotId !== "",
    staleTime: FRESH_MS,
  });

async function readConversation(botId: string, peerBotId: string, signal: AbortSignal) {
  const messages = await loadPeerHistory({
    signal,
    // On a slow line, a long chat takes its time.
    pageTimeoutMs: null,
    totalTimeoutMs: null,
    loadPage: (before, pageSignal) => {
      const input = { botId, includePeerRuns: true, ...(before !== undefined && { before }) };
      return rpc("threads/messages", input, { signal: pageSignal });
    },
  });
  const dated = messages.map((message) => ({ ...message, createdAt: message.createdAt ?? "" }));
  return peerConversations(dated).find((each) => each.peerBotId === peerBotId) ?? null;
}
