/** The switch as Android draws it. Touches and accessibility go through an ordinary area around it. */
import { Host, Switch } from "@expo/ui/jetpack-compose";
import { alpha } from "@expo/ui/jetpack-compose/modifiers";
import { Pressable, StyleSheet } from "react-native";
import { useResolvedAppearance } from "../theme/useTheme";
import { DISABLED_SWITCH_OPACITY, type SwitchProps, switchColors } from "./switchColors";

/**
 * A press reports the opposite of the current value, so true gives onValueChange(false). Nothing
 * is stored here: the switch moves when the caller passes the new value.
 */
export default function ComposeSwitch(props: SwitchProps) {
  const { value, onValueChange, disabled = false, accessibilityLabel, accessibilityHint } = props;
  const appearance = useResolvedAppearance();
  // The colours for both positions are worked out whatever the value is, because the native switch
  // takes them together. They go into its disabled slots, since the drawn switch is disabled at
  // all times, and the opacity alone shows when it can't be used.
  const on = switchColors(props, appearance, true);
  const off = switchColors(props, appearance, false);
  return (
    <Pressable
      accessibilityRole="switch"
      accessibilityLabel={accessibilityLabel}
      accessibilityHint={accessibilityHint}
      aria-checked={value}
      disabled={disabled}
      hitSlop={6}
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
          // Otherwise a keyboard would stop here again, where nothing happens.
          enabled={false}
          colors={{
            disabledCheckedTrackColor: on.track,
            disabledCheckedThumbColor: on.thumb,
            disabledCheckedBorderColor: on.border,
            disabledUncheckedTrackColor: off.track,
            disabledUncheckedThumbColor: off.thumb,
            disabledUncheckedBorderColor: off.border,
          }}
          modifiers={[alpha(disabled ? DISABLED_SWITCH_OPACITY : 1)]}
        />
      </Host>
    </Pressable>
  );
}

/**
 * Neither the area nor the host may shrink, so a long text beside the switch in a row can't
 * squeeze it.
 */
const styles = StyleSheet.create({
  rigid: { flexShrink: 0 },
  host: { width: 56, height: 32, flexShrink: 0 },
});
