/** Steps a number up and down. Whoever owns the number decides whether a step takes effect. */
import { StyleSheet, Text, View } from "react-native";
import { native } from "../theme/useTheme";
import { NativeActionButton } from "./NativeActionButton";

interface Props {
  label: string;
  value: number;
  min: number;
  max: number;
  step: number;
  onChange: (value: number) => void;
}

export function NativeStepper({ label, value, min, max, step, onChange }: Props) {
  const button = (sign: string, name: string, next: number) => (
    <NativeActionButton
      label={sign}
      accessibilityLabel={name}
      prominence="secondary"
      fill={false}
      style={styles.button}
      disabled={next === value}
      onPress={() => onChange(next)}
    />
  );
  return (
    <View style={styles.row}>
      <Text accessibilityLiveRegion="polite" style={[styles.label, { color: native.label }]}>
        {label}
      </Text>
      {button("−", "-", value <= min ? value : Math.max(min, value - step))}
      {button("+", "+", value >= max ? value : Math.min(max, value + step))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 52,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 6,
  },
  label: { flex: 1, fontSize: 17, fontVariant: ["tabular-nums"] },
  button: { alignSelf: "center", minWidth: 48 },
});
