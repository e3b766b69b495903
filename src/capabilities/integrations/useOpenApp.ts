/** The app whose accounts and tools are shown. A link may name one. */
import { router, useLocalSearchParams } from "expo-router";
import { useEffect, useState } from "react";
import type { ConnectionCatalogItem } from "@/contract/integrations/connections";
import { catalogItemKey } from "@/shared/apps/appCatalog";

export function useOpenApp(catalog: readonly ConnectionCatalogItem[] | undefined) {
  const { app: linked } = useLocalSearchParams<{ app?: string }>();
  const [key, setKey] = useState<string>();
  const find = (wanted: string | undefined) =>
    catalog?.find((item) => catalogItemKey(item) === wanted);
  const isLinked = linked && find(linked) !== undefined;
  useEffect(() => {
    if (!linked || !catalog) return;
    if (isLinked) setKey(linked);
    router.setParams({ app: undefined });
  }, [linked, isLinked, catalog]);
  return {
    app: find(key),
    open: (item: ConnectionCatalogItem) => setKey(catalogItemKey(item)),
    close: () => setKey(undefined),
  };
}
