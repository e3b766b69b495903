/** A few words to press, with room around them for a finger. */
import { Pressable, StyleSheet, Text } from "react-native";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";

interface TextLinkProps {
  label: string;
  /** A button changes this screen, a link leads away from it. */
  role?: "link" | "button";
  onPress: () => void;
}

export function TextLink({ label, role = "link", onPress }: TextLinkProps) {
  const { foreground } = useMobileTokens();
  return (
    <Pressable accessibilityRole={role} onPress={onPress} style={styles.room}>
      <Text style={[typeScale.secondary, styles.text, { color: foreground }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  room: {
    alignSelf: "center",
    maxWidth: "100%",
    minHeight: 44,
    justifyContent: "center",
    paddingHorizontal: 8,
  },
  text: { fontWeight: fontWeight.semibold, textAlign: "center" },
});
