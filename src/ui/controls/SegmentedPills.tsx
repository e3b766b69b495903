/** One choice out of a few, all in view, from ordinary views. */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useMobileTokens, useResolvedAppearance } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";
import { useLargerText } from "./textScaling";

export interface SegmentedControlProps<Value extends string = string> {
  accessibilityLabel: string;
  options: readonly { value: Value; label: string }[];
  /** None of the options may be chosen. */
  value: Value | undefined;
  onChange: (value: Value) => void;
  disabled?: boolean;
}

export function SegmentedPills<Value extends string>(props: SegmentedControlProps<Value>) {
  const { accessibilityLabel, options, value, onChange, disabled = false } = props;
  const tokens = useMobileTokens();
  const isLargeText = useLargerText();
  // Long words don't fit side by side in large letters, and four of them look better in pairs.
  const inPairs = isLargeText && options.length >= 4;
  const chosen = useResolvedAppearance() === "light" ? tokens.popover : tokens.chatUser;
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel={accessibilityLabel}
      style={[styles.row, isLargeText && styles.rows, { backgroundColor: tokens.accent }]}
    >
      {options.map((option) => {
        const selected = option.value === value;
        return (
          <Pressable
            key={option.value}
            accessibilityRole="radio"
            aria-checked={selected}
            hitSlop={{ top: 4, bottom: 4 }}
            disabled={disabled}
            onPress={() => onChange(option.value)}
            style={[
              styles.pill,
              isLargeText && styles.asWideAsItsText,
              inPairs && styles.half,
              selected && { backgroundColor: chosen },
              disabled && styles.disabled,
            ]}
          >
            <Text
              numberOfLines={1}
              style={[
                typeScale.secondary,
                { color: selected ? tokens.foreground : tokens.mutedForeground },
              ]}
            >
              {option.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", padding: 2, borderRadius: 10 },
  pill: { flex: 1, alignItems: "center", borderRadius: 8, paddingVertical: 8 },
  rows: { flexWrap: "wrap" },
  asWideAsItsText: { flexBasis: "auto", paddingHorizontal: 4 },
  half: { flexBasis: "40%" },
  disabled: { opacity: 0.5 },
});
