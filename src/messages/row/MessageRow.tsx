/**
 * One message of a chat with everything around it: the day, what it replies to, its bubble and the
 * reactions. It asks the server for nothing itself: all that can be done with it goes to the screen.
 */
import { memo, useEffect, useMemo, useRef } from "react";
import { StyleSheet, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { isPeerReceiptBlocks } from "@/shared/thread/peerReplies";
import { BotDot } from "@/ui/bots/BotDot";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { LeftOutIfBroken } from "@/ui/layout/LeftOutIfBroken";
import { useMobileTokens, useResolvedAppearance } from "@/ui/theme/useTheme";
import { MessageBubble } from "../bubble/MessageBubble";
import type { MessageRowProps } from "../types";
import { TimeSeparator, UnreadDivider } from "./listMarks";
import { canReact, type MessageActionProps, messageActions, messageMenu } from "./messageActions";
import { presentMessageMenu } from "./messageMenu";
import { PressSurface } from "./PressSurface";
import { ReactionChips } from "./ReactionChips";
import { ReplyLine } from "./ReplyLine";
import { canReactOnDoubleTap, messageRowLayout } from "./rowRules";
import { ThreadReadOnlyContext } from "./threadReadOnly";
import { useOptimisticLike } from "./useOptimisticLike";

/** Above each row. */
export const ROW_GAP = 12;

export const MessageRow = memo(function MessageRow(props: MessageRowProps) {
  const { message, activityBotId, activityColor, separator } = props;
  const { blocks, createdAt } = message;
  const { muted, mutedForeground } = useMobileTokens();
  const actionProps = useActionProps(props);
  const canLike = canReactOnDoubleTap(canReact(message, props), blocks, props.waitingForUser);
  const { isPending, like } = useOptimisticLike(props);
  const { width, maxWidth, surfaceWidth } = messageRowLayout(blocks, props.columnWidth);
  const fromUser = message.role === "user";
  const isDrawn = useRef(false);
  useEffect(() => {
    isDrawn.current = true;
  }, []);
  return (
    <View
      style={[
        styles.row,
        !props.headerAdjacent && styles.spaced,
        props.highlighted && { backgroundColor: muted },
      ]}
    >
      {separator && <TimeSeparator createdAt={createdAt} />}
      {props.unreadDivider && (
        <GentleHeight isLate={isDrawn.current}>
          <UnreadDivider afterSeparator={separator} />
        </GentleHeight>
      )}
      <View style={[styles.line, fromUser && styles.lineOfUser]}>
        {activityBotId && (
          <View style={styles.dot}>
            <BotDot color={activityColor ?? mutedForeground} identity={activityBotId} />
          </View>
        )}
        <View style={[{ width, maxWidth }, fromUser && styles.columnOfUser]}>
          {!isPeerReceiptBlocks(blocks) && <Reply {...props} />}
          <PressSurface
            width={surfaceWidth}
            onLongPress={actionProps.onLongPress}
            onDoubleTap={canLike ? like : undefined}
          >
            <ThreadReadOnlyContext value={props.readOnly}>
              <LeftOutIfBroken>
                <MessageBubble row={props} actionProps={actionProps} />
              </LeftOutIfBroken>
            </ThreadReadOnlyContext>
          </PressSurface>
          <ReactionChips
            counts={props.messageReactions}
            pendingLike={isPending}
            fromUser={fromUser}
            isLate={isDrawn.current}
          />
        </View>
      </View>
    </View>
  );
});

function Reply({ message, actions, botId, groupId, ...props }: MessageRowProps) {
  const threadTarget = useMemo(
    () => (groupId ? { groupId } : botId ? { botId } : undefined),
    [botId, groupId],
  );
  return (
    <ReplyLine
      targetId={message.replyToMessageId}
      quote={message.replyQuote}
      preview={message.replyPreview}
      author={props.replyAuthor}
      fallbackText={props.replyFallbackText}
      threadTarget={threadTarget}
      onJump={actions.jump}
    />
  );
}

function useActionProps(props: MessageRowProps): MessageActionProps {
  const { message, actions, readOnly, onCall, markedUnread } = props;
  const colorScheme = useResolvedAppearance();
  const { locale } = useI18n();
  return useMemo(() => {
    const chat = { actions, readOnly, onCall, markedUnread, colorScheme };
    const offered = messageActions(message, chat);
    return {
      onLongPress: ({ nativeEvent: { pageX: x, pageY: y } }) =>
        presentMessageMenu(messageMenu(message, chat, { x, y })),
      accessibilityActions: offered.map(({ name, label }) => ({ name, label })),
      onAccessibilityAction: ({ nativeEvent: { actionName } }) =>
        offered.find(({ name }) => name === actionName)?.run(),
    };
  }, [message, actions, readOnly, onCall, markedUnread, colorScheme, locale]);
}

const styles = StyleSheet.create({
  row: { width: "100%", borderRadius: 20 },
  spaced: { marginTop: ROW_GAP },
  line: { flexDirection: "row" },
  lineOfUser: { justifyContent: "flex-end" },
  columnOfUser: { alignItems: "flex-end" },
  // Beside the column, so that the answer stands where it will stand without the dot.
  dot: { position: "absolute", top: 22, left: -14 },
});
