import { useLayoutEffect, useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import type { SearchHit } from "@/contract/thread/search";
import { matchesSearchQuery } from "@/shared/search/searchText";

const PAUSE_MS = 200;
const NOTHING: SearchHit[] = [];

/**
 * Asks the server once the user has stopped typing. Only the newest question counts. Until its
 * answer is there, what was found before stays as far as it fits.
 */
export function useSearch(typed: string) {
  const [found, setFound] = useState({ hits: NOTHING, loading: false });
  // Before the screen is drawn, so that "No results" never flashes up while the answer is awaited.
  useLayoutEffect(() => {
    const q = typed.trim();
    setFound((before) => ({
      hits: before.hits.filter(({ title, snippet }) => matchesSearchQuery(q, title, snippet)),
      loading: q !== "",
    }));
    if (q === "") return;
    let isWanted = true;
    const settle = (hits: SearchHit[]) => isWanted && setFound({ hits, loading: false });
    const timer = setTimeout(() => {
      rpc("search/query", { q }).then(
        ({ hits }) => settle(hits),
        () => settle(NOTHING),
      );
    }, PAUSE_MS);
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [typed]);
  return found;
}
