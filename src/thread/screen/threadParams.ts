/** Which chat the screen shows, as its route says. */
import { useLocalSearchParams } from "expo-router";
import { useCallback, useRef } from "react";
import type { ThreadIds } from "@/messages/types";
import { singleRouteParam } from "@/ui/navigation/threadSpace";
import type { IsCurrentTarget } from "../types";

const PARAMS = ["botId", "groupId", "name", "messageId", "threadId", "readOnly"] as const;

export function useThreadParams() {
  const params = useLocalSearchParams();
  // Links come from anywhere, and may name a parameter twice.
  const [bot, groupId, name, messageId, threadId, readOnly] = PARAMS.map((key) =>
    singleRouteParam(params[key]),
  );
  // A link may name the bot that spoke in the group, too.
  const botId = groupId ? undefined : bot;
  return {
    botId,
    groupId,
    name,
    messageId,
    /** Known before the first answer where a notification opened the chat. */
    threadId,
    readOnly: readOnly === "1",
    inGroup: groupId !== undefined,
  };
}

export type ThreadParams = ReturnType<typeof useThreadParams>;

export function useCurrentTarget({ botId, groupId }: ThreadIds): IsCurrentTarget {
  const shown = useRef<ThreadIds>({});
  shown.current = { botId, groupId };
  return useCallback<IsCurrentTarget>(
    (bot, group) => shown.current.botId === bot && shown.current.groupId === group,
    [],
  );
}
