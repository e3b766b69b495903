/**
 * Edits a bot. Its name, notifications and permissions are stored at once, each behind what is
 * shown; all else waits for "Save", which sends only what has changed.
 */
import { useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { tellNotifyChange } from "@/client/notifications/tellNotifyChange";
import { createQueuedSave } from "@/client/preferences/queuedSave";
import { rpc } from "@/client/rpc/rpc";
import { useOneAtATime } from "@/client/useOneAtATime";
import { useVisit } from "@/client/useVisit";
import type { Bot } from "@/contract/bots/bots";
import { t } from "@/i18n/translate";
import { goBack } from "@/ui/navigation/goBack";
import { exportBot } from "./exportBot";
import { useBotModel } from "./useBotModel";
import { useDeviceVoice } from "./useDeviceVoice";

type Edited = Pick<Bot, "color" | "instructions" | "description" | "computerMode" | "autoSpeak">;

/** Another computer may have to start first. */
const COMPUTER_TIMEOUT_MS = 120_000;

export function useBotForm(loaded: Bot) {
  const { id: botId } = loaded;
  const [bot, setBot] = useState(loaded);
  const [edited, setEdited] = useState<Edited>(loaded);
  const [error, setError] = useState<string>();
  const fail = (failure: unknown, fallback?: string) => setError(errorText(failure, fallback));
  const atOnce = useSavedAtOnce(loaded, fail);
  const model = useBotModel(bot);
  // Read before anybody opens the fold in which it stands.
  const voice = useDeviceVoice(botId, atOnce.name.value, setError);
  const visit = useVisit();
  const { busy: saving, run } = useOneAtATime();
  const changes = { ...changesOf(bot, edited), ...model.changes };
  const { computerMode: mode } = edited;
  const movesComputer = mode !== bot.computerMode;

  const save = () =>
    run(async () => {
      setError(undefined);
      const isHere = visit();
      try {
        if (movesComputer) {
          await rpc("bots/setComputer", { botId, mode }, { timeoutMs: COMPUTER_TIMEOUT_MS });
          setBot((before) => ({ ...before, computerMode: mode }));
        }
        if (Object.keys(changes).length > 0) {
          const stored = await rpc("bots/update", { botId, ...changes });
          setBot((before) => ({ ...before, ...changes, ...stored }));
        }
        await Promise.all(Object.values(atOnce).map(({ flush }) => flush()));
        if (isHere()) goBack();
      } catch (failure) {
        fail(failure, t("Could not save bot"));
      }
    });
  const restoreInstructions = async (versionId: string) => {
    try {
      const expectedInstructions = bot.instructions;
      const input = { botId, versionId, expectedInstructions };
      const restored = await rpc("bots/restoreInstructions", input);
      setBot(restored);
      setEdited((before) => ({ ...before, instructions: restored.instructions }));
    } catch (failure) {
      fail(failure);
    }
  };
  const clearConversation = async () => {
    const isHere = visit();
    try {
      await rpc("threads/clear", { botId });
      if (isHere()) goBack();
    } catch (failure) {
      fail(failure);
    }
  };
  return {
    ...atOnce,
    bot,
    edited,
    edit: (part: Partial<Edited>) => setEdited((before) => ({ ...before, ...part })),
    model,
    voice,
    hasChanges: movesComputer || Object.keys(changes).length > 0,
    saving,
    error,
    setError,
    save,
    restoreInstructions,
    clearConversation,
    exportAll: () => exportBot({ id: botId, name: atOnce.name.value }).catch(fail),
  };
}

function changesOf(bot: Bot, { color, instructions, description, autoSpeak }: Edited) {
  const described = description.trim();
  return {
    ...(color !== bot.color && { color }),
    ...(autoSpeak !== bot.autoSpeak && { autoSpeak }),
    ...(described !== bot.description && { description: described }),
    // The server refuses when somebody else has changed them meanwhile.
    ...(instructions !== bot.instructions && {
      instructions,
      expectedInstructions: bot.instructions,
    }),
  };
}

function useSavedAtOnce(loaded: Bot, onError: (failure: unknown, fallback?: string) => void) {
  const { id: botId, threadId, crossSpaceCommunication = false, fleetManagement = false } = loaded;
  const onPermissionError = (failure: unknown) => onError(failure, t("Could not save bot"));
  return {
    name: useQueued(loaded.name, {
      save: (name) => rpc("bots/update", { botId, name }),
      onError,
    }),
    notifies: useQueued<boolean>(loaded.notifyOnFinish, {
      save: (notifyOnFinish) => rpc("bots/update", { botId, notifyOnFinish }),
      onSaved: (notify) => tellNotifyChange(threadId, notify),
      onError,
    }),
    crossesSpaces: useQueued<boolean>(crossSpaceCommunication, {
      save: (crossSpaceCommunication) => rpc("bots/update", { botId, crossSpaceCommunication }),
      onError: onPermissionError,
    }),
    managesFleet: useQueued<boolean>(fleetManagement, {
      save: (fleetManagement) => rpc("bots/update", { botId, fleetManagement }),
      onError: onPermissionError,
    }),
  };
}

interface SaveOptions<T> {
  save: (value: T) => Promise<unknown>;
  onSaved?: (value: T) => Promise<void>;
  onError: (failure: unknown) => void;
}

function useQueued<T>(initial: T, options: SaveOptions<T>) {
  const [value, onChange] = useState(initial);
  const [queue] = useState(() =>
    createQueuedSave(initial, { ...options, onChange: (next: T) => onChange(() => next) }),
  );
  return { value, update: queue.update, flush: queue.flush };
}
