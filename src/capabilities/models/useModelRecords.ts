/** The user, the catalogue and the connections, as last read. They are read again on each visit. */
import { isCancelledError, useQuery } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { fetchFresh, queryClient, rpcQuery } from "@/client/cache/queryCache";
import { errorText } from "@/client/errors/errorText";
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import { t } from "@/i18n/translate";

/** Always the same lists: what is derived from them stays, too. */
const NO_MODELS: readonly ModelCatalogEntry[] = [];
const NO_CONNECTIONS: readonly ModelCredential[] = [];

export function useModelRecords(spaceId: string | undefined) {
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
    try {
      await Promise.all([
        fetchFresh(queryClient, me, options),
        fetchFresh(queryClient, catalog, options),
        fetchFresh(queryClient, connections, options),
      ]);
      setError(undefined);
    } catch (failure) {
      if (isCancelledError(failure)) return;
      setError(errorText(failure, t("Could not load model settings")));
    }
  }, []);

  const hasLoaded = useRef(false);
  const skipsNext = useRef(false);
  useFocusEffect(
    useCallback(() => {
      const skips = skipsNext.current;
      skipsNext.current = false;
      if (skips) return;
      void reload({ reuse: !hasLoaded.current });
      hasLoaded.current = true;
    }, [reload]),
  );
  /** For a screen in front that changes nothing here. */
  const skipNextReload = useCallback((skips: boolean) => {
    skipsNext.current = skips;
  }, []);
  const isFirstRead = !me || catalog === NO_MODELS || connections === NO_CONNECTIONS;
  return { me, catalog, connections, isFirstRead, error, reload, skipNextReload };
}
