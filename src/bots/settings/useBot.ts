import { useEffect, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import type { Bot } from "@/contract/bots/bots";
import { t } from "@/i18n/translate";

/** An older server may leave these out. */
const DEFAULTS = { description: "", instructions: "", notifyOnFinish: true };

/** The bot as it was when its settings were opened: what the user then edits is compared with it. */
export function useBot(botId: string | undefined) {
  const [bot, setBot] = useState<Bot>();
  const [error, setError] = useState<string>();
  const [attempt, setAttempt] = useState(0);
  useEffect(() => {
    if (!botId) return;
    setError(undefined);
    let isWanted = true;
    rpc("bots/get", { botId }).then(
      (loaded) => isWanted && setBot(Object.assign({}, DEFAULTS, loaded)),
      (failure) => isWanted && setError(errorText(failure, t("Could not load bot"))),
    );
    return () => {
      isWanted = false;
    };
  }, [botId, attempt]);
  return { bot, error, retry: () => setAttempt(attempt + 1) };
}
