/** The bots and groups of the space, as the open chat names, colours and mentions them. */
import { useNavigation } from "expo-router";
import { useEffect } from "react";
import { accountQuery, rpcQuery, seldomChanged } from "@/client/cache/queryCache";
import { loadSavedInbox } from "@/client/cache/savedChats";
import { useLoaded } from "@/client/screen/useLoaded";
import type { RosterBot } from "@/messages/types";

interface RosterOptions {
  botId: string | undefined;
  /** The bot's name as the route has it. */
  name: string | undefined;
}

const NONE: never[] = [];

export function useThreadBots({ botId, name }: RosterOptions) {
  const bots = useLoaded<RosterBot[]>(rpcQuery("bots/list"));
  const groups = useLoaded({ ...rpcQuery("groups/list"), ...seldomChanged });
  const saved = useLoaded({
    ...accountQuery("saved inbox", loadSavedInbox),
    enabled: !bots.data && bots.error !== undefined,
  });
  const mentionBots: readonly RosterBot[] = bots.data ?? saved.data?.bots ?? NONE;
  const navigation = useNavigation<{ setParams: (params: { name: string }) => void }>();
  // What an earlier visit has left may be older than the route.
  const known = bots.isFresh ? mentionBots.find(({ id }) => id === botId)?.name : undefined;
  useEffect(() => {
    if (known && known !== name) navigation.setParams({ name: known });
  }, [known, name, navigation]);
  return { mentionBots, mentionGroups: groups.data ?? NONE, knownName: known };
}
