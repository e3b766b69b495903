/** Above a reply: whom it answers, and the beginning of what that said. */
import { Pressable, StyleSheet, Text } from "react-native";
import type { ThreadTarget } from "@/client/thread/threadTarget";
import type { ReplyPreview } from "@/contract/thread/repliesAndReactions";
import { useI18n } from "@/i18n/useI18n";
import { replyLabel } from "@/shared/thread/replyPreview";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { ReplyThumbnail } from "../bubble/ReplyThumbnail";

interface ReplyLineProps {
  targetId: string | undefined;
  quote: string | null | undefined;
  /** Null when the server no longer has the message. */
  preview: ReplyPreview | null | undefined;
  author: string | undefined;
  fallbackText: string | undefined;
  threadTarget: ThreadTarget | undefined;
  onJump: (messageId: string) => void;
}

export function ReplyLine(props: ReplyLineProps) {
  const { targetId, quote, preview, author, fallbackText, threadTarget, onJump } = props;
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const text = [typeScale.footnote, styles.text, { color: mutedForeground }];
  if (!targetId && !quote) return null;
  if (!targetId || preview === null) {
    return (
      <Text selectable={false} style={[text, styles.line]}>
        {t("Original message unavailable")}
      </Text>
    );
  }
  const attachment = preview?.attachment;
  const excerpt = preview?.text || (attachment ? "" : fallbackText);
  const labels = { photo: t("Photo"), attachment: t("Attachment") };
  return (
    <Pressable
      accessibilityRole="button"
      hitSlop={12}
      onPress={() => onJump(targetId)}
      style={styles.line}
    >
      <NativeSymbol android="arrow-undo" size={12} color={mutedForeground} />
      <ReplyThumbnail attachment={attachment} threadTarget={threadTarget} />
      <Text selectable={false} numberOfLines={1} style={text}>
        {author}: {replyLabel(quote ?? undefined, excerpt, attachment, labels)}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    maxWidth: "100%",
    marginBottom: 6,
  },
  text: { flexShrink: 1 },
});
