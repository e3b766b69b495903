/**
 * Routines and connected apps to mention. They are loaded when the user first types an "@", and
 * belong to the server, session and space in which they were asked for.
 */
import { useCallback, useEffect, useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import { rememberPlace } from "@/client/server/place";
import { captureApiRequestContext } from "@/client/server/requestContext";
import { usePlace } from "@/client/server/usePlaceKey";
import type { Routine } from "@/contract/bots/routines";
import type { RosterBot } from "@/messages/types";
import { type ConnectorCandidate, mentionConnectorsFrom } from "@/shared/composer/mentionOptions";
import { createRoutineMentionBatcher } from "@/shared/thread/routineMentions";

export type NamedRoutine = Routine & { botName: string };

interface Catalog {
  scope: string;
  /** The first wish to mention somebody. What is loaded for an earlier one is dropped. */
  activation: object | undefined;
  routines: NamedRoutine[];
  connectors: ConnectorCandidate[];
}

const emptyCatalog = (scope: string): Catalog => ({
  scope,
  activation: undefined,
  routines: [],
  connectors: [],
});

export function useThreadMentionCatalog(bots: readonly RosterBot[]) {
  const scope = usePlace();
  const [held, setCatalog] = useState(() => emptyCatalog(scope));
  if (held.scope !== scope) setCatalog(emptyCatalog(scope));
  const catalog = held.scope === scope ? held : emptyCatalog(scope);
  const { activation, routines, connectors } = catalog;

  const onMentionRequested = useCallback(() => {
    setCatalog((current) =>
      current.scope === scope && !current.activation ? { ...current, activation: {} } : current,
    );
  }, [scope]);

  useEffect(() => {
    if (!activation) return;
    const write = (change: Partial<Catalog>) =>
      setCatalog((current) =>
        current.scope === scope && current.activation === activation
          ? { ...current, ...change }
          : current,
      );
    const controller = new AbortController();
    void loadCatalog(bots, controller, write);
    return () => controller.abort();
  }, [activation, scope, bots]);

  return { routines, connectors, onMentionRequested };
}

async function loadCatalog(
  bots: readonly RosterBot[],
  controller: AbortController,
  write: (change: Partial<Catalog>) => void,
) {
  if (bots.length === 0) return write({ routines: [], connectors: [] });
  const { signal } = controller;
  const isSamePlace = rememberPlace();
  const isCurrent = () => {
    if (signal.aborted) return false;
    if (isSamePlace()) return true;
    controller.abort();
    write({ activation: undefined, routines: [], connectors: [] });
    return false;
  };
  let hasFailed = false;
  /** Without an answer, the list stays empty and the next wish loads again. */
  const orNothing = <T>(answer: Promise<T[]>): Promise<T[]> =>
    answer.catch(() => {
      hasFailed = true;
      return [];
    });
  try {
    const requestContext = await captureApiRequestContext();
    if (!isCurrent()) return;
    const options = { signal, requestContext };
    const ask = <T>(call: () => Promise<T>) =>
      isCurrent() ? call() : Promise.reject(new Error("Request aborted."));
    const routinesOf = createRoutineMentionBatcher(
      (botIds, own) =>
        ask(() => rpc("routines/listForMentions", { botIds }, { requestContext, signal: own })),
      (botId, own = signal) =>
        ask(() => rpc("routines/list", { botId }, { requestContext, signal: own })),
    );
    const loadRoutines = async () => {
      const lists = await Promise.all(
        bots.map(async ({ id, name }) =>
          (await orNothing(routinesOf(id, signal))).map((each) => ({ ...each, botName: name })),
        ),
      );
      if (isCurrent()) write({ routines: lists.flat() });
    };
    const loadConnectors = async () => {
      const [connections, items] = await Promise.all([
        orNothing(rpc("connections/list", {}, options)),
        orNothing(rpc("connections/catalog", {}, options)),
      ]);
      if (isCurrent()) write({ connectors: mentionConnectorsFrom(connections, items) });
    };
    await Promise.all([loadRoutines(), loadConnectors()]);
  } catch {
    hasFailed = true;
  }
  if (hasFailed && isCurrent()) write({ activation: undefined });
}
