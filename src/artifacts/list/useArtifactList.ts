/** The files of a space, page by page, and again by itself when the server could not be reached. */
import { type InfiniteData, useInfiniteQuery } from "@tanstack/react-query";
import { useIsFocused } from "expo-router";
import { useCallback, useMemo } from "react";
import { show } from "@/client/cache/answers";
import { queryClient, rpcQuery } from "@/client/cache/queryCache";
import { errorText } from "@/client/errors/errorText";
import { retryPause } from "@/client/screen/useLoaded";
import type { ProcedureReply } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";

type Page = ProcedureReply<"artifacts/listSpace">;
export type ListedArtifact = Page["items"][number];

const PAGE_SIZE = 30;

export function useArtifactList(botId: string | null) {
  const readPage = (cursor?: string) =>
    rpcQuery("artifacts/listSpace", {
      limit: PAGE_SIZE,
      ...(botId && { botId }),
      ...(cursor && { cursor }),
    });
  const { queryKey } = readPage();
  const list = useInfiniteQuery(
    {
      queryKey,
      queryFn: ({ signal, pageParam }) => readPage(pageParam).queryFn({ signal }),
      initialPageParam: "",
      // A page that leads back to itself is the last one.
      getNextPageParam: ({ nextCursor }, _, cursor) =>
        nextCursor === cursor ? undefined : (nextCursor ?? undefined),
      staleTime: 0,
      subscribed: useIsFocused(),
      refetchOnMount: "always",
      refetchInterval: retryPause,
    },
    queryClient,
  );
  const { data, error, isFetching, isFetchingNextPage, refetch, fetchNextPage } = list;
  const key = JSON.stringify(queryKey);
  /** Shows at once that a file is gone. */
  const remove = useCallback(
    (id: string) =>
      show<InfiniteData<Page>>({ queryKey: JSON.parse(key) }, (held) => ({
        ...held,
        pages: held.pages.map((page) => ({
          ...page,
          items: page.items.filter((item) => item.id !== id),
        })),
      })),
    [key],
  );
  return {
    /** Undefined until a first page is there. */
    items: useMemo(() => data?.pages.flatMap(({ items }) => items), [data]),
    error:
      error && !data && !isFetching ? errorText(error, t("Could not load artifacts.")) : undefined,
    hasMore: list.hasNextPage,
    isLoadingMore: isFetchingNextPage,
    isReading: isFetching,
    moreFailed: list.isFetchNextPageError,
    refresh: refetch,
    /** A first page that is on its way comes first. */
    loadMore: () => void (isFetching || fetchNextPage()),
    remove,
  };
}
