import { View } from "react-native";
import Svg, { Path, Rect } from "react-native-svg";
import { native, useMobileTokens } from "@/ui/theme/useTheme";

/** A crossed-out picture: the model can't read images. The row says so in words. */
export function TextOnlyMark() {
  useMobileTokens();
  const line = {
    stroke: native.secondaryLabel,
    strokeWidth: 1.8,
    strokeLinecap: "round",
    strokeLinejoin: "round",
    fill: "none",
  } as const;
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants">
      <Svg width={15} height={15} viewBox="0 0 24 24">
        <Rect {...line} x={3} y={4} width={18} height={16} rx={3} />
        <Path {...line} d="M3 17l5-5 4 4M2 2l20 20" />
      </Svg>
    </View>
  );
}
