/**
 * Server reads that several screens share. A key names the server, the session and the space, so an
 * answer can never show under another one.
 */
import {
  CancelledError,
  focusManager,
  hashKey,
  notifyManager,
  QueryClient,
  type QueryFunctionContext,
  type QueryKey,
} from "@tanstack/react-query";
import type { ProcedureInput, ProcedurePath, ProcedureReply } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";
import { appState } from "@/platform/appState";
import { isUnauthorizedError } from "@/shared/request/retry";
import { retainEqual } from "@/shared/state/retainEqual";
import { rpc } from "../rpc/rpc";
import { currentApiBase } from "../server/apiBase";
import { captureApiRequestContext } from "../server/requestContext";
import { selectedSpaceId } from "../server/selectedSpace";
import { currentSessionGeneration } from "../session/sessionGeneration";

// Screens draw an answer when it comes, not a moment later.
notifyManager.setScheduler((tell) => tell());
// A phone's engine can't tell whether the app is in front.
focusManager.setEventListener((setFocused) => {
  const tell = () => setFocused(appState.current() === "active");
  tell();
  return appState.subscribe(tell);
});

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      staleTime: 30_000,
      gcTime: 30 * 60_000,
      refetchOnWindowFocus: false,
      retry: false,
      // A device that believes to be offline still reaches a server next door.
      networkMode: "always",
      structuralSharing: retainEqual,
    },
  },
});

export interface QueryDescription<T> {
  queryKey: QueryKey;
  queryFn(context: Pick<QueryFunctionContext, "signal">): Promise<T>;
}

const accountScope = () => [`server:${currentApiBase()}`, `session:${currentSessionGeneration()}`];

export const spaceScope = (spaceId?: string) => [
  ...accountScope(),
  `space:${spaceId ?? selectedSpaceId() ?? ""}`,
];

export function rpcQuery<P extends ProcedurePath>(
  procedure: P,
  input?: ProcedureInput<P>,
  spaceId?: string,
): QueryDescription<ProcedureReply<P>> {
  return scopedQuery(procedure, input, () => spaceScope(spaceId), spaceId);
}

/** For what belongs to the account and is the same in every space. */
export function accountRpcQuery<P extends ProcedurePath>(
  procedure: P,
  input?: ProcedureInput<P>,
): QueryDescription<ProcedureReply<P>> {
  return scopedQuery(procedure, input, accountScope);
}

/**
 * For what the account's other endpoints and files say. Changes outdate it by its name as if that were
 * the path of a procedure: "auth/passkeys", "kids/summary".
 */
export const accountQuery = <T>(name: string, read: () => Promise<T>): QueryDescription<T> => ({
  queryKey: [...accountScope(), name],
  queryFn: read,
});

/** Added to a query whose answer hardly ever changes by itself: it rests between two visits. */
export const seldomChanged = { staleTime: 5 * 60_000 };

function scopedQuery<P extends ProcedurePath>(
  procedure: P,
  input: ProcedureInput<P> | undefined,
  scope: () => string[],
  spaceId?: string,
): QueryDescription<ProcedureReply<P>> {
  const asked = scope();
  const checkScope = () => {
    const now = scope();
    if (asked.every((part, at) => part === now[at])) return;
    throw new Error(t("Something went wrong. Try again."));
  };
  return {
    queryKey: [...asked, procedure, input ?? {}],
    async queryFn({ signal }) {
      checkScope();
      const requestContext = await captureApiRequestContext(spaceId);
      const options = { signal, requestContext };
      const answer = await rpc(procedure, ...([input, options] as never)).catch(findOutWhatIsGone);
      checkScope();
      return answer;
    },
  };
}

/**
 * A refusal under a captured context decides nothing for the whole app. Asked without one, the server
 * says whether the session is over or the space is gone, and the app leaves it.
 */
async function findOutWhatIsGone(failure: unknown): Promise<never> {
  if (isUnauthorizedError(failure)) await rpc("spaces/list").catch(() => {});
  throw failure;
}

export const clearQueries = () => queryClient.clear();

/** An answer that has broken its screen would break it again. What other screens show stays. */
export const forgetUnusedAnswers = () =>
  queryClient.removeQueries({ predicate: (query) => query.getObserversCount() === 0 });

/** The newest fresh fetch of each key, while it runs. */
const freshFetches = new Map<string, Promise<unknown>>();

/**
 * Asks the server whatever is cached. An older fetch of the same key is aborted, and whoever waits
 * for it gets the newer answer; with `reuse` a fetch under way is joined instead.
 */
export async function fetchFresh<T>(
  cache: QueryClient,
  query: QueryDescription<T>,
  { reuse = false }: { reuse?: boolean } = {},
): Promise<T> {
  const fetch = () => cache.fetchQuery({ ...query, staleTime: 0 });
  if (reuse) return fetch();

  const hash = hashKey(query.queryKey);
  const own = cancelFetches(cache, query.queryKey).then(fetch);
  const settled: Promise<T> = own.catch((error: unknown): Promise<T> => {
    const newer = freshFetches.get(hash);
    if (error instanceof CancelledError && newer && newer !== settled) return newer as Promise<T>;
    throw error;
  });
  freshFetches.set(hash, settled);
  try {
    return await settled;
  } finally {
    if (freshFetches.get(hash) === settled) freshFetches.delete(hash);
  }
}

const cancelFetches = (cache: QueryClient, queryKey: QueryKey) =>
  cache.cancelQueries({ queryKey, exact: true });

/**
 * Puts a known answer into the cache. No fetch that began before can replace it. An update that
 * gives nothing leaves the cache as it is.
 */
export async function writeSaved<T>(
  cache: QueryClient,
  queryKey: QueryKey,
  update: T | ((cached: T | undefined) => T | undefined),
): Promise<void> {
  await cancelFetches(cache, queryKey);
  cache.setQueryData<T>(queryKey, update as never);
}
