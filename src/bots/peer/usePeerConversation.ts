/** What a bot has written to another one, read from its chat: the newest part first, then on and on. */
import { useInfiniteQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { queryClient, spaceScope } from "@/client/cache/queryCache";
import { retryPause } from "@/client/screen/useLoaded";
import { readBack } from "@/client/thread/readBack";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { peerConversations } from "@/shared/thread/peerHistory";

export function usePeerConversation(botId: string, peerBotId: string) {
  const list = useInfiniteQuery(
    {
      queryKey: [...spaceScope(), "peer conversation", botId, peerBotId],
      queryFn: ({ signal, pageParam: before }) => {
        const input = { botId, includePeerRuns: true, ...(before !== undefined && { before }) };
        return readBack(input, (page) => conversationIn(page, peerBotId) !== null, signal);
      },
      initialPageParam: undefined as number | undefined,
      getNextPageParam: ({ olderCursor }) => olderCursor ?? undefined,
      enabled: botId !== "" && peerBotId !== "",
      staleTime: Number.POSITIVE_INFINITY,
      // The bots may have talked on until the chat is opened again.
      gcTime: 0,
      refetchInterval: retryPause,
    },
    queryClient,
  );
  const { data, error, isFetching, refetch, fetchNextPage, isFetchNextPageError } = list;
  const conversation = useMemo(() => {
    const oldestFirst = data && [...data.pages].reverse();
    const messages = oldestFirst?.flatMap((page) => page.messages);
    return messages && conversationIn(messages, peerBotId);
  }, [data, peerBotId]);
  return {
    /** Null where they have never written to each other. */
    conversation,
    hasFailed: error !== null && !data && !isFetching,
    reload: async () => void (await refetch()),
    hasMore: list.hasNextPage,
    moreFailed: isFetchNextPageError,
    loadMore: () => void (isFetching || fetchNextPage()),
  };
}

function conversationIn(messages: ThreadMessage[], peerBotId: string) {
  const dated = messages.map((message) => ({ ...message, createdAt: message.createdAt ?? "" }));
  return peerConversations(dated).find((each) => each.peerBotId === peerBotId) ?? null;
}
