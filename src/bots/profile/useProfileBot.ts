/** The bot on its profile, read again whenever the screen comes to the front. */
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { tellNotifyChange } from "@/client/notifications/tellNotifyChange";
import { createQueuedSave } from "@/client/preferences/queuedSave";
import { rpc } from "@/client/rpc/rpc";
import type { Bot } from "@/contract/bots/bots";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";

export function useProfileBot(botId: string) {
  const [bot, setBot] = useState<Bot>();
  const [error, setError] = useState<string>();
  const [attempt, setAttempt] = useState(0);
  const threadId = useRef("");
  /** Counts the starts and the ends of saving, and so is odd while something is being saved. */
  const turns = useRef(0);
  const [notifies] = useState(() =>
    createQueuedSave<boolean>(true, {
      save: (notifyOnFinish) => rpc("bots/update", { botId, notifyOnFinish }),
      onChange: (notifyOnFinish) => setBot((held) => held && { ...held, notifyOnFinish }),
      onSavingChange: () => {
        turns.current += 1;
      },
      onSaved: (notify) => tellNotifyChange(threadId.current, notify),
      onError: (error) =>
        dialogs.alert(t("Could not update notifications"), errorText(error, t("Try again."))),
    }),
  );
  useFocusEffect(
    useCallback(() => {
      if (!botId) return;
      let isFocused = true;
      const asked = turns.current;
      const show = (loaded: Bot) => {
        if (!isFocused) return;
        setError(undefined);
        threadId.current = loaded.threadId;
        // An answer that crossed a save may still hold the switch as it was before.
        const isStale = asked % 2 === 1 || asked !== turns.current;
        if (!isStale) notifies.reset(loaded.notifyOnFinish);
        setBot((held) =>
          isStale && held ? { ...loaded, notifyOnFinish: held.notifyOnFinish } : loaded,
        );
      };
      rpc("bots/get", { botId }).then(
        show,
        (failure) => isFocused && setError(errorText(failure, t("Could not load bot"))),
      );
      return () => {
        isFocused = false;
      };
    }, [botId, notifies, attempt]),
  );
  return { bot, error, retry: () => setAttempt(attempt + 1), setNotifies: notifies.update };
}
