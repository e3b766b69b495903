/** A browser may show its own bar only while it moves, or never. */
import { Animated, StyleSheet, View } from "react-native";
import { useMobileTokens } from "@/ui/theme/useTheme";
import type { BarProps } from "./SidewaysBar";

const HEIGHT = 3;

export function SidewaysBar({ pushed, viewport, content }: BarProps) {
  const { mutedForeground: backgroundColor } = useMobileTokens();
  const seen = viewport / content;
  const translateX = Animated.multiply(pushed, seen);
  return (
    <View pointerEvents="none" style={[styles.track, { width: viewport }]}>
      <Animated.View
        style={[
          styles.thumb,
          { backgroundColor, width: viewport * seen, transform: [{ translateX }] },
        ]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { position: "absolute", left: 0, bottom: 1, height: HEIGHT, overflow: "hidden" },
  thumb: { height: HEIGHT, borderRadius: HEIGHT / 2, opacity: 0.5 },
});
