import { StyleSheet, View } from "react-native";
import Svg, { Path } from "react-native-svg";
import { encode } from "uqr";

interface Props {
  value: string;
  size?: number;
  label: string;
}

/** One path for all dark cells: drawn one by one, thin gaps between them can keep scanners from reading. */
export function KidsQr({ value, size = 168, label }: Props) {
  const { data } = encode(value, { ecc: "M", border: 1 });
  const cells = data.flatMap((row, y) =>
    row.flatMap((isDark, x) => (isDark ? [`M${x} ${y}h1v1h-1z`] : [])),
  );
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={label}
      style={[styles.square, { width: size, height: size }]}
    >
      <Svg width={size} height={size} viewBox={`0 0 ${data.length} ${data.length}`}>
        <Path d={cells.join("")} fill="#000000" />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  square: { backgroundColor: "#FFFFFF", borderRadius: 8, overflow: "hidden" },
});
