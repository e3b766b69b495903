/** The reactions to a message, counted. */
import { StyleSheet, Text, View } from "react-native";
import Animated, { useReducedMotion, ZoomIn } from "react-native-reanimated";
import type { ReactionCounts } from "@/shared/thread/reactions";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

export const LIKE = "👍";

interface ChipsProps {
  counts: ReactionCounts | undefined;
  /** A like that is on its way. */
  pendingLike: boolean;
  fromUser: boolean;
}

export function ReactionChips({ counts, pendingLike, fromUser }: ChipsProps) {
  const { muted, border, foreground } = useMobileTokens();
  const reducedMotion = useReducedMotion();
  const showsPending = pendingLike && !counts?.has(LIKE);
  if (!counts?.size && !showsPending) return null;
  const chip = [styles.chip, { backgroundColor: muted, borderColor: border }];
  const text = [typeScale.footnote, { color: foreground }];
  return (
    <View style={[styles.row, fromUser && styles.rowOfUser]}>
      {[...(counts ?? [])].map(([emoji, count]) => (
        <View key={emoji} style={chip}>
          <Text style={text}>{count > 1 ? `${emoji} ${count}` : emoji}</Text>
        </View>
      ))}
      {showsPending && (
        <Animated.View
          entering={
            reducedMotion
              ? undefined
              : ZoomIn.duration(150).withInitialValues({ transform: [{ scale: 0.9 }] })
          }
          style={chip}
        >
          <Text style={text}>{LIKE}</Text>
        </Animated.View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", gap: 4, marginTop: 4 },
  rowOfUser: { justifyContent: "flex-end" },
  chip: {
    borderRadius: 999,
    borderWidth: StyleSheet.hairlineWidth,
    paddingHorizontal: 8,
    paddingVertical: 4,
  },
});
