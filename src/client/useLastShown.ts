/**
 * What a page showed last is there at once when the page opens again, in the place where it will
 * stand. The server's answer then changes only what is new.
 */
import { useEffect, useMemo, useState } from "react";
import { queryClient, spaceScope } from "./cache/queryCache";
import { useLoaded } from "./useLoaded";

/** Names the session, so nobody else's page ever begins with it. */
const useKey = (name: string) => useMemo(() => [...spaceScope(), "last shown", name], [name]);

function useKeep(key: readonly string[], data: unknown) {
  useEffect(() => {
    if (data !== undefined) queryClient.setQueryData(key, data);
  }, [key, data]);
}

/** A state of the page. */
export function useLastState<T>(name: string) {
  const key = useKey(name);
  const [data, setData] = useState(() => queryClient.getQueryData<T>(key));
  useKeep(key, data);
  return [data, setData] as const;
}

/** As `useLoaded`. */
export function useLastLoaded<T>(
  name: string,
  read: () => Promise<T>,
  fallback?: string,
  subject = "",
) {
  const key = useKey(`${name} ${subject}`);
  const loaded = useLoaded(read, fallback, subject, queryClient.getQueryData<T>(key));
  useKeep(key, loaded.data);
  return loaded;
}
