/** The runs of a routine, page by page, and again and again while somebody looks. */
import { useInfiniteQuery } from "@tanstack/react-query";
import { useCallback } from "react";
import { queryClient, rpcQuery } from "@/client/cache/queryCache";
import { useFocusPoll } from "@/client/useFocusPoll";
import {
  mergeRoutineRunPages,
  type RoutineRunCursor,
  routineHistoryPage,
} from "@/shared/runs/routineRuns";

const ROUTINE_RUNS_POLL_MS = 15_000;

export function useRoutineRuns(routineId: string) {
  const { data, isError, hasNextPage, isFetchingNextPage, fetchNextPage, refetch } =
    useInfiniteQuery(
      {
        queryKey: rpcQuery("routines/history", { routineId }).queryKey,
        queryFn: ({ signal, pageParam }) =>
          rpcQuery("routines/history", routineHistoryPage(routineId, pageParam)).queryFn({
            signal,
          }),
        initialPageParam: undefined as RoutineRunCursor | undefined,
        getNextPageParam: ({ nextCursor }) => nextCursor ?? undefined,
        enabled: false,
      },
      queryClient,
    );
  // An older page that is being loaded goes on; it would never come if each poll cancelled it.
  const refresh = useCallback(
    async () => routineId && refetch({ cancelRefetch: false }),
    [routineId, refetch],
  );
  useFocusPoll(refresh, ROUTINE_RUNS_POLL_MS);
  return {
    runs: data && mergeRoutineRunPages(data.pages),
    failed: isError,
    hasOlder: hasNextPage,
    loadingOlder: isFetchingNextPage,
    loadOlder: () => void fetchNextPage(),
    retry: () => void refresh(),
  };
}
