import { useMemo } from "react";
import { rpcQuery, seldomChanged } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import { isMarketplaceEntry } from "@/shared/plugins/marketplaceEntry";

/** The plugins of all registries. Asked once for everything: the search works on the device. */
export function useMarketplace() {
  const query = rpcQuery("marketplace/catalog", { query: "" });
  const { data, error, reload } = useLoaded({ ...query, ...seldomChanged });
  const entries = useMemo(() => data?.entries.filter(isMarketplaceEntry), [data]);
  const isPartial = error !== undefined || (data?.unavailableRegistries.length ?? 0) > 0;
  return { data: entries, error, reload, isPartial };
}
