/**
 * Puts the parts of a chat together. Each is given what the ones before it have found out: first
 * the chat and its messages, then the list, then what keeps it in step, and last the way out.
 */
import { router, useIsFocused } from "expo-router";
import { useMemo, useState } from "react";
import { newClientId } from "@/client/clientId";
import { useThreadFeedback } from "@/client/outbox/useThreadFeedback";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { useInboxBot } from "@/home/inbox/inboxSnapshot";
import { useI18n } from "@/i18n/useI18n";
import { useThreadTranscript } from "@/messages/transcript/useThreadTranscript";
import { displayName } from "@/shared/identity/displayName";
import { openAskMessageId } from "@/shared/thread/asks";
import { createThreadHeaderStyles, threadHeaderClearance } from "@/ui/header/threadHeader";
import { useAppForeground } from "@/ui/layout/loading";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { useThreadAttachments } from "../attachments/useThreadAttachments";
import { useThreadPaging } from "../history/useThreadPaging";
import { threadGroupMembers, useThreadSnapshot } from "../history/useThreadSnapshot";
import { useThreadSync } from "../history/useThreadSync";
import { isOwnThreadMessage, latestArrivalMessage } from "../list/latestArrival";
import { latestThreadRowKey } from "../list/scrollBehavior";
import { useLatestRowActions } from "../list/useLatestRowActions";
import { useThreadListScroll } from "../list/useThreadListScroll";
import { useThreadRows } from "../list/useThreadRows";
import { useThreadSend } from "../send/useThreadSend";
import type { MessageFile, ThreadHistory, ThreadIds } from "../types";
import { useThreadRead } from "../visit/readMarks";
import { useThreadBots } from "../visit/roster";
import { useThreadFocus } from "../visit/useThreadFocus";
import { useAutoSpeakReply, useIsOnCall, useSpeakMessages, useThreadVoiceCall } from "../voice";
import { useAccount } from "./threadAccount";
import { useThreadHeader } from "./threadHeader";
import { useThreadParams } from "./threadParams";
import { useThreadRunError } from "./useThreadRunError";

export interface ThreadProps {
  /** Moves when the session does: the same chat then goes on with another one. */
  sessionEpoch: number;
  userId: string;
}

export const headerClearance = threadHeaderClearance(0);

