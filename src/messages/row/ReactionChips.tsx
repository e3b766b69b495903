/** The reactions to a message, counted. */
import { StyleSheet, Text, View } from "react-native";
import type { ReactionCounts } from "@/shared/thread/reactions";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { LIKE } from "./useOptimisticLike";

interface ChipsProps {
  counts: ReactionCounts | undefined;
  /** A like that is on its way. */
  pendingLike: boolean;
  fromUser: boolean;
  /** The message stands there already. */
  isLate: boolean;
}

export function ReactionChips({ counts, pendingLike, fromUser, isLate }: ChipsProps) {
  const styles = useThemedStyles(createStyles);
  const pending: [string, number][] = pendingLike && !counts?.has(LIKE) ? [[LIKE, 1]] : [];
  if (!counts?.size && pending.length === 0) return null;
  return (
    <GentleHeight isLate={isLate} style={[styles.row, fromUser && styles.rowOfUser]}>
      {[...(counts ?? []), ...pending].map(([emoji, count]) => (
        <View key={emoji} style={styles.chip}>
          <Text style={styles.text}>{count > 1 ? `${emoji} ${count}` : emoji}</Text>
        </View>
      ))}
    </GentleHeight>
  );
}

function createStyles() {
  const { muted, border, foreground } = mobileTokens();
  return StyleSheet.create({
    row: { flexDirection: "row", flexWrap: "wrap", gap: 4, paddingTop: 4 },
    rowOfUser: { justifyContent: "flex-end" },
    chip: {
      borderRadius: 999,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: border,
      backgroundColor: muted,
      paddingHorizontal: 8,
      paddingVertical: 4,
    },
    text: { ...typeScale.footnote, color: foreground },
  });
}
