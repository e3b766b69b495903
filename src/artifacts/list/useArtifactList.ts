/** The files of a space, page by page. A first page always wins over a next one that is on its way. */
import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useRef, useState } from "react";
import { onOutdated } from "@/client/cache/changes";
import { errorText } from "@/client/errors/errorText";
import { listSpaceArtifacts } from "@/client/files/artifactRequests";
import type { ProcedureReply } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";
import { retainEqual } from "@/shared/state/retainEqual";

export type ListedArtifact = ProcedureReply<"artifacts/listSpace">["items"][number];

const PAGE_SIZE = 30;

interface Listed {
  /** Null until a first page is there. */
  items: readonly ListedArtifact[] | null;
  cursor: string | null;
  isLoadingMore: boolean;
  moreFailed: boolean;
  error?: string | undefined;
}
const NOTHING: Listed = { items: null, cursor: null, isLoadingMore: false, moreFailed: false };

export function useArtifactList(botId: string | null) {
  const [listed, setListed] = useState(NOTHING);
  const turn = useRef(0);
  const isFetching = useRef(false);
  /** The last page that a search has asked for. */
  const searched = useRef<string>(undefined);
  const read = useCallback(
    (cursor?: string) =>
      listSpaceArtifacts({ limit: PAGE_SIZE, ...(botId && { botId }), ...(cursor && { cursor }) }),
    [botId],
  );

  /** How many are shown. */
  const reached = useRef(0);
  reached.current = listed.items?.length ?? 0;

  /**
   * Keeps what is shown until the answer is there, and when there is none. It reads as far as the
   * user has come, or the list would end above them.
   */
  const refresh = useCallback(async () => {
    turn.current += 1;
    const own = turn.current;
    isFetching.current = false;
    searched.current = undefined;
    setListed((before) => ({
      ...before,
      isLoadingMore: false,
      moreFailed: false,
      error: undefined,
    }));
    try {
      const wanted = reached.current;
      let page = await read();
      const items = [...page.items];
      while (page.nextCursor && items.length < wanted && own === turn.current) {
        page = await read(page.nextCursor);
        items.push(...page.items);
      }
      if (own !== turn.current) return;
      const cursor = page.nextCursor;
      setListed((before) => ({ ...NOTHING, items: retainEqual(before.items, items), cursor }));
    } catch (failure) {
      if (own !== turn.current) return;
      const error = errorText(failure, t("Could not load artifacts."));
      setListed((before) => (before.items ? before : { ...before, error }));
    }
  }, [read]);
  useEffect(() => {
    setListed(NOTHING);
    reached.current = 0;
    void refresh();
  }, [refresh]);
  useOnReturn(refresh);

  const loadMore = async () => {
    const { cursor } = listed;
    if (!cursor || isFetching.current) return;
    const own = turn.current;
    isFetching.current = true;
    setListed((before) => ({ ...before, isLoadingMore: true }));
    const page = await read(cursor).catch(() => undefined);
    if (own !== turn.current) return;
    isFetching.current = false;
    setListed((before) => {
      const idle = { ...before, isLoadingMore: false };
      // A first page that came meanwhile may go on elsewhere.
      if (before.cursor !== cursor) return idle;
      if (!page) return { ...idle, moreFailed: true };
      const items = [...(before.items ?? []), ...page.items];
      return { ...idle, items, cursor: page.nextCursor, moreFailed: false };
    });
  };

  /** A search asks for each page once, until `searchAgain`. */
  const searchOn = () => {
    const { cursor, isLoadingMore, moreFailed } = listed;
    if (isLoadingMore || moreFailed || cursor === searched.current) return;
    searched.current = cursor ?? undefined;
    void loadMore();
  };
  const searchAgain = useCallback(() => {
    searched.current = undefined;
    setListed((before) => ({ ...before, moreFailed: false }));
  }, []);
  const remove = useCallback((id: string) => {
    setListed((before) => ({
      ...before,
      items: before.items?.filter((item) => item.id !== id) ?? null,
    }));
  }, []);
  return {
    ...listed,
    refresh,
    loadMore,
    searchOn,
    searchAgain,
    remove,
  };
}

/** The first visit reads by itself. */
function useOnReturn(act: () => unknown) {
  const latest = useRef(act);
  latest.current = act;
  const isFirst = useRef(true);
  useFocusEffect(
    useCallback(() => {
      if (!isFirst.current) latest.current();
      isFirst.current = false;
      return onOutdated("artifacts/listSpace", () => latest.current());
    }, []),
  );
}
