import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useMobileTokens } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";

export function Section({ title, children }: { title: string; children: ReactNode }) {
  const { foreground } = useMobileTokens();
  return (
    <View style={styles.section}>
      <Text accessibilityRole="header" style={[typeScale.headline, { color: foreground }]}>
        {title}
      </Text>
      {children}
    </View>
  );
}

/** Things of one kind side by side. */
export function Samples({ children }: { children: ReactNode }) {
  return <View style={styles.samples}>{children}</View>;
}

const styles = StyleSheet.create({
  section: { gap: 16 },
  samples: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 12 },
});
