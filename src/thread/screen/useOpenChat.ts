/** Everything that is known of the open chat: its messages, whom it is with, and what waits in it. */
import { useIsFocused } from "expo-router";
import { useMemo, useRef } from "react";
import { useInboxBot } from "@/client/chats/inboxSnapshot";
import { newClientId } from "@/client/clientId";
import { useThreadFeedback } from "@/client/outbox/useThreadFeedback";
import type { OwnMessages } from "@/client/outbox/useUnsentSends";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { useI18n } from "@/i18n/useI18n";
import { useThreadTranscript } from "@/messages/transcript/useThreadTranscript";
import type { RosterBot } from "@/messages/types";
import { displayName } from "@/shared/identity/displayName";
import { useThreadAttachments } from "../attachments/useThreadAttachments";
import { threadGroupMembers, useThreadSnapshot } from "../history/useThreadSnapshot";
import type { IsCurrentTarget, ThreadHistory } from "../types";
import { useThreadRead } from "../visit/readMarks";
import { useThreadBots } from "../visit/roster";
import { useChatFate } from "../visit/useChatFate";
import { useAccount } from "./threadAccount";
import { type ThreadParams, useThreadParams } from "./threadParams";
import { chatStatus } from "./workingState";

export function useOpenChat(isCurrentTarget: IsCurrentTarget, userId: string) {
  const params = useThreadParams();
  const read = useThreadRead({ ...params, focused: useIsFocused() });
  const history = useThreadSnapshot();
  const roster = useThreadBots(params);
  const archivedBot = useChatFate({ ...params, roster });
  const { snap } = history;
  const { threadKey } = read;
  const account = useAccount();
  const identity = useIdentity(params, history, { ...roster, archivedBot });
  read.activeThreadId.current = identity.notificationThreadId;
  return {
    ...params,
    ...identity,
    isCurrentTarget,
    threadKey,
    read,
    history,
    roster,
    account,
    attachments: useThreadAttachments({ ...params, account, userId }),
    feedback: useThreadFeedback(threadKey, newClientId, useOwnMessages(snap)),
    transcript: useThreadTranscript(snap?.messages, params.inGroup),
  };
}

export type OpenChat = ReturnType<typeof useOpenChat>;

/** The user's own messages in the chat. What they confirm leaves the outbox. */
function useOwnMessages(snap: ThreadSnapshot | null): OwnMessages | undefined {
  const messages = snap?.messages;
  return useMemo(() => {
    const own = messages?.filter(({ role }) => role === "user");
    return own && new Map(own.map((message) => [message.seq, message]));
  }, [messages]);
}

/** Whom the chat is with, from the best source that has answered so far. */
function useIdentity(
  { botId, groupId, name, threadId, inGroup }: ThreadParams,
  { snap }: ThreadHistory,
  {
    mentionBots,
    mentionGroups,
    knownName,
    archivedBot,
  }: ReturnType<typeof useThreadBots> & { archivedBot: RosterBot | undefined },
) {
  const { t } = useI18n();
  const inboxBot = useInboxBot(botId);
  const currentBot = botId ? mentionBots.find(({ id }) => id === botId) : undefined;
  const currentGroup = groupId ? mentionGroups.find(({ id }) => id === groupId) : undefined;
  // A bot that was deleted while its chat is open keeps its face there.
  const lastKnown = useRef<typeof inboxBot | typeof currentBot>(undefined);
  lastKnown.current = currentBot ?? inboxBot ?? archivedBot ?? lastKnown.current;
  const { current: titleBot } = lastKnown;
  // The chat itself hears first that its group has another name.
  const groupName = groupId ? (snap?.groupName ?? currentGroup?.name) : undefined;
  const titleName = knownName ?? groupName ?? name ?? titleBot?.name;
  return {
    currentBot,
    titleBot,
    titleName,
    displayName: displayName(titleName, inGroup ? t("Group") : t("Bot")),
    currentStatus: snap ? chatStatus(snap) : titleBot?.status,
    groupMembers: threadGroupMembers(groupId, snap, mentionGroups),
    notificationThreadId: snap?.threadId ?? threadId ?? currentBot?.threadId,
  };
}
