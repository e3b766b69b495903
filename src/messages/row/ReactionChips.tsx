/** The reactions to a message, counted. */
import { StyleSheet, Text, View } from "react-native";
import Animated, { ZoomIn } from "react-native-reanimated";
import type { ReactionCounts } from "@/shared/thread/reactions";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useReducedMotion } from "@/ui/theme/useReducedMotion";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { LIKE } from "./useOptimisticLike";

interface ChipsProps {
  counts: ReactionCounts | undefined;
  /** A like that is on its way. */
  pendingLike: boolean;
  fromUser: boolean;
}

export function ReactionChips({ counts, pendingLike, fromUser }: ChipsProps) {
  const styles = useThemedStyles(createStyles);
  const showsPending = pendingLike && !counts?.has(LIKE);
  if (!counts?.size && !showsPending) return null;
  return (
    <View style={[styles.row, fromUser && styles.rowOfUser]}>
      {[...(counts ?? [])].map(([emoji, count]) => (
        <View key={emoji} style={styles.chip}>
          <Text style={styles.text}>{count > 1 ? `${emoji} ${count}` : emoji}</Text>
        </View>
      ))}
      {showsPending && <PendingLike />}
    </View>
  );
}

const grow = ZoomIn.duration(150).withInitialValues({ transform: [{ scale: 0.9 }] });

function PendingLike() {
  const styles = useThemedStyles(createStyles);
  const isStill = useReducedMotion();
  return (
    <Animated.View entering={isStill ? undefined : grow} style={styles.chip}>
      <Text style={styles.text}>{LIKE}</Text>
    </Animated.View>
  );
}

function createStyles() {
  const { muted, border, foreground } = mobileTokens();
  return StyleSheet.create({
    row: { flexDirection: "row", flexWrap: "wrap", gap: 4, marginTop: 4 },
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
