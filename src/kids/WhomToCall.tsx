import { StyleSheet, Text, View } from "react-native";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { HelpLines } from "./HelpLines";

const copy = kidsCopy.lock;

/** A child may be standing here whose tutor has just gone. */
export function WhomToCall() {
  const { foreground, mutedForeground } = useMobileTokens();
  return (
    <View style={styles.help}>
      <View>
        <Text
          accessibilityRole="header"
          style={[typeScale.cardTitle, styles.middle, { color: foreground }]}
        >
          {copy.help}
        </Text>
        <Text style={[typeScale.secondary, styles.middle, { color: mutedForeground }]}>
          {copy.helpLines}
        </Text>
      </View>
      <HelpLines style={styles.numbers} />
    </View>
  );
}

const styles = StyleSheet.create({
  help: { alignItems: "center", gap: 12 },
  middle: { textAlign: "center" },
  // Two beside each other.
  numbers: { maxWidth: 260, justifyContent: "center" },
});
