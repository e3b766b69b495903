/** The segmented row as Android draws it, under a layer that takes the touches and speaks for it. */
import {
  Host,
  SegmentedButton,
  SingleChoiceSegmentedButtonRow,
  Text,
} from "@expo/ui/jetpack-compose";
import { alpha, fillMaxWidth, height, weight } from "@expo/ui/jetpack-compose/modifiers";
import { Pressable, StyleSheet, View } from "react-native";
import { useMobileTokens, useResolvedAppearance } from "../theme/useTheme";
import type { SegmentedControlProps } from "./SegmentedPills";

/**
 * Shared by the box, the host and the drawn row, so that the layer of touches covers exactly the
 * height that is drawn.
 */
const HEIGHT = 40;

/**
 * Keeps no selection of its own: the marked segment follows value, so a press shows only once the
 * caller has passed the new value back. Pressing the segment that is already selected calls
 * onChange as well.
 */
export default function ComposeSegmentedControl(props: SegmentedControlProps) {
  const { accessibilityLabel, options, value, onChange, disabled = false } = props;
  const tokens = useMobileTokens();
  const appearance = useResolvedAppearance();
  const active = appearance === "light" ? tokens.accent : tokens.chatUser;
  // Only the disabled colours are set, because the drawn buttons are disabled even while the
  // control can be used. A control that is really disabled is told apart by the alpha of 0.38 on
  // the whole row.
  const colors = {
    disabledActiveContainerColor: active,
    disabledInactiveContainerColor: "transparent",
    disabledActiveContentColor: tokens.foreground,
    disabledInactiveContentColor: tokens.mutedForeground,
    disabledActiveBorderColor: tokens.border,
    disabledInactiveBorderColor: tokens.border,
  };
  // Both layers divide the width evenly, by weight(1) below and flex: 1 above, from the same
  // options in the same order. With three options, each touch area is a third of the width and
  // lies over its segment. Changing the share in one layer alone would make presses hit a
  // neighbour.
  return (
    <View style={styles.box}>
      <Host
        colorScheme={appearance}
        seedColor={tokens.foreground}
        pointerEvents="none"
        style={styles.host}
        {...{ importantForAccessibility: "no-hide-descendants" }}
      >
        <SingleChoiceSegmentedButtonRow
          modifiers={[fillMaxWidth(), height(HEIGHT), alpha(disabled ? 0.38 : 1)]}
        >
          {options.map((option) => (
            <SegmentedButton
              key={option.value}
              selected={option.value === value}
              // Otherwise a keyboard would stop here, where nothing happens.
              enabled={false}
              colors={colors}
              modifiers={[weight(1)]}
            >
              <SegmentedButton.Label>
                <Text maxLines={1} softWrap={false} overflow="clip" style={{ fontSize: 14 }}>
                  {option.label}
                </Text>
              </SegmentedButton.Label>
            </SegmentedButton>
          ))}
        </SingleChoiceSegmentedButtonRow>
      </Host>
      <View style={styles.touches}>
        {options.map((option) => {
          // Compared just as in the drawn row, so that what is spoken matches what is seen. A
          // value that fits no option leaves them all unchecked.
          const selected = option.value === value;
          return (
            <Pressable
              key={option.value}
              accessibilityRole="radio"
              accessibilityLabel={`${accessibilityLabel}, ${option.label}`}
              aria-checked={selected}
              disabled={disabled}
              hitSlop={{ top: 2, bottom: 2 }}
              onPress={() => onChange(option.value)}
              style={styles.touch}
            />
          );
        })}
      </View>
    </View>
  );
}

/**
 * The touches fill the box and are rendered after the host, which puts them on top of it.
 */
const styles = StyleSheet.create({
  box: { alignSelf: "stretch", height: HEIGHT },
  host: { height: HEIGHT },
  touches: { ...StyleSheet.absoluteFill, flexDirection: "row" },
  touch: { flex: 1 },
});
