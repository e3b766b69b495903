/** Which chat the screen shows, as its route says. */
import { useLocalSearchParams } from "expo-router";
import { useRef } from "react";
import type { ThreadIds } from "../types";

export function useThreadParams() {
  const params = useLocalSearchParams<{
    botId?: string;
    groupId?: string;
    name?: string;
    messageId?: string;
    threadId?: string;
    readOnly?: string;
  }>();
  const { botId, groupId, name, messageId } = params;
  return {
    ...{ botId, groupId, name, messageId },
    /** Known before the first answer where a notification opened the chat. */
    threadId: params.threadId || undefined,
    readOnly: params.readOnly === "1",
    inGroup: groupId !== undefined,
    ...useActiveIds({ botId, groupId }),
  };
}

/** Whoever waited for the server looks here whether the answer still belongs to the open chat. */
function useActiveIds({ botId, groupId }: ThreadIds) {
  const activeBotId = useRef(botId);
  const activeGroupId = useRef(groupId);
  activeBotId.current = botId;
  activeGroupId.current = groupId;
  return { activeBotId, activeGroupId };
}
