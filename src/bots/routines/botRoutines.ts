/**
 * The routines of each bot, as the server last told them, with what the user has changed since. No
 * answer that was asked for before a change can undo it, and no change reaches another space than
 * the one that it was made in.
 */
import { hashKey, useQuery } from "@tanstack/react-query";
import { useCallback, useState } from "react";
import { fetchFresh, queryClient, rpcQuery, writeSaved } from "@/client/cache/queryCache";
import { createQueuedSave, type QueuedSave } from "@/client/preferences/queuedSave";
import { rpc } from "@/client/rpc/rpc";
import { captureApiRequestContext } from "@/client/server/requestContext";
import { useFocusPoll } from "@/client/useFocusPoll";
import type { Routine } from "@/contract/bots/routines";
import { abortableDelay } from "@/shared/request/abort";

const ROUTINES_POLL_MS = 15_000;
const ROUTINES_RETRY_MS = 1_000;

/** The list as it is asked for now. Its key also names the server, the session and the space. */
function listOf(botId: string) {
  const { queryKey, queryFn } = rpcQuery("routines/list", { botId });
  return {
    queryKey,
    async queryFn(context: { signal: AbortSignal }): Promise<Routine[]> {
      try {
        return await queryFn(context);
      } catch (error) {
        await abortableDelay(ROUTINES_RETRY_MS, context.signal);
        if (context.signal.aborted) throw error;
        return queryFn(context);
      }
    },
  };
}

const hashOf = (botId: string) => hashKey(listOf(botId).queryKey);

/** Changes on their way to the server, by list. Reading the list has to wait for them. */
const writes = new Map<string, { count: number; isReloadWanted: boolean }>();

export async function loadBotRoutines(botId: string): Promise<void> {
  const written = writes.get(hashOf(botId));
  if (written) {
    written.isReloadWanted = true;
    return;
  }
  // What goes wrong stands in the cache, where the screens look.
  await fetchFresh(queryClient, listOf(botId), { reuse: true }).catch(() => {});
}

/** Gives what ends the write. */
function beginWrite(botId: string, hash: string): () => void {
  const written = writes.get(hash) ?? { count: 0, isReloadWanted: false };
  written.count += 1;
  writes.set(hash, written);
  return () => {
    written.count -= 1;
    if (written.count > 0) return;
    writes.delete(hash);
    if (written.isReloadWanted && hashOf(botId) === hash) void loadBotRoutines(botId);
  };
}

/** Where a change was made: the list, and the request context of that moment. */
function rememberList(botId: string) {
  const { queryKey } = listOf(botId);
  const hash = hashKey(queryKey);
  const context = captureApiRequestContext();
  // Whoever sends the change finds out.
  context.catch(() => {});
  return {
    hash,
    context,
    isCurrent: () => hashOf(botId) === hash,
    change: (update: (routines: Routine[]) => Routine[]) =>
      writeSaved<Routine[]>(queryClient, queryKey, (cached) => cached && update(cached)),
  };
}

interface Switch {
  queue: QueuedSave<boolean>;
  onError: (error: unknown) => void;
}

/** Routines that are being switched, by list and id. */
const switches = new Map<string, Switch>();

/** Shows the change at once and stores it; the last of several counts. */
export function setRoutineActive(
  botId: string,
  routine: Routine,
  active: boolean,
  onError: (error: unknown) => void,
) {
  const key = `${hashOf(botId)}\n${routine.id}`;
  const held = switches.get(key) ?? createSwitch(botId, routine, key);
  held.onError = onError;
  held.queue.update(active);
}

function createSwitch(botId: string, { id: routineId, active: before }: Routine, key: string) {
  const list = rememberList(botId);
  const merge = (changes: (held: Routine) => Partial<Routine>) =>
    list.change((routines) =>
      routines.map((each) => (each.id === routineId ? { ...each, ...changes(each) } : each)),
    );
  let endWrite = () => {};
  const queue = createQueuedSave(before, {
    onChange: (active) => void merge(() => ({ active })),
    async save(active) {
      const requestContext = await list.context;
      if (!list.isCurrent()) return;
      const stored = await rpc("routines/update", { routineId, active }, { requestContext });
      // By now the user may have switched it again.
      await merge((held) => ({ ...stored, active: held.active }));
    },
    onSavingChange(isSaving) {
      if (isSaving) {
        switches.set(key, held);
        endWrite = beginWrite(botId, list.hash);
      } else {
        switches.delete(key);
        endWrite();
      }
    },
    onError: (error) => list.isCurrent() && held.onError(error),
  });
  const held: Switch = { queue, onError: () => {} };
  return held;
}

export async function removeBotRoutine(botId: string, routineId: string): Promise<void> {
  const list = rememberList(botId);
  const endWrite = beginWrite(botId, list.hash);
  try {
    // An answer that is on its way would bring the routine back.
    await queryClient.cancelQueries({ queryKey: listOf(botId).queryKey, exact: true });
    const requestContext = await list.context;
    if (!list.isCurrent()) return;
    await rpc("routines/remove", { routineId }, { requestContext });
    await list.change((routines) => routines.filter(({ id }) => id !== routineId));
  } finally {
    endWrite();
  }
}

/** Routines of the same moment, or of no known one, keep an order by their ids. */
const oldestFirst = (routines: readonly Routine[]): Routine[] =>
  [...routines].sort(
    (a, b) => Date.parse(a.createdAt) - Date.parse(b.createdAt) || (a.id < b.id ? -1 : 1),
  );

/** The bot's routines, the oldest first, read again whenever the screen comes to the front. */
export function useBotRoutines(botId: string, { poll = true } = {}) {
  const [shownAt] = useState(Date.now);
  const load = useCallback(() => botId && loadBotRoutines(botId), [botId]);
  useFocusPoll(load, poll ? ROUTINES_POLL_MS : undefined);
  const { data, error, dataUpdatedAt, errorUpdatedAt } = useQuery(
    { ...listOf(botId), enabled: false, select: oldestFirst },
    queryClient,
  );
  return {
    routines: data,
    error,
    readSinceShown: dataUpdatedAt >= shownAt,
    failedSinceShown: errorUpdatedAt >= shownAt && errorUpdatedAt > dataUpdatedAt,
  };
}
