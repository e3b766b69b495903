/** The runs of a routine, page by page, and again and again while somebody looks. */
import { useInfiniteQuery } from "@tanstack/react-query";
import { useIsFocused } from "expo-router";
import { queryClient, rpcQuery } from "@/client/cache/queryCache";
import {
  mergeRoutineRunPages,
  type RoutineRunCursor,
  routineHistoryPage,
} from "@/shared/runs/routineRuns";

const ROUTINE_RUNS_POLL_MS = 15_000;

export function useRoutineRuns(routineId: string) {
  const { data, error, hasNextPage, isFetchingNextPage, fetchNextPage, refetch } = useInfiniteQuery(
    {
      queryKey: rpcQuery("routines/history", { routineId }).queryKey,
      queryFn: ({ signal, pageParam }) =>
        rpcQuery("routines/history", routineHistoryPage(routineId, pageParam)).queryFn({
          signal,
        }),
      initialPageParam: undefined as RoutineRunCursor | undefined,
      getNextPageParam: ({ nextCursor }) => nextCursor ?? undefined,
      staleTime: 0,
      subscribed: useIsFocused(),
      refetchOnMount: "always",
      refetchInterval: ROUTINE_RUNS_POLL_MS,
    },
    queryClient,
  );
  return {
    runs: data && mergeRoutineRunPages(data.pages),
    failed: error !== null,
    hasOlder: hasNextPage,
    loadingOlder: isFetchingNextPage,
    loadOlder: () => void fetchNextPage(),
    retry: () => void refetch(),
  };
}
