/** What is known of a bot's computer, kept fresh while somebody looks at its page. */
import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import type { ComputerStatus } from "@/contract/bots/computer";
import { COMPUTER_HEARTBEAT_INTERVAL_MS } from "@/contract/bots/computerValues";
import { isRetryableError } from "@/shared/request/retry";
import { useAppForeground } from "@/ui/layout/loading";
import { createComputerRefresh } from "./computerRefresh";
import { readScreenUrl } from "./screen/screenUrl";

interface Known {
  status: ComputerStatus | null;
  screenUrl: string | null;
  /** The first status has been read, or could not be. */
  isReady: boolean;
  /** Why the first status could not be read. The next one clears it. */
  firstError?: string | undefined;
}
const NOTHING: Known = { status: null, screenUrl: null, isReady: false };

export type ComputerNow = ReturnType<typeof useComputerStatus>;

export function useComputerStatus(botId: string) {
  const [known, setKnown] = useState(NOTHING);
  const isInFront = useIsFocused();
  const isWatched = useAppForeground() && isInFront;
  const [refresh] = useState(() => {
    const learn = (news: Partial<Known>) => setKnown((before) => ({ ...before, ...news }));
    return createComputerRefresh({
      readStatus: () => rpc("computer/status", { botId }),
      readScreen: (attempts) =>
        readScreenUrl(() => rpc("computer/screenUrl", { botId }), { attempts }),
      onStatus: (status) => learn({ status, firstError: undefined }),
      onScreen: (screenUrl) => learn({ screenUrl }),
      onReady: () => learn({ isReady: true }),
      onInitialError: (error) => learn({ firstError: errorText(error) }),
    });
  });
  useEffect(() => {
    if (!botId) return;
    refresh.start();
    return refresh.dispose;
  }, [botId, refresh]);
  useEffect(() => {
    if (isWatched) refresh.resume();
    else refresh.pause();
  }, [isWatched, refresh]);

  const isRunning = known.status?.state === "running";
  useHeartbeat(botId, isRunning && isWatched);
  /** The bot gets another computer, of which nothing is known yet. */
  const forget = () => setKnown((before) => ({ ...before, status: null, screenUrl: null }));
  return { ...known, botId, isRunning, isWatched, refresh, forget };
}

/** Keeps the computer awake while somebody watches. */
function useHeartbeat(botId: string, isWatching: boolean) {
  useEffect(() => {
    if (!botId || !isWatching) return;
    const beat = () =>
      rpc("computer/heartbeat", { botId }).catch((error) => {
        if (!isRetryableError(error)) clearInterval(timer);
      });
    const timer = setInterval(beat, COMPUTER_HEARTBEAT_INTERVAL_MS);
    void beat();
    return () => clearInterval(timer);
  }, [botId, isWatching]);
}
