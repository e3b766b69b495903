/** Bars that move while somebody speaks or listens, and rest while the bot thinks or nobody listens. */
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { useReducedMotion } from "@/ui/theme/useReducedMotion";
import { useMobileTokens } from "@/ui/theme/useTheme";
import type { CallSnapshot } from "./callStore";

const HEIGHTS = [9, 15, 21, 15, 9];
const LOWEST = 0.35;
const BETWEEN_MS = 90;

export function Waveform({ phase, isMuted }: Pick<CallSnapshot, "phase"> & { isMuted: boolean }) {
  const isQuiet = phase === "thinking" || (phase === "listening" && isMuted);
  const isStill = useReducedMotion() || isQuiet;
  const duration = isStill ? 0 : phase === "speaking" ? 300 : 600;
  return (
    <View
      aria-hidden
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      style={styles.wave}
    >
      {HEIGHTS.map((height, at) => (
        <Bar key={at} height={height} delay={at * BETWEEN_MS} duration={duration} />
      ))}
    </View>
  );
}

interface BarProps {
  height: number;
  delay: number;
  /** How long one move up or down takes; 0 for none. */
  duration: number;
}

function Bar({ height, delay, duration }: BarProps) {
  const { foreground, mutedForeground } = useMobileTokens();
  const scale = useSharedValue(LOWEST);
  useEffect(() => {
    if (!duration) return;
    const moves = withRepeat(withTiming(1, { duration }), -1, true);
    scale.value = withDelay(delay, moves);
    return () => {
      cancelAnimation(scale);
      scale.value = LOWEST;
    };
  }, [scale, delay, duration]);
  const stretched = useAnimatedStyle(() => ({ transform: [{ scaleY: scale.value }] }));
  const backgroundColor = duration ? foreground : mutedForeground;
  return <Animated.View style={[styles.bar, { height, backgroundColor }, stretched]} />;
}

const styles = StyleSheet.create({
  wave: { flex: 1, minWidth: 27, height: 22, flexDirection: "row", alignItems: "center", gap: 3 },
  bar: { width: 3, borderRadius: 1.5 },
});
