/**
 * Edits a bot. Its name, notifications and permissions are stored at once, each behind what is
 * shown; all else waits for "Save", which sends only what has changed.
 */
import { useState, useSyncExternalStore } from "react";
import { errorText } from "@/client/errors/errorText";
import { tellNotifyChange } from "@/client/notifications/tellNotifyChange";
import { createQueuedSave } from "@/client/preferences/queuedSave";
import { rpc } from "@/client/rpc/rpc";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useVisit } from "@/client/screen/useVisit";
import type { Bot } from "@/contract/bots/bots";
import { t } from "@/i18n/translate";
import { createStore } from "@/shared/state/store";
import { goBack } from "@/ui/navigation/goBack";
import { useLeaveQuestion } from "@/ui/navigation/useLeaveQuestion";
import { exportBot } from "./exportBot";
import { useBotModel } from "./useBotModel";
import { useDeviceVoice } from "./useDeviceVoice";

type Edited = Pick<Bot, "color" | "instructions" | "description" | "computerMode" | "autoSpeak">;

/** Another computer may have to start first. */
const COMPUTER_TIMEOUT_MS = 120_000;

export function useBotForm(loaded: Bot) {
  const { id: botId } = loaded;
  /** What the server holds, as far as whoever edits it has seen it. */
  const [bot, setBot] = useState(loaded);
  const [edits] = useState(() => createStore<Partial<Edited>>({}));
  const [error, setError] = useState<string>();
  const fail = (failure: unknown, fallback?: string) => setError(errorText(failure, fallback));
  const atOnce = useSavedAtOnce(loaded, fail);
  const model = useBotModel(bot);
  // The voice is read before anybody opens the fold in which it stands.
  const voice = useDeviceVoice(botId, atOnce.name.value, setError);
  const visit = useVisit();
  const { busy: saving, run } = useOneAtATime();
  const changesNow = () => ({ ...changesOf(bot, edits.get()), ...model.changes });
  const hasChanges = useSyncExternalStore(
    edits.subscribe,
    () => Object.keys(changesNow()).length > 0,
  );
  // A stored model may count as changed by itself, where the catalogue has another name for it.
  const isEdited = useSyncExternalStore(
    edits.subscribe,
    () => model.isPicked || Object.keys(edits.get()).length > 0,
  );
  const leave = useLeaveQuestion(hasChanges && isEdited);

  /** After a failure the server is asked: it may have stored the changes, or hold others by now. */
  const store = async (part: Partial<Bot>, send: () => Promise<Partial<Bot>>) => {
    const stored = await send().catch(async (failure) => {
      const now = await rpc("bots/get", { botId }).catch(() => undefined);
      if (now) setBot((before) => ({ ...before, ...now }));
      if (now && holds(now, part)) return now;
      throw failure;
    });
    setBot((before) => ({ ...before, ...part, ...stored }));
  };
  const save = () =>
    run(async () => {
      setError(undefined);
      const queues = Object.values(atOnce);
      for (const { forgetFailure } of queues) forgetFailure();
      const isHere = visit();
      try {
        const { computerMode, ...changes } = changesNow();
        if (computerMode) {
          const input = { botId, mode: computerMode };
          const options = { timeoutMs: COMPUTER_TIMEOUT_MS };
          await store({ computerMode }, () => rpc("bots/setComputer", input, options));
        }
        if (Object.keys(changes).length > 0) {
          // The server refuses when somebody else has changed the instructions meanwhile.
          const seen = "instructions" in changes && { expectedInstructions: bot.instructions };
          await store(changes, () => rpc("bots/update", { botId, ...changes, ...seen }));
        }
        await Promise.all(queues.map(({ flush }) => flush()));
        if (isHere()) leave();
      } catch (failure) {
        fail(failure, t("Could not save bot"));
      }
    });
  const restoreInstructions = async (versionId: string) => {
    try {
      const expectedInstructions = bot.instructions;
      const input = { botId, versionId, expectedInstructions };
      setBot(await rpc("bots/restoreInstructions", input));
      const { instructions, ...others } = edits.get();
      edits.set(others);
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
    edits,
    edit: (part: Partial<Edited>) => edits.set({ ...edits.get(), ...part }),
    model,
    voice,
    hasChanges,
    saving,
    error,
    setError,
    save,
    restoreInstructions,
    clearConversation,
    exportAll: () => exportBot({ id: botId, name: atOnce.name.value }).catch(fail),
  };
}

export type BotForm = ReturnType<typeof useBotForm>;

/** One value as it is edited. A key in a long text draws only its readers, not the whole form. */
export const useEdited = <Name extends keyof Edited>({ bot, edits }: BotForm, name: Name) =>
  useSyncExternalStore(edits.subscribe, () => withEdits(bot, edits.get())[name]);

const withEdits = (bot: Bot, edits: Partial<Edited>): Edited => ({ ...bot, ...edits });

function changesOf(bot: Bot, edits: Partial<Edited>) {
  const { color, instructions, description, computerMode, autoSpeak } = withEdits(bot, edits);
  const described = description.trim();
  return {
    ...(color !== bot.color && { color }),
    ...(computerMode !== bot.computerMode && { computerMode }),
    ...(autoSpeak !== bot.autoSpeak && { autoSpeak }),
    ...(described !== bot.description && { description: described }),
    ...(instructions !== bot.instructions && { instructions }),
  };
}

/** The server trims what it stores. */
const trimmed = (value: unknown) => (typeof value === "string" ? value.trim() : value);

const holds = (bot: Bot, changes: Partial<Bot>) =>
  (Object.keys(changes) as (keyof Bot)[]).every(
    (name) => trimmed(bot[name]) === trimmed(changes[name]),
  );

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
  return {
    value,
    update: queue.update,
    flush: queue.flush,
    /** A failure that was told is not told again with the next "Save". */
    forgetFailure: () => queue.reset(value),
  };
}
