/** The one line on which a screen says what went wrong. */
import { StyleSheet, Text } from "react-native";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

export function ErrorLine({ error }: { error: string | undefined }) {
  const { destructive } = useMobileTokens();
  if (!error) return null;
  return (
    <Text
      accessibilityRole="alert"
      style={[typeScale.secondary, styles.line, { color: destructive }]}
    >
      {error}
    </Text>
  );
}

const styles = StyleSheet.create({ line: { textAlign: "center" } });
