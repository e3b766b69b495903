/** Makes the rows of the message list out of the open chat. */
import { type ReactElement, useCallback, useMemo, useRef } from "react";
import { StyleSheet, View } from "react-native";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { useI18n } from "@/i18n/useI18n";
import { TimeSeparator, UnreadDivider } from "@/messages/row/listMarks";
import { MessageRow } from "@/messages/row/MessageRow";
import { previewMessageText } from "@/messages/row/messagePreview";
import type {
  ChildBotBlock,
  MessageRowProps,
  RosterBot,
  ThreadIds,
  ThreadRowActions,
  UserBubbleColors,
} from "@/messages/types";
import { isDurableMessage } from "@/shared/live/liveMessages";
import {
  answerableAskMessageIds,
  dismissableAskMessageIds,
  savedAskMessageIds,
} from "@/shared/thread/asks";
import type { PeerExchange } from "@/shared/thread/peerLines";
import type { ReactionCounts } from "@/shared/thread/reactions";
import {
  timeSeparatorIds,
  unreadDividerMessageId,
  voiceChatHoldsMessage,
} from "@/shared/thread/separators";
import { groupVoiceChats } from "@/shared/voice/voiceChats";
import { useGrown } from "../history/growth";
import type { ThreadHistory } from "../types";
import { type ListedItem, withRowsOfCalls } from "./callRows";
import { inDrawnOrder } from "./drawnOrder";
import { replyAuthor, rowActivity, runsWaitingForUser } from "./rowDetails";
import { VoiceChatCard } from "./VoiceChatCard";

interface RowsOptions extends ThreadIds {
  history: Pick<ThreadHistory, "snap" | "growing" | "showingSaved">;
  userId: string;
  transcript: {
    showBotSenderName: boolean;
    reactionView: {
      reactions: ReadonlyMap<string, ReactionCounts>;
      mentions: ReadonlyMap<string, ChildBotBlock[]>;
    };
    exchanges: { lines: ReadonlyMap<string, PeerExchange> };
    visibleMessages: ThreadMessage[];
  };
  rowActions: ThreadRowActions;
  inGroup: boolean;
  readOnly: boolean;
  onCall: boolean;
  displayName: string;
  mentionBots: readonly RosterBot[];
  currentBot: RosterBot | undefined;
  userBubble?: UserBubbleColors | undefined;
  columnWidth: number;
  /** Messages after this one were unread when the visit began. */
  readSeq: number | null;
  markedUnreadMessageId: string | undefined;
  highlightedMessageId: string | null;
}

interface RowPlace {
  /** In a call, the time and the line above unread messages stand above the call's card. */
  isOfCall?: boolean | undefined;
}

export type RenderMessageRow = (message: ThreadMessage, place?: RowPlace) => ReactElement;

