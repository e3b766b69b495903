/**
 * What a page showed last is there at once when the page opens again, in the place where it will
 * stand. The server's answer then changes only what is new.
 */
import { useEffect } from "react";
import { queryClient, spaceScope } from "./cache/queryCache";
import { type Known, useLoaded } from "./useLoaded";

/** Names the session, so nobody else's page ever begins with it. */
const keyOf = (name: string) => [...spaceScope(), "last shown", name];

const lastShown = <T>(name: string) => queryClient.getQueryData<T>(keyOf(name));

function useKeep(name: string, data: unknown) {
  useEffect(() => {
    if (data !== undefined) queryClient.setQueryData(keyOf(name), data);
  }, [name, data]);
}

/** As `useLoaded`. */
export function useLastLoaded<T extends Known>(
  name: string,
  read: () => Promise<T>,
  fallback?: string,
  subject = "",
) {
  const ownName = `${name} ${subject}`;
  const loaded = useLoaded(read, fallback, subject, lastShown<T>(ownName));
  useKeep(ownName, loaded.data);
  return loaded;
}
