/**
 * Searches what is loaded, and loads more by itself until something fits or nothing is left. Without a
 * search everything fits, but a page may be empty and have others behind it.
 */
import { useEffect, useRef, useState } from "react";
import { matchesArtifactQuery } from "@/client/files/artifactRequests";
import type { useArtifactList } from "./useArtifactList";

export function useArtifactSearch(list: ReturnType<typeof useArtifactList>, botId: string | null) {
  const { items, hasMore, isReading, moreFailed, loadMore } = list;
  const [query, setQuery] = useState("");
  const isSearching = query.trim() !== "";
  const found = items?.filter((item) => matchesArtifactQuery(item, query));
  const isMissing = found?.length === 0 && hasMore;

  /** After a failure only another search tries again. */
  const subject = `${botId} ${query}`;
  const asked = useRef<string>(undefined);
  useEffect(() => {
    if (!isMissing || isReading || (moreFailed && asked.current === subject)) return;
    asked.current = subject;
    loadMore();
  });
  return { query, setQuery, found, isSearching, isMissing };
}
