import { useEffect, useMemo, useRef, useState } from "react";
import { rpcQuery } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import type { SearchHit } from "@/contract/thread/search";
import { matchesSearchQuery } from "@/shared/search/searchText";

const PAUSE_MS = 200;

/**
 * Asks the server once the user has stopped typing. Until its answer is there, what was found before
 * stays as far as it fits.
 */
export function useSearch(typed: string) {
  const wanted = typed.trim();
  const [q, ask] = useState("");
  useEffect(() => {
    const timer = setTimeout(ask, PAUSE_MS, wanted);
    return () => clearTimeout(timer);
  }, [wanted]);
  const { data, error, reload } = useLoaded({
    ...rpcQuery("search/query", { q }),
    enabled: q !== "",
  });
  const isAsked = q === wanted;
  const answer = isAsked ? data?.hits : undefined;
  const found = useRef<readonly SearchHit[]>([]);
  found.current = answer ?? found.current;
  const hits = useMemo(() => {
    const stillFits = ({ title, snippet }: SearchHit) => matchesSearchQuery(wanted, title, snippet);
    return answer ?? found.current.filter(stillFits);
  }, [answer, wanted]);
  return {
    hits,
    loading: wanted !== "" && !answer && !(isAsked && error),
    error: isAsked ? error : undefined,
    reload,
  };
}
