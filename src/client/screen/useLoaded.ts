/**
 * What a screen shows of the server: `useLoaded(rpcQuery("bots/get", { botId }))`. Each answer is
 * held once, so whatever shows it follows. It is read whenever the screen comes to the front, after
 * each change that touches it, and again by itself when the server could not be reached.
 */
import { hashKey, type QueryKey, type UseQueryOptions } from "@tanstack/react-query";
import { useMemo } from "react";
import { isForeignAnswer, isServerUnreachable } from "@/shared/failures/failureKinds";
import { errorStatus, isRetryableError } from "@/shared/request/retry";
import { afterSaves, save, show } from "../cache/answers";
import { type QueryDescription, queryClient } from "../cache/queryCache";
import { errorText } from "../errors/errorText";
import { usePlace } from "../server/usePlaceKey";
import { sessionSettled } from "../session/sessionToken";
import { useObserved } from "./useObserved";

const UNREACHABLE_RETRY_MS = 15_000;
const BROKEN_RETRY_MS = 60_000;

/** Somebody else may have answered in its place, such as a hotel's network until one has signed in. */
const hasMissedServer = (error: unknown) => isServerUnreachable(error) || isForeignAnswer(error);

/** How soon something is read again by itself. What the server has refused waits for "Retry". */
export function retryPause({ state }: { state: { error: unknown } }): number | false {
  if (hasMissedServer(state.error)) return UNREACHABLE_RETRY_MS;
  const hasStatus = errorStatus(state.error) !== undefined;
  return hasStatus && isRetryableError(state.error) && BROKEN_RETRY_MS;
}

/** What a read may give: null for what isn't there. */
export type Known = NonNullable<unknown> | null;

export type Loaded<T extends Known> = ReturnType<typeof useLoaded<T>>;

/** Whether an answer has come, be it a failure. */
export const isAnswered = ({ data, error }: { data?: unknown; error?: string | undefined }) =>
  data !== undefined || error !== undefined;

type Parts = Record<string, Pick<Loaded<Known>, "data" | "error" | "reload">>;
type Whole<P extends Parts> = { [Name in keyof P]: Exclude<P[Name]["data"], undefined> };

/** Several answers that a page shows together. There is nothing to show until all are there. */
export function together<P extends Parts>(parts: P) {
  const all = Object.values(parts);
  const answers = Object.entries(parts).map(([name, { data }]) => [name, data]);
  return {
    data: answers.every(([, data]) => data !== undefined)
      ? (Object.fromEntries(answers) as Whole<P>)
      : undefined,
    error: all.find(({ error }) => error !== undefined)?.error,
    reload: async () => void (await Promise.all(all.map(({ reload }) => reload()))),
  };
}

/**
 * A query may say how often it is read, how often it is tried, and for how long an answer rests until
 * another visit reads it again.
 */
type Read<T> = QueryDescription<T> &
  Pick<UseQueryOptions<T>, "retry" | "retryDelay"> & {
    staleTime?: number;
    refetchInterval?: number | false | ((held: T | undefined) => number | false);
    /** False while there is nothing to read. */
    enabled?: boolean;
  };

export function useLoaded<T extends Known>(query: Read<T>, fallback?: string) {
  // Elsewhere the same question has another answer.
  usePlace();
  const { queryKey } = useStableKey(query);
  const before = useMemo(() => queryClient.getQueryState(queryKey), [queryKey]);
  const shown = { isFresh: false, tellsFresh: false };
  const options: UseQueryOptions<T> = {
    staleTime: 0,
    ...(query as object),
    queryKey,
    queryFn: async (context) => {
      await Promise.all([afterSaves(query), sessionSettled()]);
      if (context.signal.aborted) throw new Error("A newer read has begun");
      return query.queryFn(context);
    },
    refetchOnMount: query.staleTime ? true : "always",
    refetchInterval: (read) => {
      const { refetchInterval = false } = query;
      const usual =
        typeof refetchInterval === "function" ? refetchInterval(read.state.data) : refetchInterval;
      const pause = retryPause(read);
      return pause && usual ? Math.min(pause, usual) : pause || usual;
    },
    refetchOnWindowFocus: ({ state }) => hasMissedServer(state.error) && "always",
    placeholderData: keepInFirstSpace(query),
    // Most answers say what is shown already. Then only a page is drawn that waits for a fresh one.
    notifyOnChangeProps: () =>
      shown.tellsFresh && !shown.isFresh ? ["data", "error", "dataUpdatedAt"] : ["data", "error"],
  };
  const { data, error, dataUpdatedAt, errorUpdatedAt, refetch } = useObserved(options);
  const actions = useMemo(() => {
    const answer = { queryKey };
    const reload = async () => {
      void queryClient.cancelQueries({ queryKey, exact: true });
      await refetch();
    };
    return {
      reload,
      show: (next: T | ((held: T) => T)) => show<T>(answer, next),
      /** Shows what an earlier visit has kept, until the server's first answer comes. */
      showSaved: (data: T) => queryClient.setQueryData<T>(queryKey, (held) => held ?? data),
      save: (next: T | ((held: T) => T), send: () => Promise<unknown>) =>
        save<T>(answer, next, send),
      /** Sends a change, and reads what the server has made of it. `next` shows at once. */
      async change(send: () => Promise<unknown>, next?: T) {
        await (next === undefined ? send() : save<T>(answer, next, send));
        await reload();
      },
    };
  }, [queryKey, refetch]);
  shown.isFresh =
    data !== undefined && dataUpdatedAt > 0 && dataUpdatedAt !== before?.dataUpdatedAt;
  return {
    data: data as T | undefined,
    error:
      error && errorUpdatedAt !== before?.errorUpdatedAt ? errorText(error, fallback) : undefined,
    /** Whether the server has answered since the screen opened. Forms begin with such an answer. */
    get isFresh() {
      shown.tellsFresh = true;
      return shown.isFresh;
    },
    ...actions,
  };
}

/** Each drawing names its query anew, mostly the same one. */
function useStableKey({ queryKey }: QueryDescription<unknown>): { queryKey: QueryKey } {
  const hash = hashKey(queryKey);
  return useMemo(() => ({ queryKey: JSON.parse(hash) }), [hash]);
}

/** The space that is selected first is the one in which the page began. */
function keepInFirstSpace({ queryKey }: QueryDescription<unknown>): never {
  const inNoSpace = queryKey.map((part) => (String(part).startsWith("space:") ? "space:" : part));
  const keep = (held: unknown, before?: { queryKey: QueryKey }) =>
    before && hashKey(before.queryKey) === hashKey(inNoSpace) ? held : undefined;
  return keep as never;
}
