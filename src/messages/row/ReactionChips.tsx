/** The reactions to a message, counted. */
import { useEffect, useState } from "react";
import { Animated, StyleSheet, Text } from "react-native";
import { motion } from "@/platform/motion";
import type { ReactionCounts } from "@/shared/thread/reactions";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { glideTo } from "@/ui/layout/glideTo";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { LIKE } from "./useOptimisticLike";

interface ChipsProps {
  counts: ReactionCounts | undefined;
  pendingLike: boolean;
  fromUser: boolean;
  /** The message was there before its reactions. */
  isLate: boolean;
}

export function ReactionChips({ counts, pendingLike, fromUser, isLate }: ChipsProps) {
  const styles = useThemedStyles(createStyles);
  const pending: [string, number][] = pendingLike && !counts?.has(LIKE) ? [[LIKE, 1]] : [];
  if (!counts?.size && pending.length === 0) return null;
  return (
    <GentleHeight
      isLate={isLate}
      growsAtOnce={pendingLike}
      style={[styles.row, fromUser && styles.rowOfUser]}
    >
      {[...(counts ?? []), ...pending].map(([emoji, count]) => (
        <Chip
          key={emoji}
          text={count > 1 ? `${emoji} ${count}` : emoji}
          zooms={pending.length > 0 && emoji === LIKE}
        />
      ))}
    </GentleHeight>
  );
}

const ZOOM = { from: 0.9, durationMs: 150 };

interface ChipProps {
  text: string;
  zooms: boolean;
}

function Chip({ text, zooms }: ChipProps) {
  const styles = useThemedStyles(createStyles);
  const [scale] = useState(() => new Animated.Value(zooms && !motion.isReduced() ? ZOOM.from : 1));
  useEffect(() => {
    const zoom = glideTo(scale, { toValue: 1, duration: ZOOM.durationMs, useNativeDriver: true });
    zoom.start();
    return () => zoom.stop();
  }, [scale]);
  return (
    <Animated.View style={[styles.chip, { transform: [{ scale }] }]}>
      <Text style={styles.text}>{text}</Text>
    </Animated.View>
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
