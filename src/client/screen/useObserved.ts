import { QueryObserver, type UseQueryOptions } from "@tanstack/react-query";
import { useNavigation } from "expo-router";
import { useCallback, useEffect, useRef, useState, useSyncExternalStore } from "react";
import { queryClient } from "../cache/queryCache";
import { onFocusChange } from "./onFocusChange";

/**
 * React Query's `useQuery` for screens. A screen that is left drops its read, and keeps what it
 * shows until it is back. `useQuery` can do that, too, but draws the page again whenever it comes
 * or goes.
 */
export function useObserved<T>(given: UseQueryOptions<T>) {
  const navigation = useNavigation();
  const options = queryClient.defaultQueryOptions<T, Error, T, T>(given);
  if (navigation.isFocused()) options._optimisticResults = "optimistic";
  const [observer] = useState(() => new QueryObserver(queryClient, options));
  const answer = observer.getOptimisticResult(options);
  useEffect(() => observer.setOptions(options));
  const drawn = useRef(answer);
  drawn.current = answer;

  const follow = useCallback(
    (draw: () => void) => {
      const observe = () => observer.subscribe(draw);
      /** What a covered screen shows is still needed, however long that lasts. */
      const keep = () => {
        const { queryKey } = observer.getCurrentQuery();
        return new QueryObserver(queryClient, { queryKey, enabled: false }).subscribe(() => {});
      };
      let isInFront = navigation.isFocused();
      let end = isInFront ? observe() : keep();
      const turn = () => {
        if (navigation.isFocused() === isInFront) return;
        isInFront = !isInFront;
        end();
        end = isInFront ? observe() : keep();
        // What the page itself has read while it was covered was told to nobody.
        const { data, error } = observer.getCurrentResult();
        const isOld = data !== drawn.current.data || error !== drawn.current.error;
        if (isInFront && isOld) draw();
      };
      const stop = onFocusChange(navigation, turn);
      return () => {
        stop();
        end();
      };
    },
    [navigation, observer],
  );
  useSyncExternalStore(follow, () => observer.getCurrentResult());
  return answer;
}
