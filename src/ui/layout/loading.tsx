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

export const isForegroundState = (state: string) => state !== "background";

const isForeground = () => isForegroundState(appState.current());
export const useAppForeground = () =>
  useSyncExternalStore(appState.subscribe, isForeground, isForeground);

interface SkeletonProps {
  width?: DimensionValue;
  height?: number;
  radius?: number;
  style?: StyleProp<ViewStyle>;
}

const PULSE = { duration: 900, easing: Easing.inOut(Easing.ease) };

export function Skeleton({ width, height = 12, radius = 6, style }: SkeletonProps) {
  useMobileTokens();
  const reducedMotion = useReducedMotion();
  const opacity = useSharedValue(1);
  useEffect(() => {
    if (reducedMotion) return;
    opacity.value = withRepeat(withTiming(0.5, PULSE), -1, true);
    return () => {
      cancelAnimation(opacity);
      opacity.value = 1;
    };
  }, [opacity, reducedMotion]);
  const pulse = useAnimatedStyle(() => ({ opacity: opacity.value }));
  const block = { width, height, borderRadius: radius, backgroundColor: native.fill };
  return <Animated.View aria-hidden style={[block, style, pulse]} />;
}

export function InboxSkeleton({ rows = 5 }: { rows?: number }) {
  const { t } = useI18n();
  return (
    <View accessibilityRole="progressbar" accessibilityLabel={t("Loading…")} style={styles.inbox}>
      {Array.from({ length: rows }, (_, row) => (
        <View key={row} style={styles.row}>
          <Skeleton width={6} height={6} radius={3} />
          <View style={styles.bars}>
            <Skeleton width={row % 2 ? "38%" : "52%"} height={14} />
            <Skeleton width={row % 2 ? "72%" : "84%"} />
          </View>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  inbox: { paddingTop: 120, paddingHorizontal: 16, gap: 22 },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  bars: { flex: 1, gap: 8 },
});
