/** The band at the foot of a chat: the composer, and above it what goes along with the message. */
import { memo, type Ref } from "react";
import {
  Pressable,
  ScrollView,
  type StyleProp,
  StyleSheet,
  Text,
  View,
  type ViewStyle,
} from "react-native";
import { useKeyboardHandler } from "react-native-keyboard-controller";
import Animated, { interpolate, useAnimatedStyle, useSharedValue } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { type ThreadTarget, threadTargetOf } from "@/client/thread/threadTarget";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { useI18n } from "@/i18n/useI18n";
import { ReplyThumbnail } from "@/messages/bubble/ReplyThumbnail";
import { previewMessageText } from "@/messages/row/messagePreview";
import { keyboard } from "@/platform/keyboard";
import { type ReplyAttachment, replyAttachment, replyLabel } from "@/shared/thread/replyPreview";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { PendingAttachment } from "../attachments/pendingAttachments";
import { AttachmentChip } from "./AttachmentChip";
import { type ComposerHandle, type ComposerProps, ThreadComposer } from "./ThreadComposer";

const ABOVE_KEYBOARD = 12;

interface DockProps extends Omit<ComposerProps, "ref" | "replyTargetId" | "attachmentIds"> {
  composerRef: Ref<ComposerHandle>;
  groupId: string | undefined;
  hidden: boolean;
  fadeStyle: StyleProp<ViewStyle>;
  replyTarget: ThreadMessage | undefined;
  replyAuthor: string;
  onDismissReply: () => void;
  attachmentNotice: string | undefined;
  attachments: readonly PendingAttachment[];
  onRemoveAttachment: (id: string) => void;
}

/** Its props stay the same while an answer grows above it, and so it is not drawn for each word. */
export const ThreadComposerDock = memo(function ThreadComposerDock(props: DockProps) {
  const { replyTarget, attachmentNotice, attachments } = props;
  const padding = useKeyboardPadding();
  if (props.hidden) return null;
  return (
    <Animated.View style={[styles.dock, padding]}>
      <View pointerEvents="none" style={props.fadeStyle} />
      {(replyTarget || attachmentNotice || attachments.length > 0) && <GoingAlong {...props} />}
      <ThreadComposer
        {...props}
        ref={props.composerRef}
        replyTargetId={replyTarget?.id}
        attachmentIds={attachments.map(({ id }) => id)}
      />
    </Animated.View>
  );
});

/** What goes along with the message. It scrolls where the text being written leaves no room. */
function GoingAlong(props: DockProps) {
  const { replyTarget, attachmentNotice, attachments } = props;
  const { card, warning } = useMobileTokens();
  return (
    <ScrollView
      keyboardShouldPersistTaps="always"
      style={styles.along}
      contentContainerStyle={styles.alongRows}
    >
      {replyTarget && (
        <View style={[styles.reply, { backgroundColor: card }]}>
          <ComposerReplyPreview
            author={props.replyAuthor}
            quote={props.replyQuote}
            text={previewMessageText(replyTarget)}
            attachment={replyAttachment(replyTarget.blocks)}
            threadTarget={threadTargetOf(props)}
          />
          <ReplyDismissButton onPress={props.onDismissReply} />
        </View>
      )}
      {attachmentNotice && (
        // Whoever has picked too many files still sees those that go along.
        <Text
          numberOfLines={4}
          accessibilityLiveRegion="polite"
          style={[styles.line, { color: warning }]}
        >
          {attachmentNotice}
        </Text>
      )}
      {attachments.length > 0 && (
        <View style={styles.chips}>
          {attachments.map((attachment) => (
            <AttachmentChip
              key={attachment.id}
              attachment={attachment}
              onRemove={() => props.onRemoveAttachment(attachment.id)}
            />
          ))}
        </View>
      )}
    </ScrollView>
  );
}

/** The room below the composer shrinks in step with the keyboard, also while it is dragged away. */
function useKeyboardPadding() {
  const { bottom } = useSafeAreaInsets();
  const resting = Math.max(bottom + ABOVE_KEYBOARD, 24);
  const progress = useSharedValue(keyboard.isVisible() ? 1 : 0);
  useKeyboardHandler(
    {
      onMove(event) {
        "worklet";
        progress.value = event.progress;
      },
      onInteractive(event) {
        "worklet";
        progress.value = event.progress;
      },
      onEnd(event) {
        "worklet";
        progress.value = event.progress;
      },
    },
    [],
  );
  return useAnimatedStyle(
    () => ({ paddingBottom: interpolate(progress.value, [0, 1], [resting, ABOVE_KEYBOARD]) }),
    [resting],
  );
}

interface ReplyPreviewProps {
  author: string;
  quote: string | undefined;
  text: string;
  attachment: ReplyAttachment | undefined;
  threadTarget: ThreadTarget | undefined;
}

export function ComposerReplyPreview(props: ReplyPreviewProps) {
  const { author, quote, attachment, threadTarget } = props;
  const { t } = useI18n();
  const { foreground, mutedForeground } = useMobileTokens();
  const labels = { photo: t("Photo"), attachment: t("Attachment") };
  return (
    <View style={styles.preview}>
      <ReplyThumbnail attachment={attachment} threadTarget={threadTarget} />
      <View style={styles.previewTexts}>
        <Text numberOfLines={1} style={[typeScale.footnote, { color: mutedForeground }]}>
          {author}
        </Text>
        <Text numberOfLines={1} style={[styles.line, { color: foreground }]}>
          {replyLabel(quote, props.text, attachment, labels)}
        </Text>
      </View>
    </View>
  );
}

export function ReplyDismissButton({ onPress }: { onPress: () => void }) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t("Cancel reply")}
      hitSlop={8}
      onPress={onPress}
    >
      <NativeSymbol android="close-circle" size={20} color={mutedForeground} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  dock: { gap: 8, flexShrink: 1 },
  // Gives way before the text does.
  along: { flexGrow: 0, flexShrink: 1000 },
  alongRows: { gap: 8 },
  reply: {
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    borderRadius: 16,
    paddingVertical: 10,
    paddingHorizontal: 14,
  },
  preview: { flex: 1, flexDirection: "row", alignItems: "center", gap: 10 },
  previewTexts: { flex: 1 },
  line: { fontSize: 13, lineHeight: 18 },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
