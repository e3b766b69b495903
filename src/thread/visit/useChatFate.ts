/**
 * A chat that was archived, here or on another device. The search, notices and links lead to it all the
 * same, and one that is open stays open: its route learns it here, and is read only then.
 */
import { useNavigation } from "expo-router";
import { useEffect, useEffectEvent, useRef } from "react";
import { rpcQuery } from "@/client/cache/queryCache";
import { useInboxBot, useInboxGroup } from "@/client/chats/inboxSnapshot";
import { useLoaded } from "@/client/screen/useLoaded";
import type { ThreadIds } from "@/messages/types";
import type { useThreadBots } from "./roster";

/** An archived chat has no stream that would tell of its return. */
const LOOK_AGAIN_MS = 10_000;

interface Chat extends ThreadIds {
  readOnly: boolean;
  roster: Pick<ReturnType<typeof useThreadBots>, "mentionBots" | "mentionGroups">;
}

export function useChatFate({ botId, groupId, readOnly, roster }: Chat) {
  const navigation = useNavigation<{
    setParams: (params: { readOnly: "0" | "1" }) => void;
  }>();
  const chatId = groupId ?? botId;
  const known = groupId ? roster.mentionGroups : roster.mentionBots;
  const inboxBot = useInboxBot(botId);
  const inboxGroup = useInboxGroup(groupId);
  const isIt = ({ id }: { id: string }) => id === chatId;
  const isListed = known.length > 0 ? known.some(isIt) : (inboxGroup ?? inboxBot) !== undefined;
  const isDoubted = readOnly || !isListed;
  const refetchInterval = readOnly && LOOK_AGAIN_MS;
  const bots = useLoaded({
    ...rpcQuery("bots/listArchived"),
    refetchInterval,
    enabled: isDoubted && groupId === undefined,
  });
  const groups = useLoaded({
    ...rpcQuery("groups/listArchived"),
    refetchInterval,
    enabled: isDoubted && groupId !== undefined,
  });

  const isArchived = isDoubted ? (groupId ? groups : bots).data?.some(isIt) : undefined;
  const wasArchived = useRef(false);
  const tellRoute = useEffectEvent(() => {
    if (isArchived && !readOnly) navigation.setParams({ readOnly: "1" });
    if (isArchived === false && wasArchived.current) navigation.setParams({ readOnly: "0" });
    wasArchived.current = isArchived === true;
  });
  useEffect(() => tellRoute(), [isArchived]);
  return bots.data?.find(isIt);
}
