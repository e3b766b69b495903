/**
 * Edits a bot. Its name and notifications are stored at once, each behind what is shown; all else
 * waits for "Save", which sends only what has changed.
 */
import { useState } from "react";
import { errorText } from "@/client/errors/errorText";
import { createQueuedSave } from "@/client/preferences/queuedSave";
import { rpc } from "@/client/rpc/rpc";
import { useVisit } from "@/client/useVisit";
import type { Bot } from "@/contract/bots/bots";
import { t } from "@/i18n/translate";
import { goBack } from "@/ui/navigation/goBack";
import { tellNotifyChange } from "./tellNotifyChange";
import { useBotModel } from "./useBotModel";

type Edited = Pick<Bot, "color" | "instructions" | "description" | "autoSpeak">;

export function useBotForm(loaded: Bot) {
  const { id: botId, threadId } = loaded;
  const visit = useVisit();
  const [bot, setBot] = useState(loaded);
  const [edited, setEdited] = useState<Edited>(loaded);
  const [saving, setSaving] = useState(false);
  const [error, setError] = useState<string>();
  const fail = (failure: unknown, fallback?: string) => setError(errorText(failure, fallback));
  const name = useSavedAtOnce(loaded.name, {
    save: (name) => rpc("bots/update", { botId, name }),
    onError: fail,
  });
  const notifies = useSavedAtOnce<boolean>(loaded.notifyOnFinish, {
    save: (notifyOnFinish) => rpc("bots/update", { botId, notifyOnFinish }),
    onSaved: (notify) => tellNotifyChange(threadId, notify),
    onError: fail,
  });
  const model = useBotModel(bot);
  const changes = { ...changesOf(bot, edited), ...model.changes };

  const save = async () => {
    if (saving) return;
    const isHere = visit();
    setSaving(true);
    setError(undefined);
    try {
      if (Object.keys(changes).length > 0) {
        const stored = await rpc("bots/update", { botId, ...changes });
        setBot((before) => ({ ...before, ...changes, ...stored }));
      }
      await Promise.all([name.flush(), notifies.flush()]);
      if (isHere()) goBack();
    } catch (failure) {
      fail(failure, t("Could not save bot"));
    } finally {
      setSaving(false);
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
  return {
    bot,
    edited,
    edit: (part: Partial<Edited>) => setEdited((before) => ({ ...before, ...part })),
    name,
    notifies,
    model,
    hasChanges: Object.keys(changes).length > 0,
    saving,
    error,
    setError,
    save,
    restoreInstructions,
    clearConversation,
  };
}

function changesOf(bot: Bot, { autoSpeak, color, instructions, description }: Edited) {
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

interface SaveOptions<T> {
  save: (value: T) => Promise<unknown>;
  onSaved?: (value: T) => Promise<void>;
  onError: (failure: unknown) => void;
}

function useSavedAtOnce<T>(initial: T, options: SaveOptions<T>) {
  const [value, onChange] = useState(initial);
  const [queue] = useState(() =>
    createQueuedSave(initial, { ...options, onChange: (next: T) => onChange(() => next) }),
  );
  return { value, update: queue.update, flush: queue.flush };
}
