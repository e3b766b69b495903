/**
 * Puts the parts of a chat together. Each is given what the ones before it have found out: first
 * the chat, then its list, then what keeps it in step, the way out, and last the rows.
 */
import { useState } from "react";
import type { MessageFile, ThreadRowActions } from "@/messages/types";
import { threadHeaderClearance } from "@/ui/header/threadHeader";
import { useAppForeground } from "@/ui/layout/loading";
import { useIsOnCall } from "@/voice/call/callStore";
import { useIncomingShareImport } from "../attachments/useIncomingShareImport";
import { useThreadPaging } from "../history/useThreadPaging";
import { useThreadSync } from "../history/useThreadSync";
import { isOwnThreadMessage, latestArrivalMessage } from "../list/latestArrival";
import { latestThreadRowKey } from "../list/scrollBehavior";
import { useAnnouncedAnswers } from "../list/useAnnouncedAnswers";
import { useThreadListScroll } from "../list/useThreadListScroll";
import { useThreadRows } from "../list/useThreadRows";
import { useThreadSend } from "../send/useThreadSend";
import type { IsCurrentTarget } from "../types";
import { useThreadFocus } from "../visit/useThreadFocus";
import { useAutoSpeakReply } from "../voice/useAutoSpeakReply";
import { useSpeakMessages } from "../voice/useSpeakMessages";
import { useThreadVoiceCall } from "../voice/useThreadVoiceCall";
import { rowOpenings } from "./rowActions";
import { useThreadHeader } from "./threadHeader";
import { useLatestActions } from "./useLatestActions";
import { type OpenChat, useOpenChat } from "./useOpenChat";
import { useRunFailures } from "./useRunFailures";

export interface ThreadProps {
  /** Moves when the session does: the same chat then goes on with another one. */
  sessionEpoch: number;
  userId: string;
  isCurrentTarget: IsCurrentTarget;
}

export const headerClearance = threadHeaderClearance(0);
const { anchor } = headerClearance;

export function useThread(props: ThreadProps, columnWidth: number) {
  const { sessionEpoch, userId, isCurrentTarget } = props;
  const chat = useOpenChat(isCurrentTarget, userId);
  const { history, feedback, read, transcript } = chat;
  const scroll = useThreadListScroll({
    ...chat,
    anchor,
    latestRowKey: useLatestRowKey(chat, userId),
  });
  const header = useThreadHeader(chat);
  useAnnouncedAnswers(chat);
  const speakFinishedReplyRef = useAutoSpeakReply(chat);
  useThreadFocus({ ...chat, ...read, speakFinishedReplyRef });

  const { visibleMessages } = transcript;
  const { failures, hearOfRun } = useRunFailures({ ...chat, snap: history.snap, visibleMessages });
  const sync = useThreadSync({
    ...chat,
    hearOfRun,
    ...read,
    scroll,
    sessionEpoch,
    foreground: useAppForeground(),
    setExpandedPeerMarkers: transcript.setExpandedPeerMarkers,
    setError: feedback.setError,
    onRefreshed: feedback.refreshed,
  });
  const paging = useThreadPaging({
    ...chat,
    scroll,
    anchor,
    visibleMessages,
    setError: feedback.setError,
    showLatest: sync.showLatest,
  });
  const call = useThreadVoiceCall(chat);
  const { visit } = read.readVisit.current;
  const send = useThreadSend({
    ...chat,
    ...sync,
    scroll,
    visibleMessages: transcript.visibleMessages,
    mentionBots: chat.roster.mentionBots,
    markCaughtUp: () => read.setReadBoundary({ visit: read.readVisit.current.visit, seq: null }),
    openBotChat: call.openBotChat,
  });

  useIncomingShareImport({ ...chat, composerRef: send.composerRef });

  const speak = useSpeakMessages({
    ...chat,
    visibleMessages,
    members: history.snap?.members,
    bots: chat.roster.mentionBots,
  });

  const [selectedText, setSelectedText] = useState<string | null>(null);
  const [previewedFile, setPreviewedFile] = useState<MessageFile>();
  const rowActions = useLatestActions<ThreadRowActions>({
    ...rowOpenings(chat),
    helperToggle: scroll.helperToggle,
    reply(message) {
      send.setReplyTarget(message);
      send.setReplyQuote(undefined);
    },
    quote: send.setQuoteTarget,
    react: send.react,
    answer: send.answer,
    select: setSelectedText,
    speak,
    markUnread: read.markUnreadFrom,
    dismissChoice: transcript.dismissChoice,
    previewMarkdown: setPreviewedFile,
    jump(id) {
      // What was folded into another message is shown there.
      const messageId = transcript.reactionView.foldedInto.get(id) ?? id;
      const { botId, groupId } = chat;
      sync.applyMessageJump({ botId, groupId, messageId }).catch(() => {});
    },
  });
  const onCall = useIsOnCall(chat.botId);
  const { readBoundary } = read;
  const rows = useThreadRows({
    ...chat,
    ...chat.roster,
    userId,
    rowActions,
    onCall,
    columnWidth,
    readSeq: readBoundary?.visit === visit ? readBoundary.seq : null,
    markedUnreadMessageId: read.markedUnreadMessageId,
    highlightedMessageId: scroll.highlightedMessageId,
  });
  return {
    ...chat,
    scroll,
    header,
    sync,
    paging,
    call,
    send,
    onCall,
    rows,
    failures,
    selectedText,
    setSelectedText,
    previewedFile,
    setPreviewedFile,
  };
}

/** By this the list knows whether something new has arrived at its end, and from whom. */
function useLatestRowKey({ transcript, feedback }: OpenChat, userId: string) {
  const { reactionView, peerTranscript } = transcript;
  const newest = latestArrivalMessage(reactionView.visibleMessages, peerTranscript.markerOf);
  const unsent = feedback.unsentSends.map(({ clientNonce }) => clientNonce);
  return latestThreadRowKey(newest?.id ?? null, unsent, isOwnThreadMessage(newest, userId));
}
