/** The one line on which a screen says what went wrong. It takes no room while all is well. */
import { StyleSheet, Text, type TextStyle } from "react-native";
import { useMobileTokens } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";

interface Props {
  children: string | undefined;
  align?: TextStyle["textAlign"];
}

export function ErrorText({ children, align }: Props) {
  const { destructive } = useMobileTokens();
  if (!children) return null;
  return (
    <Text
      accessibilityRole="alert"
      style={[typeScale.secondary, styles.line, { color: destructive, textAlign: align }]}
    >
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({ line: { paddingHorizontal: 16 } });
