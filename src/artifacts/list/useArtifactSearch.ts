/** Searches what is loaded, and loads more by itself until something fits or nothing is left. */
import { useEffect, useRef, useState } from "react";
import { matchesArtifactQuery } from "@/client/files/artifactRequests";
import type { useArtifactList } from "./useArtifactList";

export function useArtifactSearch(list: ReturnType<typeof useArtifactList>, botId: string | null) {
  const { items, cursor, searchOn, searchAgain } = list;
  const [query, setQuery] = useState("");
  const isSearching = query.trim() !== "";
  const found = items?.filter((item) => matchesArtifactQuery(item, query)) ?? null;
  const isMissing = isSearching && found?.length === 0 && cursor !== null;

  const subject = `${botId} ${query}`;
  const before = useRef(subject);
  useEffect(() => {
    if (before.current === subject) return;
    before.current = subject;
    searchAgain();
  }, [subject, searchAgain]);
  useEffect(() => {
    if (isMissing) searchOn();
  });
  return { query, setQuery, found, isSearching, isMissing };
}
