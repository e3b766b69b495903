/** The round icon button that floats above content, and the surface that it shares with capsules. */
import type { ReactNode } from "react";
import { type ColorValue, Pressable, type StyleProp, View, type ViewStyle } from "react-native";
import { NativeSymbol, type SymbolProps } from "../controls/NativeSymbol";
import { withAlpha } from "../theme/colors";
import { androidRipple, useMobileTokens } from "../theme/useTheme";

interface SurfaceProps {
  style?: StyleProp<ViewStyle>;
  /** What stands in for the glass, which Android doesn't have. */
  fallbackStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export const GlassSurface = ({ style, fallbackStyle, children }: SurfaceProps) => (
  <View style={[style, fallbackStyle]}>{children}</View>
);

interface GlassIconButtonProps extends Pick<SymbolProps, "android"> {
  accessibilityLabel: string;
  onPress: () => void;
  testID?: string;
  size?: number;
  iconSize?: number;
  color?: ColorValue;
  selected?: boolean;
  fallbackStyle?: StyleProp<ViewStyle>;
}

export function GlassIconButton(props: GlassIconButtonProps) {
  const { accessibilityLabel, onPress, testID, size = 40, iconSize = 17, selected } = props;
  const { primary, primaryForeground, mutedForeground } = useMobileTokens();
  const color = selected ? primaryForeground : (props.color ?? mutedForeground);
  const round = { borderRadius: size / 2 };
  return (
    <GlassSurface
      style={{ width: size, height: size }}
      fallbackStyle={[round, props.fallbackStyle, selected && { backgroundColor: primary }]}
    >
      <Pressable
        testID={testID}
        accessibilityRole="button"
        accessibilityLabel={accessibilityLabel}
        accessibilityState={{ checked: selected }}
        aria-pressed={selected}
        hitSlop={4}
        onPress={onPress}
        android_ripple={androidRipple(withAlpha(color, 0.14))}
        style={[
          round,
          { flex: 1, alignItems: "center", justifyContent: "center", overflow: "hidden" },
        ]}
      >
        <NativeSymbol android={props.android} size={iconSize} color={color} />
      </Pressable>
    </GlassSurface>
  );
}
