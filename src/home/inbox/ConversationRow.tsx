/** One conversation in a list: whose it is, what was said last, when, and whether that is new. */
import { createContext, type ReactNode, useContext } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { heldPress } from "@/ui/controls/heldPress";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { androidRipple, native, useThemedStyles } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";

/** Whether the list stands in a narrow pane. */
export const CompactRowsContext = createContext(false);

/** The chat that is open beside the list. */
export const SelectedChatContext = createContext<string | null>(null);

export interface ConversationRowProps {
  /** Only chats of the inbox have an id here. By it the row shows that it is the open chat. */
  chatId?: string;
  title: string;
  preview: string;
  time: string;
  avatar: ReactNode;
  unread?: boolean;
  onPress: () => void;
  onLongPress?: (() => void) | undefined;
  accessibilityLabel: string;
  accessibilityHint?: string | undefined;
}

export function ConversationRow(props: ConversationRowProps) {
  const { chatId, title, preview, time, avatar, unread } = props;
  const styles = useThemedStyles(createStyles);
  const isCompact = useContext(CompactRowsContext);
  const selectedChat = useContext(SelectedChatContext);
  const isSelected = chatId !== undefined && chatId === selectedChat;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={props.accessibilityLabel}
      accessibilityHint={props.accessibilityHint}
      accessibilityState={isSelected ? { selected: true } : undefined}
      aria-current={isSelected || undefined}
      onPress={props.onPress}
      {...heldPress(props.onLongPress)}
      android_ripple={androidRipple()}
      style={[styles.row, isCompact && styles.compact, isSelected && styles.selected]}
    >
      {avatar}
      <View style={styles.body}>
        <View style={styles.top}>
          <Text numberOfLines={1} style={styles.title}>
            {title}
          </Text>
          {time !== "" && <Text style={styles.time}>{time}</Text>}
          {unread && <View aria-hidden style={styles.dot} />}
        </View>
        <Text numberOfLines={1} style={[styles.preview, unread && styles.unreadPreview]}>
          {preview}
        </Text>
      </View>
    </Pressable>
  );
}

const createStyles = () =>
  StyleSheet.create({
    row: {
      flexDirection: "row",
      alignItems: "center",
      minHeight: 72,
      paddingVertical: 14,
      paddingHorizontal: 16,
      gap: 12,
    },
    compact: { paddingHorizontal: 12, gap: 10 },
    selected: {
      marginHorizontal: 12,
      paddingHorizontal: 4,
      borderRadius: 12,
      overflow: "hidden",
      backgroundColor: native.fillPressed,
    },
    body: { flex: 1, gap: 2 },
    top: { flexDirection: "row", alignItems: "center", gap: 8 },
    title: { flex: 1, color: native.label, ...typeScale.cardTitle },
    time: { color: native.tertiaryLabel, ...typeScale.caption },
    dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: mobileTokens().unread },
    preview: { color: native.secondaryLabel, ...typeScale.secondary },
    unreadPreview: { color: native.label, fontWeight: fontWeight.semibold },
  });
