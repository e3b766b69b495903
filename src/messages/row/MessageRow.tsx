/**
 * One message of a chat with everything around it: the day, what it replies to, its bubble and the
 * reactions. It asks the server for nothing itself: all that can be done with it goes to the screen.
 */
import { memo, type ReactNode, useEffect, useMemo, useRef, useState } from "react";
import { type GestureResponderEvent, Pressable, StyleSheet, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { isPeerReceiptBlocks } from "@/shared/thread/peerReplies";
import { TimeSeparator, UnreadDivider } from "@/thread/list/listMarks";
import type { MessageRowProps } from "@/thread/types";
import { BotDot } from "@/ui/bots/BotDot";
import { useMobileTokens, useResolvedAppearance } from "@/ui/theme/useTheme";
import { MessageBubble } from "../bubble/MessageBubble";
import { messageHasInlineControls } from "../transcript/presentation";
import { type MessageActionProps, messageActions } from "./messageActions";
import { LIKE, ReactionChips } from "./ReactionChips";
import { ReplyLine } from "./ReplyLine";
import { canReactOnDoubleTap, createDoubleTapDetector, messageRowLayout } from "./rowRules";
import { ThreadReadOnlyContext } from "./threadReadOnly";

export const MessageRow = memo(function MessageRow(props: MessageRowProps) {
  const { message, actions, readOnly, activityBotId, activityColor, messageReactions } = props;
  const { id, role, blocks, createdAt, replyToMessageId, replyQuote, replyPreview } = message;
  const { muted, mutedForeground } = useMobileTokens();
  const menu = useMessageMenu(props);
  const like = useOptimisticLike(props, menu.react);
  const layout = messageRowLayout(blocks, props);
  const threadTarget = useThreadTarget(props);
  const canLike = canReactOnDoubleTap(menu.react !== undefined, blocks, props.waitingForUser);
  const watchesTaps = canLike && !messageHasInlineControls(blocks);
  const fromUser = role === "user";
  return (
    <View
      onLayout={
        props.enableJump
          ? ({ nativeEvent }) => actions.layout(id, nativeEvent.layout.y, props.index)
          : undefined
      }
      style={[
        styles.row,
        !props.headerAdjacent && styles.spaced,
        props.highlighted && { backgroundColor: muted },
      ]}
    >
      {props.separator && <TimeSeparator createdAt={createdAt} />}
      {props.unreadDivider && <UnreadDivider afterSeparator={props.separator} />}
      <View style={[styles.line, fromUser && styles.lineOfUser]}>
        {activityBotId && (
          <View style={styles.dot}>
            <BotDot color={activityColor ?? mutedForeground} identity={activityBotId} />
          </View>
        )}
        <View
          style={[
            { width: layout.width, maxWidth: layout.maxWidth },
            activityBotId ? styles.besideDot : undefined,
          ]}
        >
          {!isPeerReceiptBlocks(blocks) && (
            <ReplyLine
              targetId={replyToMessageId}
              quote={replyQuote}
              preview={replyPreview}
              author={props.replyAuthor}
              fallbackText={props.replyFallbackText}
              threadTarget={threadTarget}
              onJump={actions.jump}
            />
          )}
          <PressSurface
            fullWidth={layout.menuFullWidth}
            maxWidth={layout.menuMaxWidth}
            onLongPress={menu.actionProps.onLongPress}
            onDoubleTap={watchesTaps ? like.like : undefined}
          >
            <ThreadReadOnlyContext value={readOnly}>
              <MessageBubble
                row={props}
                actionProps={menu.actionProps}
                doubleTapSurface={canLike}
              />
            </ThreadReadOnlyContext>
          </PressSurface>
          <ReactionChips
            counts={messageReactions}
            pendingLike={like.isPending}
            fromUser={fromUser}
          />
        </View>
      </View>
    </View>
  );
});

function useThreadTarget({ botId, groupId }: MessageRowProps) {
  return useMemo(() => (groupId ? { groupId } : botId ? { botId } : undefined), [botId, groupId]);
}

function useMessageMenu(props: MessageRowProps) {
  const { message, actions, readOnly, onCall, markedUnread } = props;
  const colorScheme = useResolvedAppearance();
  const { locale } = useI18n();
  return useMemo(() => {
    const { react, openMenu, accessibilityActions, runAction } = messageActions(message, {
      ...{ actions, readOnly, onCall, markedUnread, colorScheme, locale },
    });
    const actionProps: MessageActionProps = {
      onLongPress: ({ nativeEvent }) => openMenu(nativeEvent.pageX, nativeEvent.pageY),
      accessibilityActions,
      onAccessibilityAction: ({ nativeEvent }) => runAction(nativeEvent.actionName),
    };
    return { react, actionProps };
  }, [message, actions, readOnly, onCall, markedUnread, colorScheme, locale]);
}

/** A like shows at once. It goes away again when the server refuses it. */
function useOptimisticLike(
  { messageReactions }: MessageRowProps,
  react: ReturnType<typeof messageActions>["react"],
) {
  const [isPending, setIsPending] = useState(false);
  const isSending = useRef(false);
  const isLiked = messageReactions?.has(LIKE) === true;
  useEffect(() => {
    if (isLiked) setIsPending(false);
  }, [isLiked]);
  const like = async () => {
    if (!react || isLiked || isPending || isSending.current) return;
    isSending.current = true;
    setIsPending(true);
    if (!(await react(LIKE))) setIsPending(false);
    isSending.current = false;
  };
  return { isPending, like };
}

interface SurfaceProps {
  fullWidth: boolean;
  maxWidth: number;
  onLongPress: (event: GestureResponderEvent) => void;
  onDoubleTap: (() => void) | undefined;
  children: ReactNode;
}

const pointOf = ({ nativeEvent }: GestureResponderEvent) => ({
  x: nativeEvent.pageX,
  y: nativeEvent.pageY,
  time: nativeEvent.timestamp,
});

/** Takes the long press and the double tap anywhere around a bubble. */
function PressSurface({ fullWidth, maxWidth, onLongPress, onDoubleTap, children }: SurfaceProps) {
  const detector = useRef(createDoubleTapDetector()).current;
  const taps = onDoubleTap && {
    onPressIn: (event: GestureResponderEvent) => detector.start(pointOf(event)),
    onTouchMove: (event: GestureResponderEvent) => void detector.move(pointOf(event)),
    onTouchCancel: detector.cancel,
    onPress: (event: GestureResponderEvent) => {
      if (detector.end(pointOf(event))) onDoubleTap();
    },
  };
  return (
    <Pressable
      accessible={false}
      focusable={false}
      onLongPress={onLongPress}
      {...taps}
      style={[styles.surface, fullWidth && { width: maxWidth }]}
    >
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { width: "100%" },
  spaced: { marginTop: 12 },
  line: { flexDirection: "row", gap: 8 },
  lineOfUser: { justifyContent: "flex-end" },
  dot: { paddingTop: 22 },
  besideDot: { flex: 1 },
  surface: { maxWidth: "100%", cursor: "auto" },
});
