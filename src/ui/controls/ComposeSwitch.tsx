/** The switch as Android draws it. Touches and accessibility go through an ordinary area around it. */
import { Host, Switch } from "@expo/ui/jetpack-compose";
import { alpha } from "@expo/ui/jetpack-compose/modifiers";
import { Pressable, StyleSheet } from "react-native";
import { systemGreen, useResolvedAppearance } from "../theme/useTheme";
import { tokensForAppearance } from "../tokens/tokens";
import type { SwitchProps } from "./NativeSwitch";

export default function ComposeSwitch(props: SwitchProps) {
  const { value, onValueChange, disabled = false, accessibilityLabel, accessibilityHint } = props;
  const appearance = useResolvedAppearance();
  return (
    <Pressable
      accessibilityRole="switch"
      accessibilityLabel={accessibilityLabel}
      accessibilityHint={accessibilityHint}
      accessibilityState={{ checked: value, disabled }}
      disabled={disabled}
      onPress={disabled ? undefined : () => onValueChange(!value)}
      style={styles.rigid}
    >
      <Host
        colorScheme={appearance}
        pointerEvents="none"
        style={styles.host}
        {...{ importantForAccessibility: "no-hide-descendants" }}
      >
        <Switch
          value={value}
          enabled={!disabled}
          colors={colorsOf(props, appearance)}
          modifiers={[alpha(disabled ? 0.38 : 1)]}
        />
      </Host>
    </Pressable>
  );
}

function colorsOf({ trackColor, tintColor, thumbColor }: SwitchProps, appearance: string) {
  const tokens = tokensForAppearance(appearance);
  const isDark = appearance === "dark";
  const on = {
    track: trackColor?.true ?? tintColor ?? systemGreen(appearance),
    thumb: thumbColor ?? tokens.faviconPlate,
    border: "transparent",
  };
  const off = {
    track: trackColor?.false ?? tokens.secondary,
    thumb: thumbColor ?? (isDark ? tokens.mutedForeground : tokens.muted),
    border: isDark ? "transparent" : tokens.ring,
  };
  // A disabled switch is paler as a whole, and keeps its colours.
  return {
    checkedTrackColor: on.track,
    checkedThumbColor: on.thumb,
    checkedBorderColor: on.border,
    uncheckedTrackColor: off.track,
    uncheckedThumbColor: off.thumb,
    uncheckedBorderColor: off.border,
    disabledCheckedTrackColor: on.track,
    disabledCheckedThumbColor: on.thumb,
    disabledCheckedBorderColor: on.border,
    disabledUncheckedTrackColor: off.track,
    disabledUncheckedThumbColor: off.thumb,
    disabledUncheckedBorderColor: off.border,
  };
}

const styles = StyleSheet.create({
  rigid: { flexShrink: 0 },
  host: { width: 56, height: 32, flexShrink: 0 },
});
