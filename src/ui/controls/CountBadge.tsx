import { StyleSheet, Text, View } from "react-native";
import { mobileTokens } from "../theme/appearanceStore";
import { useThemedStyles } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";

interface Props {
  count: number;
  /** The same in words. */
  label: string;
}

/** How much there is that somebody should see soon. Without any, it leaves itself out. */
export function CountBadge({ count, label }: Props) {
  const styles = useThemedStyles(createStyles);
  if (count === 0) return null;
  return (
    <View style={styles.place}>
      <Text accessibilityLabel={label} style={styles.badge}>
        {count}
      </Text>
    </View>
  );
}

const createStyles = () =>
  StyleSheet.create({
    // With large text a row has it below its title, and would stretch it.
    place: { flexDirection: "row" },
    badge: {
      ...typeScale.caption,
      minWidth: 24,
      paddingHorizontal: 7,
      paddingVertical: 3,
      borderRadius: 12,
      overflow: "hidden",
      textAlign: "center",
      fontWeight: "600",
      color: mobileTokens().destructiveForeground,
      backgroundColor: mobileTokens().destructiveFill,
    },
  });