export function useThreadRows(options: RowsOptions) {
  const { snap, growing, showingSaved } = options.history;
  const { userId, transcript, rowActions, botId, groupId, inGroup, readOnly } = options;
  const { onCall, displayName, mentionBots, currentBot, userBubble, columnWidth } = options;
  const { readSeq, markedUnreadMessageId, highlightedMessageId } = options;
  const { visibleMessages, exchanges, showBotSenderName } = transcript;
  const { reactions, mentions } = transcript.reactionView;
  const { locale } = useI18n();
  const members = snap?.members;

  const stored = useStoredMessages(snap?.messages ?? []);
  const { run = null, activeRuns } = snap ?? {};
  const { answerable, dismissable, waiting } = useMemo(() => {
    const conversation = { messages: stored, run, activeRuns };
    return {
      answerable: showingSaved ? savedAskMessageIds(stored) : answerableAskMessageIds(conversation),
      dismissable: dismissableAskMessageIds(conversation, userId),
      waiting: runsWaitingForUser(conversation),
    };
  }, [stored, run, activeRuns, showingSaved, userId]);
  const storedVisible = useStoredMessages(visibleMessages);
  const separators = useMemo(() => timeSeparatorIds(storedVisible), [storedVisible]);
  const dividerId = unreadDividerMessageId(storedVisible, readSeq, snap?.olderCursor ?? null);
  const byId = useMemo(() => new Map(stored.map((message) => [message.id, message])), [stored]);

  const renderMessageRow = useCallback<RenderMessageRow>(
    (message, { isOfCall = false } = {}) => {
      const { id, runId, replyToMessageId, replyPreview } = message;
      const target = replyToMessageId ? byId.get(replyToMessageId) : undefined;
      const speakers = { members, bots: mentionBots, displayName };
      const isReply = replyToMessageId !== undefined;
      return (
        <GrowingRow
          growing={growing}
          message={message}
          actions={rowActions}
          botId={botId}
          groupId={groupId}
          bubbleBotId={botId ?? members?.[0]?.botId ?? ""}
          botName={displayName}
          showBotSenderName={showBotSenderName}
          bots={mentionBots}
          members={members}
          readOnly={readOnly}
          onCall={onCall}
          inGroup={inGroup}
          columnWidth={columnWidth}
          userBubble={userBubble}
          canAnswer={!readOnly && answerable.has(id)}
          canDismiss={dismissable.has(id)}
          highlighted={id === highlightedMessageId}
          separator={!isOfCall && separators.has(id)}
          headerAdjacent={false}
          unreadDivider={!isOfCall && id === dividerId}
          markedUnread={id === markedUnreadMessageId}
          replyAuthor={isReply ? replyAuthor(message, target, speakers) : undefined}
          replyFallbackText={target && !replyPreview?.text ? previewMessageText(target) : undefined}
          waitingForUser={runId !== undefined && waiting.has(runId)}
          messageReactions={reactions.get(id)}
          mentions={mentions.get(id)}
          peerExchange={exchanges.lines.get(id)}
          {...rowActivity(message, { inGroup, botId, members, currentBot })}
        />
      );
    },
    [
      locale,
      growing,
      byId,
      members,
      mentionBots,
      displayName,
      rowActions,
      botId,
      groupId,
      showBotSenderName,
      readOnly,
      onCall,
      inGroup,
      columnWidth,
      userBubble,
      answerable,
      dismissable,
      highlightedMessageId,
      separators,
      dividerId,
      markedUnreadMessageId,
      waiting,
      reactions,
      mentions,
      exchanges,
      currentBot,
    ],
  );

  const liveItems = useMemo(
    () => withRowsOfCalls(groupVoiceChats(inDrawnOrder(visibleMessages))).reverse(),
    [visibleMessages],
  );
  const renderItem = useCallback(
    (item: ListedItem) => {
      if (item.kind === "message") return renderMessageRow(item.message, item);
      const first = item.messages[0];
      const separator = first !== undefined && separators.has(first.id);
      return (
        <View style={styles.voiceChat}>
          {separator && <TimeSeparator createdAt={first.createdAt} />}
          {voiceChatHoldsMessage(item, dividerId) && <UnreadDivider afterSeparator={separator} />}
          <VoiceChatCard group={item} growing={growing} />
        </View>
      );
    },
    [renderMessageRow, separators, dividerId, growing],
  );
  return { liveItems, renderMessageRow, renderItem };
}

function GrowingRow({ growing, ...row }: MessageRowProps & Pick<ThreadHistory, "growing">) {
  const [message = row.message] = useGrown(growing, [row.message]);
  return <MessageRow {...row} message={message} />;
}

/**
 * The messages that are stored, as the same list while a reply is being written. What is worked out
 * from them would otherwise be worked out again for every word of it.
 */
function useStoredMessages(messages: readonly ThreadMessage[]): ThreadMessage[] {
  const held = useRef<ThreadMessage[]>([]);
  const stored = messages.filter(isDurableMessage);
  const isSame =
    stored.length === held.current.length &&
    stored.every((message, at) => message === held.current[at]);
  if (!isSame) held.current = stored;
  return held.current;
}

const styles = StyleSheet.create({ voiceChat: { width: "100%", marginTop: 12 } });
