/** In a browser, the switch as Android draws it. */
import { Pressable, StyleSheet, View, type ViewStyle } from "react-native";
import { useResolvedAppearance } from "../theme/useTheme";
import { DISABLED_SWITCH_OPACITY, type SwitchProps, switchColors } from "./switchColors";

export function PlatformSwitch(props: SwitchProps) {
  const { value, onValueChange, disabled = false, accessibilityLabel } = props;
  const { track, thumb, border } = switchColors(props, useResolvedAppearance(), value);
  return (
    <Pressable
      role="switch"
      aria-label={accessibilityLabel}
      aria-checked={value}
      disabled={disabled}
      onPress={() => onValueChange(!value)}
      style={[styles.area, disabled && styles.disabled]}
    >
      <View style={[styles.track, { backgroundColor: track, borderColor: border }]}>
        <View style={[styles.thumb, { backgroundColor: thumb }, value && styles.on]} />
      </View>
    </Pressable>
  );
}

const moving = { transitionDuration: "150ms", transitionTimingFunction: "ease-out" };

const styles = StyleSheet.create({
  // As tall as a finger, in the room that the track alone would take.
  area: { width: 56, height: 44, marginVertical: -6, flexShrink: 0, justifyContent: "center" },
  disabled: { opacity: DISABLED_SWITCH_OPACITY },
  track: {
    width: 52,
    height: 32,
    alignSelf: "center",
    justifyContent: "center",
    borderRadius: 16,
    borderWidth: 2,
    transitionProperty: "background-color",
    ...moving,
  } as ViewStyle,
  thumb: {
    width: 24,
    height: 24,
    borderRadius: 12,
    transform: [{ translateX: 2 }, { scale: 2 / 3 }],
    transitionProperty: "transform",
    ...moving,
  } as ViewStyle,
  on: { transform: [{ translateX: 22 }, { scale: 1 }] },
});
