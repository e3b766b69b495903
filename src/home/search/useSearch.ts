import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from "react";
import {
  getSearchInbox,
  searchInboxSession,
  setSearchInbox,
  subscribeSearchInbox,
} from "@/client/chats/inboxSnapshot";
import { rpc } from "@/client/rpc/rpc";
import type { ProcedureReply } from "@/contract/procedures/types";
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

/** The chats of the inbox. When a link opened the search before any inbox, they are asked for. */
export function useKnownChats() {
  useEffect(() => {
    if (getSearchInbox().length > 0) return;
    const { generation, apiBase } = searchInboxSession();
    const show = ({ spaces }: ProcedureReply<"spaces/list">) => {
      const now = searchInboxSession();
      const isSame = now.generation === generation && now.apiBase === apiBase;
      if (isSame && getSearchInbox().length === 0) setSearchInbox(spaces);
    };
    rpc("spaces/list").then(show, () => {});
  }, []);
  return useSyncExternalStore(subscribeSearchInbox, getSearchInbox);
}
