/** The one line on which a screen says what went wrong. It takes no room while all is well. */
import { StyleSheet, Text, type TextStyle } from "react-native";
import { useMobileTokens } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";

interface Props {
  children: string | undefined;
  align?: TextStyle["textAlign"];
  /** Outside of settings, whose texts are indented. */
  flush?: boolean;
}

export function ErrorText({ children, align, flush = false }: Props) {
  const { destructive } = useMobileTokens();
  if (!children) return null;
  return (
    <Text
      accessibilityRole="alert"
      accessibilityLiveRegion="assertive"
      style={[
        typeScale.secondary,
        !flush && styles.indented,
        { color: destructive, textAlign: align },
      ]}
    >
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({ indented: { paddingHorizontal: 16 } });
