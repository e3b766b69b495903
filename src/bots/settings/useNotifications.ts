/** Whether a bot may notify: shown at once, stored behind it, and told to the device. */
import { useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { afterChatNotifyChange } from "@/client/notifications/shownNotifications";
import { createQueuedSave } from "@/client/preferences/queuedSave";
import { rpc } from "@/client/rpc/rpc";
import { currentApiBase } from "@/client/server/apiBase";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { loadSessionToken } from "@/client/session/sessionToken";
import type { Bot } from "@/contract/bots/bots";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";

export function useNotifications({ id: botId, threadId, notifyOnFinish }: Bot) {
  const [notifies, show] = useState<boolean>(notifyOnFinish);
  const [queue] = useState(() =>
    createQueuedSave<boolean>(notifyOnFinish, {
      save: (value) => rpc("bots/update", { botId, notifyOnFinish: value }),
      onChange: show,
      onError: (error) =>
        dialogs.alert(t("Could not update notifications"), errorText(error, t("Try again."))),
      async onSaved(notify) {
        const token = await loadSessionToken();
        const space = selectedSpaceId() ?? "";
        await afterChatNotifyChange(currentApiBase(), token, space, { threadId, notify });
      },
    }),
  );
  return { notifies, setNotifies: queue.update };
}
