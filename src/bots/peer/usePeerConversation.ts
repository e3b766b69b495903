import { useCallback, useEffect, useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import {
  loadPeerHistory,
  type PeerConversation,
  peerConversations,
} from "@/shared/thread/peerHistory";

type Loaded = "loading" | "failed" | { conversation: PeerConversation | undefined };

/** Reads the whole chat of a bot for what it has written to another one. */
export function usePeerConversation(botId: string, peerBotId: string) {
  const [loaded, setLoaded] = useState<Loaded>("loading");
  const [attempt, setAttempt] = useState({});
  // Each attempt reads it anew.
  useEffect(() => {
    if (!botId || !peerBotId) return;
    const { signal, abort } = createAbort();
    setLoaded("loading");
    readConversation(botId, peerBotId, signal).then(
      (conversation) => signal.aborted || setLoaded({ conversation }),
      () => signal.aborted || setLoaded("failed"),
    );
    return abort;
  }, [botId, peerBotId, attempt]);
  return { loaded, retry: useCallback(() => setAttempt({}), []) };
}

function createAbort() {
  const controller = new AbortController();
  return { signal: controller.signal, abort: () => controller.abort() };
}

async function readConversation(botId: string, peerBotId: string, signal: AbortSignal) {
  const messages = await loadPeerHistory({
    signal,
    loadPage: (before, pageSignal) => {
      const input = { botId, includePeerRuns: true, ...(before !== undefined && { before }) };
      return rpc("threads/messages", input, { signal: pageSignal });
    },
  });
  const dated = messages.map((message) => ({ ...message, createdAt: message.createdAt ?? "" }));
  return peerConversations(dated).find((each) => each.peerBotId === peerBotId);
}
