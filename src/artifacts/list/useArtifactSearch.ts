/** Searches what is loaded, and loads more by itself until something fits or nothing is left. */
import { useEffect, useRef, useState } from "react";
import { matchesArtifactQuery } from "@/client/files/artifactRequests";
import type { useArtifactList } from "./useArtifactList";

export function useArtifactSearch(list: ReturnType<typeof useArtifactList>, botId: string | null) {
  const { items, cursor, isLoadingMore, moreFailed, loadMore, forgetFailure } = list;
  const [query, setQuery] = useState("");
  const isSearching = query.trim() !== "";
  const found = items?.filter((item) => matchesArtifactQuery(item, query)) ?? null;
  /** Each page is asked for once. */
  const fetched = useRef<string>(undefined);
  const isMissing = isSearching && found?.length === 0 && cursor !== null;

  const retry = () => {
    fetched.current = undefined;
    forgetFailure();
  };
  // Another search, or another bot's files, may ask again.
  const subject = `${botId} ${query}`;
  const searched = useRef(subject);
  useEffect(() => {
    if (searched.current === subject) return;
    searched.current = subject;
    fetched.current = undefined;
    forgetFailure();
  }, [subject, forgetFailure]);
  useEffect(() => {
    if (!isMissing || isLoadingMore || moreFailed || cursor === fetched.current) return;
    fetched.current = cursor;
    void loadMore();
  });
  return { query, setQuery, found, isSearching, isMissing, retry };
}
