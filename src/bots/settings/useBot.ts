import { useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import type { Bot } from "@/contract/bots/bots";
import { t } from "@/i18n/translate";

/** The bot as the server has it, asked for again each time its screen comes to the front. */
export function useBot(botId: string | undefined) {
  const [bot, setBot] = useState<Bot>();
  const [error, setError] = useState<string>();
  useFocusEffect(
    useCallback(() => {
      if (!botId) return;
      let isFocused = true;
      rpc("bots/get", { botId }).then(
        (loaded) => isFocused && setBot(loaded),
        (failure) => isFocused && setError(errorText(failure, t("Could not load bot"))),
      );
      return () => {
        isFocused = false;
      };
    }, [botId]),
  );
  return { bot, error };
}
