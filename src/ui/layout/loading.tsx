/** What shows while something loads, and whether anybody is there to see it. */
import { useEffect, useSyncExternalStore } from "react";
import {
  type DimensionValue,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { useI18n } from "@/i18n/useI18n";
import { appState } from "@/platform/appState";
import { useReducedMotion } from "../theme/useReducedMotion";
import { native, useMobileTokens } from "../theme/useTheme";

/**
 * Counts "inactive" as foreground too, such as while iOS shows the app switcher. Only "background"
 * means that nobody is looking.
 */
export const isForegroundState = (state: string) => state !== "background";

const isForeground = () => isForegroundState(appState.current());
/**
 * The snapshot is a boolean, so a change from "active" to "inactive" draws nothing again.
 */
export const useAppForeground = () =>
  useSyncExternalStore(appState.subscribe, isForeground, isForeground);

export interface SkeletonProps {
  width?: DimensionValue;
  height?: number;
  radius?: number;
  style?: StyleProp<ViewStyle>;
}

/**
 * One way only: from full to half takes 900 ms, and there and back 1800 ms.
 */
const PULSE = { duration: 900, easing: Easing.inOut(Easing.ease) };

/**
 * Each call runs a pulse of its own, so blocks that should share one need a common parent that
 * carries the style, as in `InboxSkeleton`. With reduced motion the opacity stays at 1.
 */
function usePulse() {
  const reducedMotion = useReducedMotion();
  const opacity = useSharedValue(1);
  useEffect(() => {
    if (reducedMotion) return;
    // -1 repeats without end, and `true` runs every second round backwards, so the opacity goes 1,
    // 0.5, 1 without a jump.
    opacity.value = withRepeat(withTiming(0.5, PULSE), -1, true);
    return () => {
      cancelAnimation(opacity);
      // When reduced motion is switched on in the middle of a pulse, the block would otherwise
      // stay as faint as it was just then.
      opacity.value = 1;
    };
  }, [opacity, reducedMotion]);
  return useAnimatedStyle(() => ({ opacity: opacity.value }));
}

/**
 * A plain function and not a hook, so `InboxSkeleton` can call it for each row inside its loop.
 */
const blockStyle = ({ width, height = 12, radius = 6 }: SkeletonProps) => ({
  width,
  height,
  borderRadius: radius,
  backgroundColor: native.fill,
});

/**
 * The order of styles counts: `style` may override size and colour, but the pulse comes last and
 * keeps the opacity.
 */
export function Skeleton({ style, ...size }: SkeletonProps) {
  useMobileTokens();
  return <Animated.View aria-hidden style={[blockStyle(size), style, usePulse()]} />;
}

/** Its blocks pulse as one: it stands there at every start, when the app has enough to do. */
export function InboxSkeleton({ rows = 5 }: { rows?: number }) {
  const { t } = useI18n();
  useMobileTokens();
  return (
    // Draws nothing itself. Android would leave it out, and its label with it.
    <View collapsable={false} accessibilityRole="progressbar" accessibilityLabel={t("Loading…")}>
      <Animated.View aria-hidden style={[styles.inbox, usePulse()]}>
        {Array.from({ length: rows }, (_, row) => (
          <View key={row} style={styles.row}>
            <View style={blockStyle({ width: 6, height: 6, radius: 3 })} />
            <View style={styles.bars}>
              <View style={blockStyle({ width: row % 2 ? "38%" : "52%", height: 14 })} />
              <View style={blockStyle({ width: row % 2 ? "72%" : "84%" })} />
            </View>
          </View>
        ))}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  inbox: { paddingTop: 120, paddingHorizontal: 16, gap: 22 },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  bars: { flex: 1, gap: 8 },
});
