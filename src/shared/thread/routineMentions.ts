/**
 * Loads the routines of many bots at once for the mention picker. Whoever asks gets a promise for
 * its own bot; all that ask in the same turn share a few requests.
 */
import { ROUTINE_MENTION_BATCH_MAX } from "@/contract/bots/botValues";

const SINGLE_LOADS = 4;

type LoadBatch<R> = (
  botIds: string[],
  signal: AbortSignal,
) => Promise<readonly { botId: string; routines: R }[]>;
type LoadOne<R> = (botId: string, signal?: AbortSignal) => Promise<R>;

interface Entry<R> {
  botId: string;
  signal: AbortSignal | undefined;
  resolve(routines: R): void;
  reject(reason: unknown): void;
}

const abortReason = (signal: AbortSignal) => signal.reason ?? new Error("Request aborted.");

export function createRoutineMentionBatcher<R>(loadBatch: LoadBatch<R>, loadOne: LoadOne<R>) {
  const watch = createAbortWatch<R>();
  let pending: Entry<R>[] = [];

  const flush = async () => {
    const entries = pending;
    pending = [];
    try {
      await loadAll(entries, loadBatch, loadOne);
    } catch (error) {
      for (const entry of entries) entry.reject(error);
    }
  };

  return (botId: string, signal?: AbortSignal): Promise<R> => {
    if (signal?.aborted) return Promise.reject(abortReason(signal));
    return new Promise<R>((resolve, reject) => {
      pending.push(watch({ botId, signal, resolve, reject }));
      if (pending.length === 1) queueMicrotask(flush);
    });
  };
}

/** Rejects an entry as soon as its caller gives up. One listener serves all entries of a signal. */
function createAbortWatch<R>() {
  const waiting = new Map<AbortSignal, { entries: Set<Entry<R>>; abort: () => void }>();

  return (entry: Entry<R>): Entry<R> => {
    const { signal } = entry;
    if (!signal) return entry;
    const watched = waiting.get(signal) ?? { entries: new Set(), abort: () => {} };
    const settle = (give: () => void) => {
      watched.entries.delete(own);
      if (watched.entries.size === 0 && waiting.get(signal) === watched) {
        signal.removeEventListener("abort", watched.abort);
        waiting.delete(signal);
      }
      give();
    };
    const own: Entry<R> = {
      ...entry,
      resolve: (routines) => settle(() => entry.resolve(routines)),
      reject: (reason) => settle(() => entry.reject(reason)),
    };
    if (!waiting.has(signal)) {
      watched.abort = () => {
        for (const each of [...watched.entries]) each.reject(abortReason(signal));
      };
      signal.addEventListener("abort", watched.abort, { once: true });
      waiting.set(signal, watched);
    }
    watched.entries.add(own);
    return own;
  };
}

const isWanted = ({ signal }: Entry<unknown>) => !signal?.aborted;

async function loadAll<R>(entries: Entry<R>[], loadBatch: LoadBatch<R>, loadOne: LoadOne<R>) {
  const wanted = entries.filter(isWanted);
  if (wanted.length <= SINGLE_LOADS) return loadSingly(wanted, loadOne);
  for (let start = 0; start < wanted.length; start += ROUTINE_MENTION_BATCH_MAX) {
    const chunk = wanted.slice(start, start + ROUTINE_MENTION_BATCH_MAX).filter(isWanted);
    if (chunk.length > 0) await loadSingly(await loadChunk(chunk, loadBatch), loadOne);
  }
}

/** Asks for many bots in one request. Gives back the entries that it left without an answer. */
async function loadChunk<R>(chunk: Entry<R>[], loadBatch: LoadBatch<R>): Promise<Entry<R>[]> {
  const request = new AbortController();
  const signals = new Set(chunk.flatMap(({ signal }) => signal ?? []));
  const abortUnlessWanted = () => {
    if (!chunk.some(isWanted)) request.abort();
  };
  for (const signal of signals) signal.addEventListener("abort", abortUnlessWanted);
  try {
    const botIds = [...new Set(chunk.map(({ botId }) => botId))];
    const answers = await loadBatch(botIds, request.signal);
    const routines = new Map(answers.map((answer) => [answer.botId, answer.routines]));
    return chunk.filter((entry) => {
      const found = routines.get(entry.botId);
      if (found !== undefined) entry.resolve(found);
      return found === undefined;
    });
  } catch {
    return chunk;
  } finally {
    for (const signal of signals) signal.removeEventListener("abort", abortUnlessWanted);
  }
}

async function loadSingly<R>(entries: readonly Entry<R>[], loadOne: LoadOne<R>) {
  const queue = entries.values();
  const work = async () => {
    for (const { botId, signal, resolve, reject } of queue) {
      if (signal?.aborted) reject(abortReason(signal));
      else await loadOne(botId, signal).then(resolve, reject);
    }
  };
  await Promise.all(Array.from({ length: SINGLE_LOADS }, work));
}