export function useThread({ sessionEpoch, userId }: ThreadProps, columnWidth: number) {
  const params = useThreadParams();
  const { botId, groupId, readOnly, inGroup } = params;
  const ids = { botId, groupId };
  const read = useThreadRead({ ...ids, readOnly, focused: useIsFocused() });
  const { threadKey } = read;
  const history = useThreadSnapshot();
  const { snap } = history;
  const roster = useThreadBots(params);
  const account = useAccount();
  const attachments = useThreadAttachments(ids);
  const feedback = useThreadFeedback(threadKey, newClientId, useShownSeqs(snap, threadKey));
  const transcript = useThreadTranscript(snap?.messages, inGroup);
  const chat = useChatIdentity(params, history, roster);
  read.activeThreadId.current = chat.notificationThreadId;

  const { visibleMessages, peerTranscript, reactionView, setExpandedPeerMarkers } = transcript;
  const newest = latestArrivalMessage(reactionView.visibleMessages, peerTranscript.markerOf);
  const scroll = useThreadListScroll({
    ...{ ...ids, history, threadKey, anchor: headerClearance.anchor },
    latestRowKey: latestThreadRowKey(
      newest?.id ?? null,
      feedback.unsentSends.map(({ clientNonce }) => clientNonce),
      isOwnThreadMessage(newest, userId),
    ),
  });

  const headerStyles = useThemedStyles(createThreadHeaderStyles);
  const header = useThreadHeader({
    ...{ ...params, ...chat, styles: headerStyles, onCleared: history.clear },
    composingBots: history.composingBots,
  });
  const { refreshMentionBots } = roster;
  const { markReadIfVisible, readVisibleTarget } = read;
  useThreadFocus({
    ...{ botId, readOnly, refreshMentionBots, markReadIfVisible },
    notificationThreadId: chat.notificationThreadId,
    speakFinishedReplyRef: useAutoSpeakReply(),
  });
  const sync = useThreadSync({
    ...{ ...params, history, scroll, sessionEpoch, setExpandedPeerMarkers },
    ...{ refreshMentionBots, markReadIfVisible, readVisibleTarget },
    foreground: useAppForeground(),
    setError: feedback.setError,
    onRefreshed: feedback.refreshed,
  });
  const paging = useThreadPaging({
    ...{ ...ids, history, scroll, visibleMessages, anchor: headerClearance.anchor },
    setError: feedback.setError,
    showLatest: sync.showLatest,
  });

  const call = useThreadVoiceCall();
  const send = useThreadSend({
    ...{ ...ids, readOnly, threadKey, history, scroll, feedback, attachments, ...sync },
    openAskId: openAskMessageId(snap ?? undefined) ?? undefined,
    mentionBotsRef: roster.mentionBotsRef,
    markCaughtUp: () => read.setReadBoundary({ visit: read.readVisit.current.visit, seq: null }),
    openBotChat: call.openBotChat,
  });
  const runError = useThreadRunError(snap?.run, botId);
  const [selectedText, setSelectedText] = useState<string | null>(null);
  const [previewedFile, setPreviewedFile] = useState<MessageFile>();
  const onCall = useIsOnCall(botId);

  const rowActions = useLatestRowActions({
    helperToggle: scroll.helperToggle,
    reply(message) {
      send.setReplyTarget(message);
      send.setReplyQuote(undefined);
    },
    quote: send.setQuoteTarget,
    select: setSelectedText,
    speak: useSpeakMessages(),
    react: send.react,
    markUnread: read.markUnreadFrom,
    answer: send.answer,
    openBot: (bot, name) => router.push({ pathname: "/thread", params: { botId: bot, name } }),
    openComputer: (bot, name) =>
      router.push({ pathname: "/computer", params: { botId: bot, name } }),
    previewMarkdown: setPreviewedFile,
    previewImage: (file) =>
      router.push({
        pathname: "/image",
        params: { ...file, ...(groupId ? { groupId } : { botId: botId ?? "" }) },
      }),
    jump(messageId) {
      const shownIn = reactionView.foldedInto.get(messageId) ?? messageId;
      sync.applyMessageJump({ ...ids, messageId: shownIn }).catch(() => {});
    },
    dismissChoice: transcript.dismissChoice,
    openPeerChat(peer) {
      if (!botId || inGroup) return;
      const { mentionBots } = roster;
      const colorOf = (id: string) => mentionBots.find((bot) => bot.id === id)?.color ?? "";
      const own = { botId, botName: chat.displayName, botColor: colorOf(botId) };
      const { peerBotId, peerBotName } = peer;
      router.push({
        pathname: "/peer-chat",
        params: { ...own, peerBotColor: colorOf(peerBotId), peerBotId, peerBotName },
      });
    },
    layout: scroll.layoutJumpRow,
  });
  const isThisVisit = read.readBoundary?.visit === read.readVisit.current.visit;
  const rows = useThreadRows({
    ...{ ...ids, snap, userId, transcript, rowActions, inGroup, readOnly, onCall, columnWidth },
    displayName: chat.displayName,
    mentionBots: roster.mentionBots,
    currentBot: chat.currentBot,
    readSeq: isThisVisit ? (read.readBoundary?.seq ?? null) : null,
    markedUnreadMessageId: read.markedUnreadMessageId,
    highlightedMessageId: scroll.highlightedMessageId,
  });

  return {
    ...{ params, threadKey, history, roster, account, attachments, feedback, transcript, chat },
    ...{ scroll, headerStyles, header, sync, paging, call, send, runError, onCall, rows },
    ...{ selectedText, setSelectedText, previewedFile, setPreviewedFile },
  };
}

/** The user's own messages that the chat shows: what they confirm leaves the outbox. */
function useShownSeqs(snap: ThreadSnapshot | null, threadKey: string | undefined) {
  const messages = snap && (snap.groupId ?? snap.botId) === threadKey ? snap.messages : undefined;
  return useMemo(
    () =>
      messages &&
      new Set(
        messages.flatMap(({ role, seq }) => (role === "user" && seq !== undefined ? [seq] : [])),
      ),
    [messages],
  );
}

interface Titled extends ThreadIds {
  name: string | undefined;
  threadId: string | undefined;
  inGroup: boolean;
}

/** Whom the chat is with, from the best source that has answered so far. */
function useChatIdentity(
  { botId, groupId, name, threadId, inGroup }: Titled,
  { snap }: ThreadHistory,
  { mentionBots, mentionGroups }: ReturnType<typeof useThreadBots>,
) {
  const { t } = useI18n();
  const currentBot = botId ? mentionBots.find(({ id }) => id === botId) : undefined;
  const inboxBot = useInboxBot(botId);
  const titleBot = currentBot ?? inboxBot;
  const titleName = currentBot?.name ?? name ?? inboxBot?.name;
  const currentStatus = snap ? snap.run?.status : titleBot?.status;
  return {
    ...{ currentBot, titleBot, titleName, currentStatus },
    currentBotStatus: currentStatus,
    displayName: displayName(titleName, inGroup ? t("Group") : t("Bot")),
    groupMembers: threadGroupMembers(groupId, snap, mentionGroups),
    notificationThreadId: snap?.threadId ?? threadId ?? currentBot?.threadId,
  };
}
