/** The bots and groups of the space, as the open chat names, colours and mentions them. */
import { useNavigation } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { rpcQuery, seldomChanged } from "@/client/cache/queryCache";
import { loadSavedInbox } from "@/client/cache/savedChats";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/screen/useLoaded";
import type { Group } from "@/contract/bots/groups";
import type { RosterBot, ThreadIds } from "@/messages/types";
import { retainEqual } from "@/shared/state/retainEqual";
import type { IsCurrentTarget } from "../types";

interface RosterOptions extends ThreadIds {
  /** The bot's name as the route has it. */
  name: string | undefined;
  isCurrentTarget: IsCurrentTarget;
}

const NONE: Group[] = [];

export function useThreadBots({ botId, groupId, name, isCurrentTarget }: RosterOptions) {
  const [mentionBots, setMentionBots] = useState<RosterBot[]>([]);
  const groups = useLoaded({ ...rpcQuery("groups/list"), ...seldomChanged });
  const mentionBotsRef = useRef(mentionBots);
  const routeName = useRef(name);
  routeName.current = name;
  const navigation = useNavigation<{ setParams: (params: { name: string }) => void }>();
  /** Answers overtake each other. Only one that was asked for later takes another's place. */
  const requests = useRef({ last: 0, applied: 0 });

  const hold = useCallback((bots: RosterBot[]) => {
    const retained = retainEqual(mentionBotsRef.current, bots);
    mentionBotsRef.current = retained;
    setMentionBots(retained);
  }, []);

  const refreshMentionBots = useCallback(async () => {
    if (!botId && !groupId) return;
    const { current } = requests;
    current.last += 1;
    const own = current.last;
    try {
      const bots = await rpc("bots/list");
      if (own < current.applied || !isCurrentTarget(botId, groupId)) return;
      current.applied = own;
      hold(bots);
      const known = bots.find(({ id }) => id === botId)?.name;
      if (known && known !== routeName.current) navigation.setParams({ name: known });
    } catch {
      if (current.applied > 0) return;
      const saved = await loadSavedInbox().catch(() => null);
      const isEmpty = current.applied === 0 && mentionBotsRef.current.length === 0;
      if (saved && isEmpty) hold(saved.bots);
    }
  }, [botId, groupId, isCurrentTarget, navigation, hold]);

  return { mentionBots, mentionBotsRef, mentionGroups: groups.data ?? NONE, refreshMentionBots };
}
