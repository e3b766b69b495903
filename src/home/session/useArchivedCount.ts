/** How many chats the user has put away, in all spaces together. */
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { onOutdated } from "@/client/cache/changes";
import { archivedChatCounts, loadAllArchivedChats } from "@/client/chats/archivedChats";
import { useStore } from "@/client/useStore";
import type { Inbox } from "./Inbox";

const NONE = { spaceId: "", bots: 0, groups: 0 };

export function useArchivedCount({ state }: Inbox, enabled: boolean): number {
  const spaceId = useStore(state).account?.spaceId;
  const [counts, setCounts] = useState(NONE);
  const loads = useRef(0);
  useFocusEffect(
    useCallback(() => {
      if (!enabled || !spaceId) return;
      const load = async () => {
        loads.current += 1;
        const own = loads.current;
        const archived = await loadAllArchivedChats(undefined, state.get().spaces);
        if (own !== loads.current) return;
        setCounts((before) => {
          const known = before.spaceId === spaceId ? before : NONE;
          return { spaceId, ...archivedChatCounts(known, archived) };
        });
      };
      void load();
      return onOutdated("bots/listArchived", () => void load());
    }, [state, spaceId, enabled]),
  );
  return counts.spaceId === spaceId ? counts.bots + counts.groups : 0;
}
