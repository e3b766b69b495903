/** A sky with a warm glow at its foot, behind the first things that somebody sees of the app. */
import { type ReactNode, useId } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import Svg, { Defs, Ellipse, LinearGradient, RadialGradient, Rect, Stop } from "react-native-svg";
import { useResolvedAppearance } from "../theme/useTheme";
import { chapterMoment } from "../tokens/tokens";

interface ChapterMomentProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  radius?: number;
}

export function ChapterMoment({ children, style, radius = 0 }: ChapterMomentProps) {
  const { edge, base, glow } = chapterMoment(useResolvedAppearance());
  // A page may show several, and in a browser they share their names.
  const id = useId();
  return (
    <View style={style}>
      <View aria-hidden style={[styles.backdrop, { borderRadius: radius }]}>
        <Svg width="100%" height="100%">
          <Defs>
            <LinearGradient id={`${id}sky`} x1="0" y1="0" x2="0" y2="1">
              <Stop offset="0" stopColor={edge} />
              <Stop offset="0.38" stopColor={base} />
            </LinearGradient>
            <RadialGradient id={`${id}glow`}>
              <Stop offset="0" stopColor={glow} stopOpacity="0.46" />
              <Stop offset="0.72" stopColor={glow} stopOpacity="0" />
            </RadialGradient>
          </Defs>
          <Rect width="100%" height="100%" fill={`url(#${id}sky)`} />
          <Ellipse cx="50%" cy="108%" rx="80%" ry="55%" fill={`url(#${id}glow)`} />
        </Svg>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill, overflow: "hidden", pointerEvents: "none" },
});
