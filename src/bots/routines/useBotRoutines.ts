/** The routines of a bot, the oldest first, and what the user changes about them. */
import { useMemo, useRef } from "react";
import { rpcQuery } from "@/client/cache/queryCache";
import { alertFailure } from "@/client/errors/alertFailure";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/screen/useLoaded";
import { rememberPlace } from "@/client/server/place";
import { captureApiRequestContext } from "@/client/server/requestContext";
import type { Routine } from "@/contract/bots/routines";
import { t } from "@/i18n/translate";

const POLL_MS = 15_000;
const RETRY_MS = 1_000;

/** Routines of the same moment, or of no known one, keep an order by their ids. */
const oldestFirst = (routines: readonly Routine[]): Routine[] =>
  [...routines].sort(
    (a, b) => Date.parse(a.createdAt) - Date.parse(b.createdAt) || (a.id < b.id ? -1 : 1),
  );

export function useBotRoutines(botId: string, fallback = t("Could not load routines")) {
  const loaded = useLoaded(
    {
      ...rpcQuery("routines/list", { botId }),
      enabled: botId !== "",
      retry: 1,
      retryDelay: RETRY_MS,
      refetchInterval: POLL_MS,
    },
    fallback,
  );
  const { data, save, show } = loaded;
  /** The last switch of each routine: of several quick ones it alone counts. */
  const switches = useRef(new Map<string, object>()).current;

  const setActive = async (routine: Routine, active: boolean) => {
    const { id: routineId } = routine;
    const own = {};
    switches.set(routineId, own);
    const isLast = () => switches.get(routineId) === own;
    const isSamePlace = rememberPlace();
    // The change may have to wait for others, and by then another space be selected.
    const context = captureApiRequestContext();
    const send = async () => {
      const requestContext = await context;
      if (isLast()) await rpc("routines/update", { routineId, active }, { requestContext });
    };
    const change = (held: Routine[]) =>
      held.map((each) => (each.id === routineId ? { ...each, active } : each));
    try {
      await save(change, send);
    } catch (failure) {
      if (isLast() && isSamePlace()) alertFailure(t("Could not update routine"), failure);
    }
  };
  const remove = async (routineId: string) => {
    await rpc("routines/remove", { routineId });
    show((held) => held.filter(({ id }) => id !== routineId));
  };
  return {
    ...loaded,
    routines: useMemo(() => data && oldestFirst(data), [data]),
    setActive,
    remove,
  };
}
