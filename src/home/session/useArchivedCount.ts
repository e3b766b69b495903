import { useRef } from "react";
import { useArchivedChats } from "@/client/chats/archivedChats";
import type { InboxSpace } from "@/client/chats/inboxSnapshot";

/** How many chats the user has put away, in all spaces together. */
export function useArchivedCount(spaces: readonly InboxSpace[], enabled: boolean): number {
  const { bots, groups } = useArchivedChats(spaces, enabled && spaces.length > 0);
  /** The counts stay as they were until another answer is there. */
  const counts = useRef({ bots: 0, groups: 0 });
  const { current: before } = counts;
  counts.current = {
    bots: bots.data?.length ?? before.bots,
    groups: groups.data?.length ?? before.groups,
  };
  return counts.current.bots + counts.current.groups;
}
