/** The user, the catalogue and the connections, as last read. They are read again on each visit. */
import { hashKey, isCancelledError, useQuery } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { fetchFresh, queryClient, rpcQuery, writeSaved } from "@/client/cache/queryCache";
import { errorText } from "@/client/errors/errorText";
import { selectedSpaceId, subscribeSelectedSpace } from "@/client/server/selectedSpace";
import { useStore } from "@/client/useStore";
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import { t } from "@/i18n/translate";

/** Always the same lists: what is derived from them stays, too. */
const NO_MODELS: readonly ModelCatalogEntry[] = [];
const NO_CONNECTIONS: readonly ModelCredential[] = [];

/** Whoever comes back from connecting a provider finds it there, and need not wait for it. */
export const keepConnections = (spaceId: string | undefined, list: readonly ModelCredential[]) =>
  writeSaved(queryClient, rpcQuery("models/credentials", undefined, spaceId).queryKey, list);

export function useModelRecords(spaceId: string | undefined) {
  // Without a space of its own the screen follows the one that is selected.
  useStore({ subscribe: subscribeSelectedSpace, get: selectedSpaceId });
  const [error, setError] = useState<string>();
  const reads = () =>
    [
      rpcQuery("me", undefined, spaceId),
      rpcQuery("models/list", undefined, spaceId),
      rpcQuery("models/credentials", undefined, spaceId),
    ] as const;
  const [meRead, catalogRead, connectionsRead] = reads();
  const { data: me } = useQuery({ ...meRead, enabled: false }, queryClient);
  const { data: catalog = NO_MODELS } = useQuery({ ...catalogRead, enabled: false }, queryClient);
  const { data: connections = NO_CONNECTIONS } = useQuery(
    { ...connectionsRead, enabled: false },
    queryClient,
  );

  const latest = useRef(reads);
  latest.current = reads;
  const reload = useCallback(async (options?: { reuse: boolean }) => {
    const [me, catalog, connections] = latest.current();
    const isCurrent = () => hashKey(me.queryKey) === hashKey(latest.current()[0].queryKey);
    try {
      await Promise.all([
        fetchFresh(queryClient, me, options),
        fetchFresh(queryClient, catalog, options),
        fetchFresh(queryClient, connections, options),
      ]);
      setError(undefined);
    } catch (failure) {
      if (isCancelledError(failure) || !isCurrent()) return;
      setError(errorText(failure, t("Could not load model settings")));
    }
  }, []);

  /** Names the session and the space. Records of another one have to be read first. */
  const place = hashKey(meRead.queryKey);
  const loadedPlace = useRef<string>(undefined);
  const skipsNext = useRef(false);
  useFocusEffect(
    useCallback(() => {
      const isKnown = loadedPlace.current === place;
      const skips = skipsNext.current && isKnown;
      skipsNext.current = false;
      if (skips) return;
      void reload({ reuse: !isKnown });
      loadedPlace.current = place;
    }, [reload, place]),
  );
  /** For a screen in front that changes nothing here. */
  const skipNextReload = useCallback((skips: boolean) => {
    skipsNext.current = skips;
  }, []);
  const isFirstRead = !me || catalog === NO_MODELS || connections === NO_CONNECTIONS;
  return { me, catalog, connections, isFirstRead, error, reload, skipNextReload };
}
